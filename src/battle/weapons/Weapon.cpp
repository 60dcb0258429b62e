#include "battle/weapons/Weapon.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/FireBase.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/audio/nodes/AudioNode.h"
#include "framework/game/effects/EffectOperations.h"
#include "game/progress/properties/FloatCalculator.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace {

constexpr float LeastAttackRange = 0.1f;
constexpr float CoefficientWithoutRow = 100;

float HitInterval(FireBase& shooter) {
  const FloatCalculator* interval = shooter.HitInterval();
  return interval ? std::max(interval->Value(), Time::FixedStep) : 0;
}

void TellPlayersTree(float animationSpeed) {
  if (const Ref<PlayerActor> player = GameHelper::Player()) {
    GameHelper::SetBehaviorTreeProp(player->Owner(), Weapon::s_AtkSpeed, animationSpeed);
  }
}

}  // namespace

FloatCalculator& WeaponProperty::fireIntervalCalculator() {
  if (!fireIntervalStack_) {
    fireIntervalStack_ = Share(FloatCalculator(fireInterval, Time::FixedStep, FloatCalculator::Unbounded));
  }
  return *fireIntervalStack_;
}

// A stack without modifiers does not hold its base to the bounds.
float WeaponProperty::FireInterval() { return std::max(fireIntervalCalculator().Value(), Time::FixedStep); }

FloatCalculator& WeaponProperty::attackRangeCalculator() {
  if (!attackRangeStack_) {
    attackRangeStack_ = Share(FloatCalculator(attackRange_, LeastAttackRange, FloatCalculator::Unbounded));
  }
  return *attackRangeStack_;
}

void WeaponProperty::SetAttackRange(float range) {
  attackRange_ = range;
  EventManager::QueueEvent(PlayerAttackRangeChangeEvent());
}

void Weapon::OnWake() {
  Property.defAttackSpeed = AttackRate();
  SetRepelForce(Property.repelForce);
}

void Weapon::Init() {
  SetFirePos();
  SetFireName("普通攻击");
  FireEffectIns = MakeMuzzleEffect(FireEffectPrefab);
  FireEffectNoLightIns = MakeMuzzleEffect(FireEffectNoLightPrefab);
  SetSingelBulletDamageRate();
  SetCoefficient();
  SetAtkSpeed();
  TellPlayersTree(AttackRate() / Property.defAttackSpeed);
  Renderer = GetComponentInChildren<engine::Renderer>();
}

void Weapon::SetFirePos() { Shooter->SetFirePos(Shooter->GetTransform()); }

void Weapon::SetFireName(const std::string& name) { Shooter->SetDmgName(name); }

Ref<SceneObject> Weapon::MakeMuzzleEffect(Ref<SceneObject> prefab) const {
  if (!prefab) return nullptr;
  const Ref<SceneObject> effect = Instantiate(prefab, FireEffectPoint);
  ExtensionMethods::ShutAllEffect(effect);
  return effect;
}

void Weapon::SetSingelBulletDamageRate() {
  if (const std::optional<PropNameType> prop = Shooter->AttackProp())
    Property.WeaponAtk = GamePropSystem::ValueOf(*prop);
  const GamePropSystem& formulas = GamePropSystem::Instance();
  if (Shooter->IsStream()) {
    Property.singleBulletDamageRate = formulas.CalRayDamageCorrect(Shooter->HitInterval()->Value(), 1);
  } else {
    const ShooterProp rhythm = GetShooterProp();
    Property.singleBulletDamageRate =
        formulas.CalBulletDamageCorrect(std::max(rhythm.consecutiveCount, 1), rhythm.consecutiveDur,
                                        rhythm.fireInterval, std::max(rhythm.fireLineCount, 1));
  }
  Log::Info("【装备副属性】子弹系数初始化:{0}", Property.singleBulletDamageRate);
}

void Weapon::SetCoefficient() {
  const auto& weapons = *Vantrel::Data::LocalData().WeaponConfig;
  Property.Coefficient = CoefficientWithoutRow;
  if (!weapons.CheckKey(ID)) return;
  Property.Coefficient = weapons.GetInfo(ID)->Coefficient;
  Log::Info("【装备副属性】武器系数初始化:{0}", Property.Coefficient);
}

void Weapon::SetAtkSpeed() { AddAtkSpeed(GamePropSystem::ValueOf(PropNameType::pAttackSpeed) * 0.01f); }

void Weapon::SetRepelForce(float rf) {
  Property.repelForce = rf;
  if (const Ref<IRepelForce> repelling = Shooter.As<IRepelForce>()) repelling->SetRepelForce(rf);
}

void Weapon::FireBegin(bool bLight, AttackType attackType) {
  EventManager::QueueEvent(FireBeginEvent());
  const Ref<PlayerActor> player = GameHelper::Player();
  player->UpDateWeaponDamage();
  Shooter->FireBegin(player->ID, attackType);
  ExtensionMethods::StartAllEffect(Owner());
  PlayFireEffect(bLight);
  PlayAudioSE();
}

void Weapon::FireShut() {
  EventManager::QueueEvent(FireShutEvent());
  Shooter->FireShut();
  ExtensionMethods::ShutAllEffect(Owner());
  StopAudioSE();
}

void Weapon::PlayFireEffect(bool bLight) {
  if (const Ref<SceneObject> effect = bLight ? FireEffectIns : FireEffectNoLightIns) Shooter->PlayFireEffect(effect);
}

void Weapon::PlayAudioSE() {
  for (const Ref<IAudioNode>& node : GetComponents<IAudioNode>()) node->Play();
}

void Weapon::StopAudioSE() {
  for (const Ref<IAudioNode>& node : GetComponents<IAudioNode>()) node->Stop();
}

std::string Weapon::GetFireAnimationName() const { return Shooter->GetAniName(); }

float Weapon::AttackRate() {
  if (Shooter->IsStream()) return 1 / HitInterval(*Shooter);
  const ShooterProp rhythm = GetShooterProp();
  const int shots = std::max(rhythm.consecutiveCount, 1);
  return shots / ((shots - 1) * rhythm.consecutiveDur + rhythm.fireInterval);
}

float Weapon::AtkSpeed() {
  const float rate = AttackRate();
  TellPlayersTree(rate / Property.defAttackSpeed);
  return rate;
}

float Weapon::animationAtkSpeed() { return AtkSpeed() / Property.defAttackSpeed; }

Weapon::AtkSpeedIds Weapon::AddAtkSpeed(float factor) {
  // No interval is long enough for a bonus of -1; such a one changes nothing.
  const float change = factor > -1 ? -factor / (factor + 1) : 0;
  if (Shooter->IsStream()) return {Shooter->HitInterval()->AddValue(FloatType::factor, change), 0};

  const auto log = [&](std::string_view after) {
    Log::Info("增加攻速 -开枪间隔{0} -连发间隔{1}{2}", Property.FireInterval(), HitInterval(*Shooter), after);
  };
  AtkSpeedIds ids;
  log(Format("  -factor {0}", change));
  if (FloatCalculator* interval = Shooter->HitInterval()) ids.id1 = interval->AddValue(FloatType::factor, change);
  ids.id2 = Property.fireIntervalCalculator().AddValue(FloatType::factor, change);
  log("");
  return ids;
}

void Weapon::RemoveAtkSpeed(AtkSpeedIds ids) {
  FloatCalculator* interval = Shooter->HitInterval();
  bool removed = !interval || interval->RemoveValue(ids.id1);
  if (!Shooter->IsStream() && !Property.fireIntervalCalculator().RemoveValue(ids.id2)) removed = false;
  if (!removed) Log::Error("移除攻速失败！");
}

ShooterProp Weapon::GetShooterProp() {
  if (Shooter->IsStream()) return {1, 1, 0, 1};
  return {Shooter->GetConsecutiveCount(), HitInterval(*Shooter), Property.FireInterval(), Shooter->GetBulletCount()};
}

DESCRIBE(WeaponProperty) {
  using T = WeaponProperty;
  type.Fields<&T::bDef, &T::bReload, &T::atkDurSecond, &T::fireInterval, &T::palstance, &T::repelForce>()
      .Field<&T::attackRange_>("_attackRange")
      .State<&T::defAttackSpeed, &T::singleBulletDamageRate, &T::WeaponAtk, &T::Coefficient>()
      .Property<&T::attackRange, &T::SetAttackRange>()
      .Properties<&T::FireInterval, &T::fireIntervalCalculator, &T::attackRangeCalculator>();
}

DESCRIBE(Weapon::AtkSpeedIds) { type.Fields<&AtkSpeedIds::id1, &AtkSpeedIds::id2>(); }

DESCRIBE(Weapon) {
  using T = Weapon;
  type.Inherits<Component>()
      .Fields<&T::ID, &T::Property, &T::Shooter, &T::FireEffectPoint, &T::FireEffectPrefab, &T::FireEffectNoLightPrefab,
              &T::FireDelay, &T::ShowPivotOffset, &T::ShowPositionOffset, &T::SkillShooters, &T::ResourcePacks>()
      .State<&T::FireEffectIns, &T::FireEffectNoLightIns, &T::Renderer, &T::s_AtkSpeed>()
      .Properties<&T::AtkSpeed, &T::animationAtkSpeed>()
      .Property<&T::GetShooterProp>("ShooterProp")
      .Methods<&T::Init, &T::SetFirePos, &T::SetFireName, &T::SetSingelBulletDamageRate, &T::SetCoefficient,
               &T::SetAtkSpeed, &T::SetRepelForce, &T::FireBegin, &T::FireShut, &T::PlayFireEffect, &T::PlayAudioSE,
               &T::StopAudioSE, &T::GetFireAnimationName, &T::AddAtkSpeed, &T::RemoveAtkSpeed,
               &T::GetSingelBulletDamageRate, &T::GetWeaponAtk, &T::GetWeaponCoefficient>();
}
