#pragma once
#include "engine/base/system/DateTime.h"
#include "net/protocol/message/QuilletSerializable.h"

namespace Quillet {

// One chunk of a long frame.
struct ComposeData : QuilletSerializable {
  uint32_t Idx = 0;  // 1, 2, 3 and so on, but 0 for the last
  engine::Shared<Bytes> Data;

  DESCRIBED(ComposeData)
};

struct Ping : QuilletSerializable {
  engine::DateTime Time;

  // With the local time of this moment.
  static Ping Create();

  DESCRIBED(Ping)
};

struct Pong : QuilletSerializable {
  engine::DateTime Time;

  DESCRIBED(Pong)
};

// The first request on every connection, and its answer.
struct HandShake : QuilletSerializable {
  engine::Shared<Bytes> Data;  // a marshalled LoginHandShake

  DESCRIBED(HandShake)
};

// What QuilletClient::LongPackTest sends.
struct ComposeTest : QuilletSerializable {
  engine::Shared<Bytes> Data;
  engine::Optional<std::string> Name;

  DESCRIBED(ComposeTest)
};

}  // namespace Quillet
