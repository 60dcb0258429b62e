#include "app/OfflinePlayerModel.h"

#include "data/config/StaticDataUtils.h"
#include "data/player/ActorPartStaticData.h"
#include "data/player/PlayerData.h"
#include "data/player/PlayerSystems.h"
#include "engine/base/types/Describe.h"

using namespace engine;

void OfflinePlayerModel::OnWake() {
  MonoSingleton::OnWake();
  PlayerModel::Register(this);
}

void OfflinePlayerModel::OnDestroy() {
  if (PlayerModel::Registered() == this) PlayerModel::Register(nullptr);
  record_ = nullptr;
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
  record_ = record;
}

DESCRIBE(OfflinePlayerModel) { type.Methods<&OfflinePlayerModel::InitData>(); }
