#pragma once
#include "engine/base/Nullable.h"

class PlayerData;

namespace Internet::Data {
struct PlayerInfo;
}

// What the layers below the player model ask of it.
class IPlayerModel {
 public:
  // Whether the game runs online.
  virtual bool IsOnline() const = 0;
  // None before the login, in offline play, and after the model was cleared.
  virtual engine::Shared<Internet::Data::PlayerInfo> ServerRecord() const = 0;
  // None until the design tables are read.
  virtual engine::Shared<PlayerData> LocalRecord() const { return nullptr; }

 protected:
  ~IPlayerModel() = default;
};

namespace PlayerModel {

// The model registers itself, and takes itself back with none before it goes.
void Register(IPlayerModel* model);
IPlayerModel* Registered();

// Without a model the game is offline and has no record.
bool IsNet();
engine::Shared<Internet::Data::PlayerInfo> ServerRecord();
engine::Shared<PlayerData> LocalRecord();

}  // namespace PlayerModel
