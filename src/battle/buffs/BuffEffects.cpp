/*
 * Puts the effects of chips to work on the player. An effect's Apply reads its settings and then
 * either changes a number at once or starts to listen for an event. What has to end with the
 * effect goes through held_, as a boost, a listener or an undo step, while healing and experience
 * leave nothing there. The two damage effects share Answer, which gives a hit its new damage. The
 * second half describes the settings and effects by name, so that scripts can reach them.
 */
#include "battle/buffs/BuffEffects.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/buffs/Boosts.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace {

// An effect that does not match leaves another's replacement alone.
void Answer(const FixDamageEvent& hit, bool matches, float factor) {
  // The floor of 0 keeps a negative factor from turning a hit into healing: 50 damage with 1.2
  // gives 60, with -0.5 it gives 0.
  if (matches) return hit.Action(std::max(factor * hit.Damage, 0.0f));
  if (!hit.WasReplaced()) hit.Action(hit.Damage);
}

// Scripts may leave out the leading "m".
template <auto Member, class T>
void Setting(TypeBuilder<T>& type, std::string_view name) {
  // Puts one member under two names, so "mAddRate" can be written "AddRate" too. The first letter
  // is cut unseen, so the name has to begin with the "m".
  type.template Field<Member>(name).template Field<Member>(name.substr(1));
}

}  // namespace

// Nothing goes into held_, so the experience stays when the effect ends.
void BEBattleExp::OnAdd() { PlayerInsideGrowCtrl::Instance().AddGrowExp(GetSettings().mAddExpPerBattle); }

void BEBattleRushDotRandomRegenerate::Apply(PlayerActor&) {
  // The object may come back from the pool with the flag of its last use. Cleared, it also leaves
  // out a dash that was already under way.
  isRolling_ = false;
  held_.Listen(On<&BEBattleRushDotRandomRegenerate::OnBehaviorChange>(this));
}

void BEBattleRushDotRandomRegenerate::OnBehaviorChange(const PlayerChangeBehaviorEvent& event) {
  // Stores the new state and yields the former one. It comes before the test for a player, so the
  // flag stays right even when there is none.
  const bool wasRolling = std::exchange(isRolling_, event.ToBehaviorState == PlayerBehaviorState::Roll);
  const Ref<PlayerActor> player = Player();
  // Passes only on the step out of Roll, so going from Roll to Roll gives nothing. The draw comes
  // last and is made once for a finished dash: with a probability of 0.3, a draw of 0.2 earns the
  // points.
  if (player && wasRolling && !isRolling_ && Random::Value() < GetSettings().mProbability) {
    player->SetRollPoint(player->RollPoint() + GetSettings().mCount);
  }
}

void BEBattleRushDotRegenerateSpeed::Apply(PlayerActor&) {
  Boosts::RollRegeneration(held_, GetSettings().mRegenerattionSpeed);
}

void BEBattleDodge::Apply(PlayerActor&) {
  // Read once, here, so what the battle adds later is not raised. With 0.1 added so far and a rate
  // of 0.5, the boost is 0.05.
  const float inBattle = GamePropSystem::Prop(PropNameType::pMissRate).insideTempValue();
  Boosts::Property(held_, PropNameType::pMissRate, inBattle * GetSettings().mAddRate);
}

void BEBattleSpeed::Apply(PlayerActor&) { Boosts::MoveSpeed(held_, GetSettings().mAddRate); }

void BEBattleHp::Apply(PlayerActor& player) {
  const Settings& cure = GetSettings();
  // The rate is taken of the current HP, not of the maximum: 80 HP with a rate of 0.2 becomes 96.
  // With a rate of 0, a value of 30 makes it 110.
  player.SetHP(cure.mAddRate == 0 ? player.HP() + cure.mAddValue : player.HP() * (1 + cure.mAddRate));
}

void BEBattleCureRate::Apply(PlayerActor& player) {
  const float rate = GetSettings().mAddRate;
  player.SetCureRate(player.CureRate() + rate);
  // Takes off the amount that was added instead of restoring the old rate, so changes made in
  // between survive: 1 becomes 1.2, another effect makes it 1.5, and the undo leaves 1.3. The rate
  // is captured by value, so both steps use the same number.
  Boosts::Undo(held_, Ref<Actor>(player), [rate](Actor& cured) { cured.SetCureRate(cured.CureRate() - rate); });
}

void BEBattleDamage::Apply(PlayerActor&) {
  Settings& damage = GetSettings();
  damage.mOutputDamage = std::max(damage.mInputDamage * (1 + damage.mAddRate), 0.0f);
  // The reference points into the settings, so the shared pointer is captured with it to keep them
  // alive until the release. The output then falls back to the input as it is at that time.
  held_.OnRelease([&damage, kept = buffEffectData] { damage.mOutputDamage = damage.mInputDamage; });
}

void BEBattlePlayerDamage::Apply(PlayerActor&) { held_.Listen(On<&BEBattlePlayerDamage::OnHit>(this)); }

void BEBattlePlayerDamage::OnHit(const FixDamageEvent& hit) {
  const Ref<PlayerActor> player = Player();
  // Leaves without an answer when the player is the one hit, when the hit has no sender, or when
  // the sender is someone else.
  if (hit.bPlayer || hit.FromId == 0 || !player || hit.FromId != player->ID) return;
  const Settings& bonus = GetSettings();
  const Ref<AIActor> monster = hit.Actor.As<AIActor>();
  // For all types the target does not matter. Otherwise one that is no AIActor cannot match, and
  // the null test has to come before its type is read.
  Answer(hit, bonus.IsAllType || (monster && monster->type == bonus.mMonsterType), bonus.mAddRate);
}

void BEBattlePlayerHurt::Apply(PlayerActor&) { held_.Listen(On<&BEBattlePlayerHurt::OnHit>(this)); }

void BEBattlePlayerHurt::OnHit(const FixDamageEvent& hit) {
  // The monster type is not looked at here. A rate of -0.3 turns 50 damage into 35.
  if (hit.bPlayer) Answer(hit, GetSettings().IsAllType, 1 + GetSettings().mAddRate);
}

void BEBattleAtkSpeed::Apply(PlayerActor&) { Boosts::AttackSpeed(held_, GetSettings().mAddRate); }

void BEBattleEnergyBar::Apply(PlayerActor& player) {
  const float rate = GetSettings().mAddRate;
  player.UIPowerBarCtrl->SetStartRate(player.UIPowerBarCtrl->StartRate() + rate);
  // Subtracts its own share, as the cure rate does, but is tied to the ring, since that is what it
  // changes.
  Boosts::Undo(held_, player.UIPowerBarCtrl,
               [rate](UIPowerBarCtrl& ring) { ring.SetStartRate(ring.StartRate() - rate); });
}

DESCRIBE(RateEffectConfig) { Setting<&RateEffectConfig::mAddRate>(type.Inherits<BuffEffectConfig>(), "mAddRate"); }

DESCRIBE(InsideExpEffectConfig) {
  Setting<&InsideExpEffectConfig::mAddExpPerBattle>(type.Inherits<BuffEffectConfig>(), "mAddExpPerBattle");
}

DESCRIBE(BEBattleRushDotRandomRegenerateConfig) {
  using T = BEBattleRushDotRandomRegenerateConfig;
  Setting<&T::mProbability>(type.Inherits<BuffEffectConfig>(), "mProbability");
  Setting<&T::mCount>(type, "mCount");
}

DESCRIBE(BEBattleRushDotRegenerateSpeedConfig) {
  using T = BEBattleRushDotRegenerateSpeedConfig;
  Setting<&T::mRegenerattionSpeed>(type.Inherits<BuffEffectConfig>(), "mRegenerattionSpeed");
}

DESCRIBE(InsideHpEffectConfig) {
  Setting<&InsideHpEffectConfig::mAddValue>(type.Inherits<RateEffectConfig>(), "mAddValue");
}

DESCRIBE(InsideDamageEffectConfig) {
  Setting<&InsideDamageEffectConfig::mInputDamage>(type.Inherits<RateEffectConfig>(), "mInputDamage");
  Setting<&InsideDamageEffectConfig::mOutputDamage>(type, "mOutputDamage");
}

DESCRIBE(HitEffectConfig) {
  // IsAllType has no leading "m", so it does not go through Setting, which would add a second name
  // with its first letter cut off.
  type.Inherits<RateEffectConfig>().Fields<&HitEffectConfig::IsAllType>();
  Setting<&HitEffectConfig::mMonsterType>(type, "mMonsterType");
}

DESCRIBE(InsideDodgeEffectConfig) { type.Inherits<RateEffectConfig>(); }
DESCRIBE(InsideSpeedEffectConfig) { type.Inherits<RateEffectConfig>(); }
DESCRIBE(InsideCureRateEffectConfig) { type.Inherits<RateEffectConfig>(); }
DESCRIBE(InsideAtkSpeedEffectConfig) { type.Inherits<RateEffectConfig>(); }
DESCRIBE(InsideEnergyBarEffectConfig) { type.Inherits<RateEffectConfig>(); }
DESCRIBE(InsidePlayerDamageEffectConfig) { type.Inherits<HitEffectConfig>(); }
DESCRIBE(InsidePlayerHurtEffectConfig) { type.Inherits<HitEffectConfig>(); }

// The base class and the constructor that the effects share stand in
// BuffEffect::DescribeInherited, which leaves these bodies empty.
DESCRIBE(BEBattleExp) {}
DESCRIBE(BEBattleRushDotRandomRegenerate) {}
DESCRIBE(BEBattleRushDotRegenerateSpeed) {}
DESCRIBE(BEBattleDodge) {}
DESCRIBE(BEBattleSpeed) {}
DESCRIBE(BEBattleHp) {}
DESCRIBE(BEBattleCureRate) {}
DESCRIBE(BEBattleDamage) {}
DESCRIBE(BEBattlePlayerDamage) {}
DESCRIBE(BEBattlePlayerHurt) {}
DESCRIBE(BEBattleAtkSpeed) {}
DESCRIBE(BEBattleEnergyBar) {}
DESCRIBE(BEBattleRushDot) {}
