#include "app/OfflinePlayerModel.h"

#include "data/config/StaticDataUtils.h"
#include "data/player/ActorPartStaticData.h"
#include "data/player/PlayerData.h"
#include "data/player/PlayerSystems.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"

using namespace engine;

void OfflinePlayerModel::OnDestroy() {
  PlayerModel::SetLocalRecord(nullptr);
  MonoSingleton::OnDestroy();
}

void OfflinePlayerModel::InitData() {
  const Shared<PlayerData> record = std::make_shared<PlayerData>();
  record->NewDebugData();
  for (const Shared<ActorPart>& part : StaticDataUtils::Instance()->ActorPartStaticData->StaticActorPartDatas) {
    record->AddActorPartToBag(part->ItemID);
    if (part->IsInitialEquip) record->EquipPart(part->ItemID);
  }
  const int64_t weapon = record->ActorData.GetPart(PartType::Weapon);
  if (weapon == 0) throw std::runtime_error("the weapon table marks no weapon as equipped from the start");
  PlayerSystems::Get().EquippedWeapon = [weapon] { return weapon; };
  PlayerModel::SetLocalRecord(record);
}

DESCRIBE(OfflinePlayerModel) { type.Methods<&OfflinePlayerModel::InitData>(); }
