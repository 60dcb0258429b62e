#pragma once
// The chips' effects. Each lists its parameters in their order, and then the records that it fills from them.
#include "battle/buffs/BuffEffectPool.h"
#include "battle/buffs/BuffEffects.h"
#include "battle/buffs/chips/ChipBuffEffectBase.h"
#include "engine/assets/Asset.h"

struct DetectColliderChange;
struct EnemyAISpawnEvent;

// Makes whatever shared object it initialises.
struct Fresh {
  template <class T>
  operator engine::Shared<T>() const {
    return std::make_shared<T>();
  }
};

// A chip that gives effects of these classes. One alone is given for any id; of two, the one of that kind.
template <class... Effects>
class ChipOf : public ChipBuffEffectBase {
 public:
  void OnAddBuffEffect(Record data, int buffid) override { (AddIfMeant<Effects>(data, buffid), ...); }

  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    type.template Inherits<ChipBuffEffectBase>();
  }

 private:
  template <class Effect>
  void AddIfMeant(const Record& data, int buffid) {
    if (sizeof...(Effects) > 1 && buffid != Effect::Kind) return;
    BuffEffectPool::Instance().Add<Effect>(std::dynamic_pointer_cast<typename Effect::Settings>(data),
                                           Dic_BuffEffectStack.At(buffid));
  }
};

// Speed and dodge beside a wall or an obstacle.
class ChipAssassinsCreed : public ChipOf<BEBattleDodge, BEBattleSpeed> {
 public:
  float DetectRadius = 1, SpeedAddRate = 0, DodgeAddRate = 0;
  engine::Shared<InsideDodgeEffectConfig> insideDodgeEffectConfig = Fresh();
  engine::Shared<InsideSpeedEffectConfig> insideSpeedEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  void OnDetectColliderNearby(const DetectColliderChange& notice);
  DESCRIBED(ChipAssassinsCreed)
};

// Heals at the start of each boss's room but the battle's first.
class ChipCrazyDiamond : public ChipOf<BEBattleHp> {
 public:
  float cureRate = 0;
  engine::Shared<InsideHpEffectConfig> insideHpEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  void OnBeginBossBattle(const EnterRoomEvent&);
  DESCRIBED(ChipCrazyDiamond)
};

// Multiplies all damage dealt.
class ChipEnergyIncrease : public ChipOf<BEBattlePlayerDamage> {
 public:
  float AddRate = 0;
  engine::Shared<InsidePlayerDamageEffectConfig> insideDamageEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  DESCRIBED(ChipEnergyIncrease)
};

// A head start on the power ring.
class ChipEnergyInherit : public ChipOf<BEBattleEnergyBar> {
 public:
  float energyStartValue = 0;
  engine::Shared<InsideEnergyBarEffectConfig> insideEnergyBarEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  DESCRIBED(ChipEnergyInherit)
};

// Experience when the first monsters are made.
class ChipGeneFactor : public ChipOf<BEBattleExp> {
 public:
  int AddExpPerBattle = 0;
  engine::Shared<InsideExpEffectConfig> mInsideExpEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  void OnEnterBattle(const EnemyAISpawnEvent&);
  DESCRIBED(ChipGeneFactor)
};

// One multiplier against elites and bosses, and another against the rest.
class ChipGiantKiller : public ChipOf<BEBattlePlayerDamage> {
 public:
  float upDamage = 0, downDamage = 0;
  engine::Shared<InsidePlayerDamageEffectConfig> insideDamageEffectConfig_Normal = Fresh();
  engine::Shared<InsidePlayerDamageEffectConfig> insideDamageEffectConfig_Elite = Fresh();
  engine::Shared<InsidePlayerDamageEffectConfig> insideDamageEffectConfig_Boss = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  DESCRIBED(ChipGiantKiller)
};

// Multiplies only the damage to normal monsters.
class ChipGroundSlaughter : public ChipOf<BEBattlePlayerDamage> {
 public:
  float AddRate = 0;
  engine::Shared<InsidePlayerDamageEffectConfig> insideDamageEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  DESCRIBED(ChipGroundSlaughter)
};

// A multiplier of the damage, and a change of the attack speed.
class ChipHeavyShot : public ChipOf<BEBattlePlayerDamage, BEBattleAtkSpeed> {
 public:
  float UpDamage = 0, AtkSpeed = 0;
  engine::Shared<InsideAtkSpeedEffectConfig> insideAtkSpeedEffectConfig = Fresh();
  engine::Shared<InsidePlayerDamageEffectConfig> insideDamageEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;

 protected:
  void ReadParameters(int damageIndex, int speedIndex);
  DESCRIBED(ChipHeavyShot)
};

// The same with its parameters the other way round.
class ChipSwiftShot : public ChipHeavyShot {
 public:
  void InitConfig() override { ReadParameters(1, 0); }

  static void DescribeInherited(engine::TypeBuilder<ChipSwiftShot>&) {}
  DESCRIBED(ChipSwiftShot)
};

// Stronger healing.
class ChipLifeCell : public ChipOf<BEBattleCureRate> {
 public:
  float AddRate = 0;
  engine::Shared<::InsideCureRateEffectConfig> InsideCureRateEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  DESCRIBED(ChipLifeCell)
};

// Changes the damage taken: a negative rate lessens it.
class ChipSafeGuardian : public ChipOf<BEBattlePlayerHurt> {
 public:
  float AddRate = 0;
  engine::Shared<InsidePlayerHurtEffectConfig> insideDamageEffectConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  DESCRIBED(ChipSafeGuardian)
};

// Dash points come back sooner, and at times at once.
class ChipSekiro : public ChipOf<BEBattleRushDotRandomRegenerate, BEBattleRushDotRegenerateSpeed> {
 public:
  float regenerattionspeed = 0, probability = 0;
  int count = 0;  // of the points that come at once; the asset's, and no parameter
  engine::Shared<BEBattleRushDotRandomRegenerateConfig> bEBattleRDRRConfig = Fresh();
  engine::Shared<BEBattleRushDotRegenerateSpeedConfig> bEBattleRDRSConfig = Fresh();

  void InitConfig() override;
  void OnInstall() override;
  DESCRIBED(ChipSekiro)
};

// One object of each, ready for the chips' script to start.
class ChipBuffEffectConfig : public engine::Asset {
 public:
  engine::Shared<::ChipAssassinsCreed> ChipAssassinsCreed = Fresh();
  engine::Shared<::ChipCrazyDiamond> ChipCrazyDiamond = Fresh();
  engine::Shared<::ChipEnergyIncrease> ChipEnergyIncrease = Fresh();
  engine::Shared<::ChipEnergyInherit> ChipEnergyInherit = Fresh();
  engine::Shared<::ChipGeneFactor> ChipGeneFactor = Fresh();
  engine::Shared<::ChipGiantKiller> ChipGiantKiller = Fresh();
  engine::Shared<::ChipGroundSlaughter> ChipGroundSlaughter = Fresh();
  engine::Shared<::ChipHeavyShot> ChipHeavyShot = Fresh();
  engine::Shared<::ChipSwiftShot> ChipSwiftShot = Fresh();
  engine::Shared<::ChipLifeCell> ChipLifeCell = Fresh();
  engine::Shared<::ChipSafeGuardian> ChipSafeGuardian = Fresh();
  engine::Shared<::ChipSekiro> ChipSekiro = Fresh();

  DESCRIBED(ChipBuffEffectConfig)
};
