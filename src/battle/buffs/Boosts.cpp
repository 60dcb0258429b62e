/*
 * Each function changes the player at once and leaves in `held` the step that takes that change
 * back. Calculator entries are removed by the id they were given, other changes by the amount or
 * ids stored at the time, so boosts that overlap can end in any order.
 */
#include "battle/buffs/Boosts.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/Weapon.h"
#include "framework/game/effects/EffectOperations.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace {

// On the stack that it was added to: a script may have put another one there since.
void ChangeStat(Holdings& held, const Shared<FloatCalculator>& stack, float factor, const char* failure) {
  // The capture's initialiser runs now, so the value is added here and only its removal waits.
  // Holding the stack by its Shared keeps it alive until then.
  held.OnRelease([stack, failure, id = stack->AddValue(FloatType::factor, factor)] {
    if (!stack->RemoveValue(id)) Log::Error(failure);
  });
}

}  // namespace

// The stack is captured by reference, so `owner` must be the object whose life it shares: Undo's
// check on it is all that guards the reference.
void Boosts::Modifier(Holdings& held, Ref<Object> owner, FloatCalculator& stack, FloatType type, float value,
                      const char* failure) {
  Undo(held, owner, [&stack, failure, id = stack.AddValue(type, value)](Object&) {
    if (!stack.RemoveValue(id)) Log::Error(failure);
  });
}

// By its id: the layer outlives the battle, where opposite amounts would pile up and leave their rounding behind.
void Boosts::Property(Holdings& held, PropNameType property, float value) {
  const Shared<GameProp> prop = GamePropSystem::MapPropTypeToData.At(property);
  const int id = prop->InsideTempCalculator.AddValue(FloatType::value, value);
  held.OnRelease([prop, id] { prop->InsideTempCalculator.RemoveValue(id); });
}

void Boosts::Points(Holdings& held, PropNameType property, float factor) { Property(held, property, factor * 100); }

void Boosts::MoveSpeed(Holdings& held, float factor) {
  ChangeStat(held, GameHelper::Player()->BattleProperty.MoveSpeedCalculator(), factor, "移速移除失败！");
}

void Boosts::Attack(Holdings& held, float factor) {
  ChangeStat(held, GameHelper::Player()->BattleProperty.AtkCalculator(), factor, "攻击力移除失败！");
}

// The last call must follow Points, or the weapons would take the damage without the bonus. The
// release needs the same refresh, hence the Undo.
void Boosts::DamageAtOnce(Holdings& held, float factor) {
  const Ref<PlayerActor> player = GameHelper::Player();
  Undo(held, player, std::mem_fn(&PlayerActor::UpDateWeaponDamage));
  Points(held, PropNameType::pDamageUp, factor);
  player->UpDateWeaponDamage();
}

// The undo holds the copy that was made, not the template, so each call recycles its own effect.
void Boosts::Show(Holdings& held, Ref<SceneObject> effect) {
  Undo(held, GameHelper::CreatEffect(effect, GameHelper::Player()->GetTransform()),
       [](SceneObject& shown) { GameHelper::RecycleEffect(shown); });
}

// Each weapon has its own undo with its own ids, so one that is gone by the release does not keep
// the others from being restored.
void Boosts::AttackSpeed(Holdings& held, float factor) {
  for (const Ref<Weapon>& weapon : GameHelper::Player()->CurWeapons) {
    Undo(held, weapon, [ids = weapon->AddAtkSpeed(factor)](Weapon& faster) { faster.RemoveAtkSpeed(ids); });
  }
}

// The gain is fixed as an amount. From 10, a factor of 0.2 adds 2, and a second such boost adds
// 2.4 for 14.4; when the first ends 12.4 is left, and when the second ends, 10.
void Boosts::RollRegeneration(Holdings& held, float factor) {
  const Ref<PlayerActor> player = GameHelper::Player();
  const float gain = player->rollPointSecAddPoint * factor;
  player->rollPointSecAddPoint += gain;
  Undo(held, player, [gain](PlayerActor& boosted) { boosted.rollPointSecAddPoint -= gain; });
}
