#pragma once
// The kinds of effect that chips give, each after its settings. A rate of 0.2 is a fifth more unless said otherwise.
#include "battle/buffs/BuffEffectBase.h"
#include "battle/core/BattleEnums.h"
#include "game/progress/chapters/ChapterEnums.h"

struct FixDamageEvent;
struct PlayerChangeBehaviorEvent;

template <int Id, class Config>
class BuffEffect : public BuffEffectBase {
 public:
  using Settings = Config;
  static constexpr int Kind = Id;

  BuffEffect() { ID = Id; }
  BuffEffect(engine::Shared<Settings> settings, engine::Shared<Stack> stack, float duration, bool singleStack)
      : BuffEffect() {
    Init(std::move(settings), std::move(stack), duration, singleStack);
  }

  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    type.template Inherits<BuffEffectBase>()
        .template Constructor<engine::Shared<Settings>, engine::Shared<Stack>, float, bool>();
  }

 protected:
  Settings& GetSettings() const { return dynamic_cast<Settings&>(*buffEffectData); }
};

struct RateEffectConfig : BuffEffectConfig {
  float mAddRate = 0;
  DESCRIBED(RateEffectConfig)
};

struct InsideExpEffectConfig : BuffEffectConfig {
  int mAddExpPerBattle = 0;
  DESCRIBED(InsideExpEffectConfig)
};
// Experience, once. It needs no player.
class BEBattleExp : public BuffEffect<0, InsideExpEffectConfig> {
 public:
  using BuffEffect::BuffEffect;
  void OnAdd() override;
  DESCRIBED(BEBattleExp)
};

struct BEBattleRushDotRandomRegenerateConfig : BuffEffectConfig {
  float mProbability = 0;
  int mCount = 0;
  DESCRIBED(BEBattleRushDotRandomRegenerateConfig)
};
// A chance of dash points at the end of each dash.
class BEBattleRushDotRandomRegenerate : public BuffEffect<1, BEBattleRushDotRandomRegenerateConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor&) override;
  void OnBehaviorChange(const PlayerChangeBehaviorEvent& event);

  bool isRolling_ = false;
  DESCRIBED(BEBattleRushDotRandomRegenerate)
};

struct BEBattleRushDotRegenerateSpeedConfig : BuffEffectConfig {
  float mRegenerattionSpeed = 0;
  DESCRIBED(BEBattleRushDotRegenerateSpeedConfig)
};
class BEBattleRushDotRegenerateSpeed : public BuffEffect<2, BEBattleRushDotRegenerateSpeedConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor&) override;
  DESCRIBED(BEBattleRushDotRegenerateSpeed)
};

struct InsideDodgeEffectConfig : RateEffectConfig {
  DESCRIBED(InsideDodgeEffectConfig)
};
// Raises only what this battle has added to the chance of a dodge, so 0 stays 0.
class BEBattleDodge : public BuffEffect<3, InsideDodgeEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor&) override;
  DESCRIBED(BEBattleDodge)
};

struct InsideSpeedEffectConfig : RateEffectConfig {
  DESCRIBED(InsideSpeedEffectConfig)
};
class BEBattleSpeed : public BuffEffect<4, InsideSpeedEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor&) override;
  DESCRIBED(BEBattleSpeed)
};

struct InsideHpEffectConfig : RateEffectConfig {
  float mAddValue = 0;  // counts only without a rate
  DESCRIBED(InsideHpEffectConfig)
};
// Heals, once.
class BEBattleHp : public BuffEffect<5, InsideHpEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor& player) override;
  DESCRIBED(BEBattleHp)
};

struct InsideCureRateEffectConfig : RateEffectConfig {
  DESCRIBED(InsideCureRateEffectConfig)
};
class BEBattleCureRate : public BuffEffect<6, InsideCureRateEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor& player) override;
  DESCRIBED(BEBattleCureRate)
};

struct InsideDamageEffectConfig : RateEffectConfig {
  float mInputDamage = 0, mOutputDamage = 0;
  DESCRIBED(InsideDamageEffectConfig)
};
// Only works out its settings' output, for its owner to read.
class BEBattleDamage : public BuffEffect<7, InsideDamageEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor&) override;
  DESCRIBED(BEBattleDamage)
};

struct HitEffectConfig : RateEffectConfig {
  bool IsAllType = true;
  MonsterType mMonsterType = MonsterType::NPC;
  DESCRIBED(HitEffectConfig)
};

struct InsidePlayerDamageEffectConfig : HitEffectConfig {
  DESCRIBED(InsidePlayerDamageEffectConfig)
};
// Multiplies the player's hits by the rate itself. Of several that match a hit, the last one counts.
class BEBattlePlayerDamage : public BuffEffect<7, InsidePlayerDamageEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor&) override;
  void OnHit(const FixDamageEvent& hit);
  DESCRIBED(BEBattlePlayerDamage)
};

struct InsidePlayerHurtEffectConfig : HitEffectConfig {
  DESCRIBED(InsidePlayerHurtEffectConfig)
};
// Scales the damage that the player takes, if it is for all types.
class BEBattlePlayerHurt : public BuffEffect<7, InsidePlayerHurtEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor&) override;
  void OnHit(const FixDamageEvent& hit);
  DESCRIBED(BEBattlePlayerHurt)
};

struct InsideAtkSpeedEffectConfig : RateEffectConfig {
  DESCRIBED(InsideAtkSpeedEffectConfig)
};
class BEBattleAtkSpeed : public BuffEffect<8, InsideAtkSpeedEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor&) override;
  DESCRIBED(BEBattleAtkSpeed)
};

struct InsideEnergyBarEffectConfig : RateEffectConfig {
  DESCRIBED(InsideEnergyBarEffectConfig)
};
// A head start on the power ring.
class BEBattleEnergyBar : public BuffEffect<9, InsideEnergyBarEffectConfig> {
  using BuffEffect::BuffEffect;
  void Apply(PlayerActor& player) override;
  DESCRIBED(BEBattleEnergyBar)
};

struct BEBattleRushDot {
  DESCRIBED(BEBattleRushDot)
};
