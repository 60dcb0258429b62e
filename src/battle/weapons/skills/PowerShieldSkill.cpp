#include "battle/weapons/skills/PowerShieldSkill.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/Shields.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

void PowerShieldSkill::OnWake() { held_.Listen(On<&PowerShieldSkill::OnShieldChange>(this)); }

void PowerShieldSkill::OnSkill(Ref<SceneObject>) {
  Remove();
  PlayerActor& player = *GameHelper::Player();
  shieldInstance = ObjectPool::Instance().GetObj(shieldPrefab, player.GetTransform());
  shieldInstance->GetTransform().SetPosition(player.GetTransform().Position().WithY(0.6f));

  temphpShield = shieldStaticValue + shieldAtkFactor * player.BattleProperty.Atk();
  unit_ = player.Shield()->AddShield(temphpShield, shieldLifeTime);
  shieldInstance->GetOrAddComponent<ShieldComponent>()->SetShieldInfo(player, ShieldType::Value, shieldLifeTime,
                                                                      shieldInstance, true);
  removeWait = GameHelper::Wait(shieldLifeTime, {this, [this] { Remove(); }}, removeWait);
}

// It is seen for as long as it protects, which hits may end before its time.
void PowerShieldSkill::OnShieldChange(const HpShieldChangeEvent&) {
  const Ref<PlayerActor> player = unit_ ? GameHelper::Player() : nullptr;
  if (player && std::ranges::count(player->Shield()->ShieldList(), *unit_, &ShieldUnit::ID) == 0) Remove();
}

void PowerShieldSkill::Remove() {
  const std::optional<int> unit = std::exchange(unit_, std::nullopt);
  if (const Ref<PlayerActor> player = GameHelper::Player(); player && unit) {
    player->Shield()->RemoveShield(*unit, false);
    if (player->HpBar) player->HpBar->UpdateShield(player->Shield()->Value());
  }
  ObjectPool::Instance().RecycleObj(std::exchange(shieldInstance, nullptr));
}

DESCRIBE(PowerShieldSkill) {
  using S = PowerShieldSkill;
  type.Inherits<PowerSkill>()
      .Fields<&S::shieldPrefab, &S::shieldStaticValue, &S::shieldAtkFactor, &S::shieldLifeTime>()
      .State<&S::shieldInstance, &S::temphpShield, &S::removeWait>();
}
