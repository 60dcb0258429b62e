#include "app/OfflinePlayerModel.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/equipment/EquipSystem.h"

using namespace engine;

void OfflinePlayerModel::OnDestroy() {
  PlayerModel::SetLocalRecord(nullptr);
  MonoSingleton::OnDestroy();
}

void OfflinePlayerModel::InitData() {
  GamePropSystem::Instance().InitPropFriendType();
  PlayerModel::SetLocalRecord(std::make_shared<PlayerData>());
  try {
    PlayerModel::LocalRecord()->NewDebugData();
    EquipSystem::Instance().InitEquipData();
    if (!EquipSystem::Instance().CurrentEquipped.Contains(PartType::Weapon)) {
      throw std::runtime_error("the weapon table marks no weapon as equipped from the start");
    }
  } catch (...) {
    PlayerModel::SetLocalRecord(nullptr);
    throw;
  }
}

DESCRIBE(OfflinePlayerModel) { type.Methods<&OfflinePlayerModel::InitData>(); }
