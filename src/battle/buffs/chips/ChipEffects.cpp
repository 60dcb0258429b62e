#include "battle/buffs/chips/ChipEffects.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/DectectNearbyCollider.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/FlowEvents.h"

using namespace engine;

namespace {

const std::string CoverDetector = "ChipAssassinsCreed";
// ChipGiantKiller's stacks.
constexpr int AgainstNormal = 10, AgainstBoss = 11, AgainstElite = 12;

void Against(HitEffectConfig& record, MonsterType type, float rate) {
  record.IsAllType = false;
  record.mMonsterType = type;
  record.mAddRate = rate;
}

void AgainstAll(HitEffectConfig& record, float rate) {
  record.IsAllType = true;
  record.mAddRate = rate;
}

}  // namespace

void ChipAssassinsCreed::InitConfig() {
  DetectRadius = GetValue<float>(0);
  insideSpeedEffectConfig->mAddRate = SpeedAddRate = GetValue<float>(1);
  insideDodgeEffectConfig->mAddRate = DodgeAddRate = GetValue<float>(2);
}

void ChipAssassinsCreed::OnInstall() {
  installed_.OnRelease([] { GameHelper::RemoveDetector(CoverDetector); });
  installed_.Listen(On<&ChipAssassinsCreed::OnDetectColliderNearby>(this));
  GameHelper::AddDetector(CoverDetector, DetectRadius, {ObjectType::Collider, ObjectType::GroundBox}, 1);
}

void ChipAssassinsCreed::OnDetectColliderNearby(const DetectColliderChange& notice) {
  if (notice._DetectorName != CoverDetector) return;
  const auto change =
      notice.IsDectectCollider ? &ChipBuffEffectBase::AddBuffEffect : &ChipBuffEffectBase::RemoveBuffEffect;
  (this->*change)(insideDodgeEffectConfig, BEBattleDodge::Kind);
  (this->*change)(insideSpeedEffectConfig, BEBattleSpeed::Kind);
}

void ChipCrazyDiamond::InitConfig() { insideHpEffectConfig->mAddRate = cureRate = GetValue<float>(0); }
void ChipCrazyDiamond::OnInstall() { installed_.Listen(On<&ChipCrazyDiamond::OnBeginBossBattle>(this)); }

void ChipCrazyDiamond::OnBeginBossBattle(const EnterRoomEvent&) {
  if (BattleUtils::ActorMgr->GetLevelType() == LevelType::Boss) AddBuffEffect(insideHpEffectConfig, BEBattleHp::Kind);
}

void ChipEnergyIncrease::InitConfig() { AgainstAll(*insideDamageEffectConfig, AddRate = GetValue<float>(0)); }
void ChipEnergyIncrease::OnInstall() { AddBuffEffect(insideDamageEffectConfig, BEBattlePlayerDamage::Kind); }

void ChipEnergyInherit::InitConfig() { insideEnergyBarEffectConfig->mAddRate = energyStartValue = GetValue<float>(0); }
void ChipEnergyInherit::OnInstall() { AddBuffEffect(insideEnergyBarEffectConfig, BEBattleEnergyBar::Kind); }

void ChipGeneFactor::InitConfig() { mInsideExpEffectConfig->mAddExpPerBattle = AddExpPerBattle = GetValue<int>(0); }
void ChipGeneFactor::OnInstall() { installed_.Listen(On<&ChipGeneFactor::OnEnterBattle>(this)); }

void ChipGeneFactor::OnEnterBattle(const EnemyAISpawnEvent&) {
  AddBuffEffect(mInsideExpEffectConfig, BEBattleExp::Kind);
  installed_.Release();
}

void ChipGiantKiller::InitConfig() {
  upDamage = GetValue<float>(0);
  downDamage = GetValue<float>(1);
  Against(*insideDamageEffectConfig_Normal, MonsterType::Normal, downDamage);
  Against(*insideDamageEffectConfig_Elite, MonsterType::Elite, upDamage);
  Against(*insideDamageEffectConfig_Boss, MonsterType::Boss, upDamage);
}

void ChipGiantKiller::OnInstall() {
  AddBuffEffect(insideDamageEffectConfig_Normal, AgainstNormal);
  AddBuffEffect(insideDamageEffectConfig_Elite, AgainstElite);
  AddBuffEffect(insideDamageEffectConfig_Boss, AgainstBoss);
}

void ChipGroundSlaughter::InitConfig() {
  Against(*insideDamageEffectConfig, MonsterType::Normal, AddRate = GetValue<float>(0));
}
void ChipGroundSlaughter::OnInstall() { AddBuffEffect(insideDamageEffectConfig, BEBattlePlayerDamage::Kind); }

void ChipHeavyShot::InitConfig() { ReadParameters(0, 1); }

void ChipHeavyShot::ReadParameters(int damageIndex, int speedIndex) {
  AgainstAll(*insideDamageEffectConfig, UpDamage = GetValue<float>(damageIndex));
  insideAtkSpeedEffectConfig->mAddRate = AtkSpeed = GetValue<float>(speedIndex);
}

void ChipHeavyShot::OnInstall() {
  AddBuffEffect(insideDamageEffectConfig, BEBattlePlayerDamage::Kind);
  AddBuffEffect(insideAtkSpeedEffectConfig, BEBattleAtkSpeed::Kind);
}

void ChipLifeCell::InitConfig() { InsideCureRateEffectConfig->mAddRate = AddRate = GetValue<float>(0); }
void ChipLifeCell::OnInstall() { AddBuffEffect(InsideCureRateEffectConfig, BEBattleCureRate::Kind); }

void ChipSafeGuardian::InitConfig() { AgainstAll(*insideDamageEffectConfig, AddRate = GetValue<float>(0)); }
void ChipSafeGuardian::OnInstall() { AddBuffEffect(insideDamageEffectConfig, BEBattlePlayerHurt::Kind); }

void ChipSekiro::InitConfig() {
  bEBattleRDRSConfig->mRegenerattionSpeed = regenerattionspeed = GetValue<float>(0);
  bEBattleRDRRConfig->mProbability = probability = GetValue<float>(1);
  bEBattleRDRRConfig->mCount = count;
}

void ChipSekiro::OnInstall() {
  AddBuffEffect(bEBattleRDRRConfig, BEBattleRushDotRandomRegenerate::Kind);
  AddBuffEffect(bEBattleRDRSConfig, BEBattleRushDotRegenerateSpeed::Kind);
}

DESCRIBE(ChipAssassinsCreed) {
  using T = ChipAssassinsCreed;
  type.Fields<&T::DetectRadius, &T::SpeedAddRate, &T::DodgeAddRate>()
      .State<&T::insideDodgeEffectConfig, &T::insideSpeedEffectConfig>()
      .Methods<&T::OnDetectColliderNearby>();
}

DESCRIBE(ChipCrazyDiamond) {
  using T = ChipCrazyDiamond;
  type.Fields<&T::cureRate>().State<&T::insideHpEffectConfig>().Methods<&T::OnBeginBossBattle>();
}

DESCRIBE(ChipEnergyIncrease) {
  using T = ChipEnergyIncrease;
  type.Fields<&T::AddRate>().State<&T::insideDamageEffectConfig>();
}

DESCRIBE(ChipEnergyInherit) {
  using T = ChipEnergyInherit;
  type.Fields<&T::energyStartValue>().State<&T::insideEnergyBarEffectConfig>();
}

DESCRIBE(ChipGeneFactor) {
  using T = ChipGeneFactor;
  type.Fields<&T::AddExpPerBattle>().State<&T::mInsideExpEffectConfig>().Methods<&T::OnEnterBattle>();
}

DESCRIBE(ChipGiantKiller) {
  using T = ChipGiantKiller;
  type.Fields<&T::upDamage, &T::downDamage>()
      .State<&T::insideDamageEffectConfig_Normal, &T::insideDamageEffectConfig_Elite,
             &T::insideDamageEffectConfig_Boss>();
}

DESCRIBE(ChipGroundSlaughter) {
  using T = ChipGroundSlaughter;
  type.Fields<&T::AddRate>().State<&T::insideDamageEffectConfig>();
}

DESCRIBE(ChipHeavyShot) {
  using T = ChipHeavyShot;
  type.Fields<&T::UpDamage, &T::AtkSpeed>().State<&T::insideAtkSpeedEffectConfig, &T::insideDamageEffectConfig>();
}

DESCRIBE(ChipSwiftShot) { type.Inherits<ChipHeavyShot>(); }

DESCRIBE(ChipLifeCell) {
  using T = ChipLifeCell;
  type.Fields<&T::AddRate>().State<&T::InsideCureRateEffectConfig>();
}

DESCRIBE(ChipSafeGuardian) {
  using T = ChipSafeGuardian;
  type.Fields<&T::AddRate>().State<&T::insideDamageEffectConfig>();
}

DESCRIBE(ChipSekiro) {
  using T = ChipSekiro;
  type.Fields<&T::regenerattionspeed, &T::probability, &T::count>()
      .State<&T::bEBattleRDRRConfig, &T::bEBattleRDRSConfig>();
}

DESCRIBE(ChipBuffEffectConfig) {
  using T = ChipBuffEffectConfig;
  type.Inherits<Asset>()
      .Fields<&T::ChipAssassinsCreed, &T::ChipCrazyDiamond, &T::ChipEnergyIncrease, &T::ChipEnergyInherit,
              &T::ChipGeneFactor, &T::ChipGiantKiller, &T::ChipGroundSlaughter, &T::ChipHeavyShot, &T::ChipSwiftShot,
              &T::ChipLifeCell, &T::ChipSafeGuardian, &T::ChipSekiro>();
}
