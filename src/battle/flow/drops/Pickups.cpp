#include "battle/flow/drops/Pickups.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "game/progress/properties/FloatCalculator.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

void InsideCoin::TakeEffect() {
  PlayerInsideGrowCtrl::Instance().AddGrowCoin(value);
  EventManager::QueueEvent(InsideCoinUpdateEvent());
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::iCoinUp));
}

void EnergyBlock::TakeEffect() {
  float bonus = count * GamePropSystem::ValueOf(PropNameType::pEnAcquiEff) * 0.01f;
  if (bonus > 0 && bonus < 1) bonus = 1;
  GameHelper::Player()->SpCtrl->AddSp(FloatType::value, count + bonus);
  EventManager::QueueEvent(GetEnergyBlockEvent(count + bonus));
}

void MedicalBox::TakeEffect() {
  PlayerActor& player = *GameHelper::Player();
  const float share = StaticDataUtils::Instance()->GameBaseData->DropItemData.config.bloodBagAddFactor;
  player.SetHP(player.HP() + GamePropSystem::ValueOf(PropNameType::ItemHPCure) + share * player.MaxHp());
}

DESCRIBE(InsideCoin) { type.Inherits<Component>().Implements<InsideItem>(); }
DESCRIBE(EnergyBlock) { type.Inherits<Component>().Implements<InsideItem>().Fields<&EnergyBlock::count>(); }
DESCRIBE(MedicalBox) { type.Inherits<Component>().Implements<InsideItem>(); }
