#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Nullable.h"
#include "engine/base/types/Described.h"

namespace Quillet {

// A byte array inside a message. Encoded bodies and frames are kept in a std::string.
using Bytes = std::vector<uint8_t>;

// How the bodies of frames are encoded.
DESCRIBED_ENUM(QuilletMsgType, JSON, BINARY);

enum class QuilletTag : int32_t;

// The base of all that travels between the client and the game server. A message's stored fields are its wire
// properties, and its description gives it its id:
//
//   struct PropInfo : Quillet::QuilletSerializable {
//     int32_t BaseValue = 0;
//     engine::Optional<std::string> Name;
//     engine::Shared<std::vector<int64_t>> Ids;
//     DESCRIBED(PropInfo)
//   };
//   DESCRIBE(PropInfo) { type.Inherits<QuilletSerializable>().Message(12902).Fields<&PropInfo::BaseValue, ...>(); }
class QuilletSerializable : public engine::Polymorphic {
 public:
  // Throws engine::KeyNotFound when the class has no id.
  virtual uint16_t MsgId() const;
  bool Is(QuilletTag tag) const;
  // The class's full name.
  std::string ToString() const;

  std::string MarshalJson() const;
  void UnmarshalJson(std::string_view body);
  std::string MarshalBinary() const;
  void UnmarshalBinary(std::string_view body);
  std::string Marshal(QuilletMsgType encoding) const;
  void Unmarshal(std::string_view body, QuilletMsgType encoding);

  // The registry knows every message that is described with an id. Further ids are given before any connection opens;
  // a class or an id that was there already is overwritten in its own direction only.
  static void RegisterType(const QuilletSerializable& sample, uint16_t id);
  // A fresh message. Throws engine::KeyNotFound.
  static engine::Shared<QuilletSerializable> GetTypeInterface(uint16_t id);
  static engine::Shared<QuilletSerializable> GetTypeInterface(QuilletTag tag);
  // Both throw ERR_UNSUPPORT_TYPE.
  static uint16_t GetTagByType(const engine::TypeInfo& type);
  static const engine::TypeInfo& GetTypeByTag(uint16_t id);

  DESCRIBED(QuilletSerializable)
};

using MessagePtr = engine::Shared<QuilletSerializable>;

}  // namespace Quillet
