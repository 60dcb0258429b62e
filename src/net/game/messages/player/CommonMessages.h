#pragma once
// The answer that many requests share, and the texts that the server keeps for a player.
#include "net/game/messages/Fields.h"

namespace Internet::Data {

struct CommonResp : QuilletSerializable {
  bool OK = false;  // false is an ordinary answer; a refusal comes as an error

  DESCRIBED(CommonResp)
};

struct KeyIntValBool : QuilletSerializable {
  MapOf<int32_t, bool> Map;

  DESCRIBED(KeyIntValBool)
};

// One stored text; as a request it writes it.
struct SaveData : QuilletSerializable {
  Text Key;
  Text Value;

  DESCRIBED(SaveData)
};

struct LoadData : QuilletSerializable {
  ListOf<Text> Key;

  DESCRIBED(LoadData)
};

// The answer to LoadData.
struct GetSaveData : QuilletSerializable {
  ListOf<Shared<SaveData>> Values;

  DESCRIBED(GetSaveData)
};

}  // namespace Internet::Data
