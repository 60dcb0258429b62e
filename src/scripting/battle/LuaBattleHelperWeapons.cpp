#include "battle/buffs/DamageSystem.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/objects/BulletEventComponent.h"
#include "battle/weapons/MoveProduct.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/Scatter.h"
#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/types/Describe.h"
#include "game/progress/properties/FloatCalculator.h"
#include "scripting/battle/EachWeapon.h"
#include "scripting/battle/LuaBattleHelper.h"

using namespace engine;
using GameHelper::Player;
using H = LuaBattleHelper;

// The functions that stand together in the DamageFunc of a beam or a flame on its object. Each is given the hit's own
// damage, and the last one's result counts.
class ScriptedDamageFuncs : public Component {
 public:
  using Funcs = std::vector<IDamageAction::Rewrite>;

  static void Edit(Ref<IDamageAction> source, const std::function<void(Funcs&)>& edit) {
    ScriptedDamageFuncs& list = *source.As<Component>()->Owner().GetOrAddComponent<ScriptedDamageFuncs>();
    if (source->DamageFunc != list.joined_) list.funcs_ = source->DamageFunc ? Funcs{source->DamageFunc} : Funcs{};
    edit(list.funcs_);
    source->DamageFunc = list.joined_ = Join(list.funcs_);
  }

 private:
  static IDamageAction::Rewrite Join(const Funcs& funcs) {
    if (funcs.empty()) return nullptr;
    return [funcs](float damage, H::Object hitter, H::Object target) {
      float result = damage;
      for (const IDamageAction::Rewrite& func : funcs) result = func(damage, hitter, target);
      return result;
    };
  }

  Funcs funcs_;
  IDamageAction::Rewrite joined_;

  DESCRIBED(ScriptedDamageFuncs)
};

DESCRIBE(ScriptedDamageFuncs) { type.Inherits<Component>(); }

namespace {

constexpr float RandomBulletHeight = 0.6f;

float AddRange(Weapon& weapon, float value) {
  weapon.Property.SetAttackRange(weapon.Property.attackRange() + value);
  return value;
}

float AddRepelForce(Weapon& weapon, float value) {
  weapon.SetRepelForce(weapon.Property.repelForce + value);
  return value;
}

ShooterSystem& EmitterOf(Weapon& weapon) { return *weapon.Shooter->GetComponent<ShooterSystem>(); }

Ref<ShooterSystem> BuffShooter(int idx) {
  return Player() ? Player()->buffShooters.at(idx)->GetComponent<ShooterSystem>() : nullptr;
}

Callback<> Subscribe(BindableEvent<>& event, H::Method action, Value self) {
  const Callback<> handle = [action, self] { action(self); };
  event.Add(handle);
  return handle;
}

}  // namespace

Optional<H::Amounts> H::AddAttackRange(float factor) const {
  return EachWeapon::Collect([=](Weapon& weapon) { return AddRange(weapon, weapon.Property.attackRange() * factor); });
}

Optional<H::Amounts> H::AddAttackRangeValue(float value) const {
  return EachWeapon::Collect([=](Weapon& weapon) { return AddRange(weapon, value); });
}

void H::ChangeShootRange(float value) const {
  if (value != 0) AddAttackRangeValue(value);
}

void H::RemoveAttackRange(const Amounts& values) const {
  EachWeapon::With(values, [](Weapon& weapon, float value) { AddRange(weapon, -value); });
}

Optional<H::Amounts> H::AddAttackRepelForce(float value) const {
  return EachWeapon::Collect([=](Weapon& weapon) { return AddRepelForce(weapon, value); });
}

void H::RemoveAttackRepelForce(const Amounts& values) const {
  EachWeapon::With(values, [](Weapon& weapon, float value) { AddRepelForce(weapon, -value); });
}

void H::AddShooterEject(int count, float range) const {
  EachWeapon::Do([=](Weapon& weapon) {
    weapon.Shooter->AddEjectCount(count);
    // Beams and flames have no such range.
    if (const Ref<ShooterSystem> emitter = weapon.Shooter->GetComponent<ShooterSystem>()) emitter->EjectRange += range;
  });
}

void H::AddShooterConsecutiveCount(const std::vector<int>& counts) const {
  EachWeapon::With(counts, [](Weapon& weapon, int count) { weapon.Shooter->AddConsecutive(count); });
}

std::vector<int> H::GetShooterConsecutiveCount() const {
  return EachWeapon::Collect([](Weapon& weapon) { return weapon.Shooter->GetConsecutiveCount(); }).value_or(Ids());
}

H::Ids H::AddBulletSpeed(float factor) const {
  const auto add = [=](Weapon& weapon) { return weapon.Shooter->AddInitSpeedFactor(factor); };
  return EachWeapon::Collect(add).value_or(Ids());
}

void H::RemoveBulletSpeed(const Ids& ids) const {
  EachWeapon::With(ids, [](Weapon& weapon, int id) { weapon.Shooter->RemoveSpeedValue(id); });
}

H::Amounts H::AddExplosionRangeFactor(float factor) const {
  const auto add = [=](Weapon& weapon) { return weapon.Shooter->AddExplosionRangeFactor(factor); };
  return EachWeapon::Collect(add).value_or(Amounts());
}

void H::RemoveExplosionRangeValue(const Amounts& values) const {
  EachWeapon::With(values, [](Weapon& weapon, float value) { weapon.Shooter->AddExplosionRangeValue(-value); });
}

void H::AddReflexCount(int count) const {
  EachWeapon::Do([=](Weapon& weapon) { weapon.Shooter->AddReflexCount(count); });
}

void H::AddBulletCount(int count) const {
  EachWeapon::Do([=](Weapon& weapon) { weapon.Shooter->AddBulletCount(count); });
}

void H::AddRangeAngle(float du) const {
  EachWeapon::Do([=](Weapon& weapon) { weapon.Shooter->AddRangeAngle(du, true); });
}

void H::AddPalstance(float speed) const {
  EachWeapon::Do([=](Weapon& weapon) { weapon.Shooter->AddPalstance(speed); });
}

Optional<H::Amounts> H::AddAccuracy(float factor) const {
  return EachWeapon::Collect([=](Weapon& weapon) {
    const float angle = factor / (factor + 1) * weapon.Shooter->GetRandomAngleValue();
    weapon.Shooter->DownRandomAngleValue(angle);
    return angle;
  });
}

void H::RemoveAccuracy(const Amounts& values) const {
  EachWeapon::With(values, [](Weapon& weapon, float angle) { weapon.Shooter->DownRandomAngleValue(-angle); });
}

void H::SetWeaponChildShooter(Ref<ShooterSystem> ss, float damageFactor) const {
  EachWeapon::Do([&](Weapon& weapon) {
    ss->BulletPrefab = EmitterOf(weapon).BulletPrefab;
    EmitterOf(weapon).SetChildShooter(ss->Owner(), true, damageFactor);
  });
}

void H::CloseWeaponChildShooter() const {
  EachWeapon::Do([](Weapon& weapon) { EmitterOf(weapon).CloseChildShooter(); });
}

H::Object H::GetCurrentWeaponShooter(int idx) const { return Player()->CurWeapons.at(idx)->Shooter->Owner(); }

Ref<ShooterSystem> H::FireBuffShooter(int idx, bool needSetTarget) const {
  const Ref<ShooterSystem> emitter = BuffShooter(idx);
  if (!emitter) return nullptr;
  if (needSetTarget) emitter->SetTarget(BattleUtils::ActorMgr->FindLatestEnemyFromPlayer());
  emitter->FireBegin(Player()->ID, AttackType::Other);
  return emitter;
}

Ref<ShooterSystem> H::SetBuffShooterConfig(int idx, float damageFactor, float critRateFactor, int count) const {
  const Ref<ShooterSystem> emitter = BuffShooter(idx);
  if (!emitter) return nullptr;
  const int damage = RoundHalfEven(GameHelper::GetInsideBaseDamage(damageFactor));
  emitter->SetDamage(damage, 0, damage, critRateFactor);
  emitter->Count = count;
  return emitter;
}

Callback<> H::AddFireStartEvent(Ref<ShooterSystem> shooter, Method action, Value self) const {
  return Subscribe(shooter->OnFireStart, action, self);
}

void H::RemoveFireStartEvent(Ref<ShooterSystem> shooter, Callback<> handle) const {
  if (handle) shooter->OnFireStart.Remove(handle);
}

Callback<> H::AddFireEndEvent(Ref<ShooterSystem> shooter, Method action, Value self) const {
  return Subscribe(shooter->OnFireEnd, action, self);
}

void H::RemoveFireEndEvent(Ref<ShooterSystem> shooter, Callback<> handle) const {
  if (handle) shooter->OnFireEnd.Remove(handle);
}

IDamageAction::Rewrite H::AddFireDamageFunc(Ref<IDamageAction> source, LuaFunction func) const {
  const IDamageAction::Rewrite handle = [func](float damage, Object hitter, Object target) {
    return *func.Call<Optional<float>>(damage, hitter, target);
  };
  ScriptedDamageFuncs::Edit(source, [&](auto& funcs) { funcs.push_back(handle); });
  return handle;
}

void H::RemoveFireDamageFunc(Ref<IDamageAction> source, IDamageAction::Rewrite handle) const {
  if (source) ScriptedDamageFuncs::Edit(source, [&](auto& funcs) { std::erase(funcs, handle); });
}

H::Ids H::AddElementDamage(float factor) const {
  Ids ids;
  for (const std::string& tag : Vantrel::Data::LocalData().GameConfig->GetElementTags())
    ids.push_back(DamageSystem::Instance().AddDamageTagFromPlayer(FloatType::factor, {tag, factor}));
  return ids;
}

void H::RemoveElementDamage(const Ids& ids) const {
  for (const int id : ids) DamageSystem::Instance().RemoveDamageTagFromPlayer(FloatType::factor, id);
}

std::string H::GetBulletLabel(Object bullet) const {
  const Ref<Bullet> flight = bullet->GetComponent<Bullet>();
  return flight ? flight->Label : "";
}

void H::CreatRandomBullet(Object bulletPrefab, Ref<Actor> target, int count) const {
  if (bulletPrefab && count > 0) ScatterBullets(bulletPrefab, *target, count, RandomBulletHeight);
}

void H::BulletAddSpeedEvent(Ref<Bullet> bullet, float minSpeed, float maxSpeed, Callback<> action) const {
  bullet->Owner().GetOrAddComponent<BulletEventComponent>()->BulletSpeedEvent =
      Share(BulletSpeedEvent(action, true, minSpeed, maxSpeed));
}

void H::InitMoveProduct(Ref<MoveProduct> product, float speed, float tick, Callback<> action) const {
  product->Init(speed, tick, action);
}

void H::DescribeWeapons(TypeBuilder<H>& type) {
  type.Methods<&H::AddAttackRange, &H::AddAttackRangeValue, &H::ChangeShootRange, &H::RemoveAttackRange,
               &H::AddAttackRepelForce, &H::RemoveAttackRepelForce, &H::AddShooterEject, &H::AddShooterConsecutiveCount,
               &H::GetShooterConsecutiveCount, &H::AddBulletSpeed, &H::RemoveBulletSpeed, &H::AddExplosionRangeFactor,
               &H::RemoveExplosionRangeValue, &H::AddReflexCount, &H::AddBulletCount, &H::AddRangeAngle,
               &H::AddPalstance, &H::AddAccuracy, &H::RemoveAccuracy, &H::SetWeaponChildShooter,
               &H::CloseWeaponChildShooter, &H::GetCurrentWeaponShooter, &H::FireBuffShooter, &H::SetBuffShooterConfig,
               &H::AddFireStartEvent, &H::RemoveFireStartEvent, &H::AddFireEndEvent, &H::RemoveFireEndEvent,
               &H::AddFireDamageFunc, &H::RemoveFireDamageFunc, &H::AddElementDamage, &H::RemoveElementDamage,
               &H::GetBulletLabel, &H::CreatRandomBullet, &H::BulletAddSpeedEvent, &H::InitMoveProduct>();
}
