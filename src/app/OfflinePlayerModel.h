#pragma once
#include "framework/core/MonoSingleton.h"
#include "framework/game/account/IPlayerModel.h"

// The player model of a game without a server: the player owns all that the tables list.
class OfflinePlayerModel : public MonoSingleton<OfflinePlayerModel>, public IPlayerModel {
 public:
  // Makes the record from the catalogue of parts, with the starting equipment on. When it throws there is no record.
  void InitData();

  bool IsOnline() const override { return false; }
  engine::Shared<Internet::Data::PlayerInfo> ServerRecord() const override { return nullptr; }
  engine::Shared<PlayerData> LocalRecord() const override { return record_; }

 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  engine::Shared<PlayerData> record_;

  DESCRIBED(OfflinePlayerModel)
};
