// The buffs that a dash sets off. What is under way when one is removed ends in its own time.
#include "battle/buffs/catalogue/Catalogue.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/objects/traps/FireTraps.h"
#include "battle/objects/traps/SlowDownTrap.h"
#include "battle/objects/traps/TrapSystem.h"
#include "battle/weapons/ShooterSystem.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "engine/tween/Tweens.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using namespace Catalogue;

namespace {

constexpr float TrapHeight = 0.1f;

// An inactive trap for monsters, to be copied. It is never laid itself, since a fire destroys itself when it closes.
template <class Kind, class Shape>
Ref<Kind> MakePattern(const std::string& name) {
  const Ref<SceneObject> object = SceneObject::Create(name);
  object->SetActive(false);
  object->SetTag("Trap");
  object->AddComponent<Shape>()->SetTrigger(true);
  object->AddComponent<RigidBody>()->UseGravity = false;
  const Ref<Kind> trap = object->AddComponent<Kind>();
  trap->SetTargetTypes({ObjectType::Enemy});
  return trap;
}

// A copy under the player, facing as it does.
Ref<Trap> Lay(Trap& pattern, float seconds) {
  const Transform& player = GameHelper::Player()->GetTransform();
  const Ref<Trap> trap = ObjectPool::Instance().GetObj(pattern.Owner(), nullptr)->GetComponent<Trap>();
  trap->GetTransform().SetPosition(player.Position().WithY(TrapHeight));
  trap->GetTransform().SetForward(player.Forward());
  trap->Owner().SetActive(true);
  TrapSystem::Instance().AddTrap(trap);
  GameHelper::Wait(seconds, [trap] {
    if (!trap) return;
    TrapSystem::Instance().RemoveTrap(trap);
    ObjectPool::Instance().RecycleObj(trap->Owner());
  });
  return trap;
}

}  // namespace

// A trail of fire that grows along the dash. Its damage is fixed at the first dash.
class FireSprint : public Dashing<3006, &SprintBuff::fireSprint> {
  static constexpr float Height = 2, ProbeHeight = 0.2f;
  static constexpr float EffectLength = 4;  // at scale 1

  void OnDashStart() override {
    const Ref<BoxCollider> trail = Lay(Pattern(), Tuning().lifeTime)->GetComponent<BoxCollider>();
    const float length = FreeWay(), seconds = TreeVariable("RollTime");
    Log::Info("当前翻滚距离{0} 翻滚时间{1}", length, seconds);
    const Ref<Transform> flames = ShowFlames(length);
    const auto extend = [trail, flames](float depth) {
      trail->SetSize(trail->Size().WithZ(depth));
      trail->SetCenter(trail->Center().WithZ(depth / 2));
      if (flames) ExtensionMethods::SetLocalScaleZ(flames, depth / EffectLength);
    };
    Tweens::Between(0, length, seconds, extend, trail);
  }

  FiringTrap& Pattern() {
    if (pattern_) return *pattern_;
    pattern_ = MakePattern<FiringTrap, BoxCollider>("temp_buff_fireSprint_3006");
    pattern_->GetComponent<BoxCollider>()->SetSize({Tuning().fireWidth, Height, 0});
    pattern_->GetComponent<BoxCollider>()->SetCenter({0, Height / 2, 0});
    pattern_->damage = Tuning().fireDamagePercent * Player()->BattleProperty.Atk() * 0.01f;
    pattern_->damageWait = Tuning().fireDamageWait;
    return *pattern_;
  }

  static float TreeVariable(const std::string& name) {
    return GameHelper::GetBehaviorTreeProp(Player()->Owner(), name).As<float>();
  }

  static float FreeWay() {
    const float distance = TreeVariable("RollDistance");
    const auto obstacle = GameHelper::CheckCollider(Player()->GetTransform(), 0, ProbeHeight, false, distance);
    return obstacle ? obstacle->Distance : distance;
  }

  static Transform& ShowFlames(float length) {
    const Transform& player = Player()->GetTransform();
    Transform& flames =
        EffectSystem::Instance().PlayFromPrefab(Effects().fireSprintEffect, nullptr, Tuning().lifeTime)->GetTransform();
    flames.SetForward(player.Forward());
    flames.SetPosition(player.Position() + player.Forward() * length * 0.5f);
    return flames;
  }

  Ref<FiringTrap> pattern_;
  DESCRIBED(FireSprint)
};

// A slowing field where the dash began.
class GravityTrap : public Dashing<3002, &SprintBuff::gravityTrap> {
  void OnDashStart() override {
    const Vector3 place = Lay(Pattern(), Tuning().lifeTime)->GetTransform().Position();
    Transform& look = EffectSystem::Instance()
                          .PlayFromPrefab(Effects().gravityTrapEffect, nullptr, Tuning().lifeTime)
                          ->GetTransform();
    look.SetPosition(place);
    look.SetLocalScale(Vector3::One * Tuning().trapRange);
  }

  SlowDownTrap& Pattern() {
    if (pattern_) return *pattern_;
    pattern_ = MakePattern<SlowDownTrap, SphereCollider>("temp_buff_gravityTrap_3002");
    pattern_->GetComponent<SphereCollider>()->SetRadius(Tuning().trapRange);
    pattern_->slowDownPercent = Tuning().speedDownFactor * 100;
    return *pattern_;
  }

  Ref<SlowDownTrap> pattern_;
  DESCRIBED(GravityTrap)
};

// A volley that takes after the weapon's bullets.
class FireworkSprint : public Dashing<3001, &SprintBuff::fireworkSprint> {
  void OnDashStart() override {
    ShooterSystem& fireworks = EmitterOf(BuffShooter::Fireworks);
    const FireBase& gun = *Player()->MainWeapon()->Shooter;
    fireworks.Damage = ShareOfAttack(Tuning().damageRate);
    fireworks.Count = Tuning().bulletCount - 1;
    fireworks.AddBulletCount(gun.GetBulletCount());
    fireworks.ReflexCount = 0;
    fireworks.AddReflexCount(gun.GetReflexCount());
    fireworks.SetBulletSize(gun.GetBulletBaseSize().x);
    fireworks.SetThroughCount(gun.GetThroughCount());
    Fire(fireworks);
  }
  DESCRIBED(FireworkSprint)
};

class GhostSprint : public Dashing<3003, &SprintBuff::ghostSprint> {
  void OnDashEnd() override {
    Holdings& held = boost_.Begin();
    Boosts::MoveSpeed(held, Tuning().moveSpeedAddFactor);
    Boosts::Points(held, PropNameType::pMissRate, Tuning().missRateAddFacor);
    Boosts::Show(held, Effects().timeSpeedEffect);
    boost_.EndAfter(Tuning().time);
  }

  Boost boost_;
  DESCRIBED(GhostSprint)
};

class QuickChamber : public Dashing<3004, &SprintBuff::quickChamber> {
  void OnDashEnd() override {
    Boosts::AttackSpeedForNow(boost_.Begin(), Tuning().attackSpeedAddFactor);
    boost_.EndAfter(Tuning().time);
  }

  Boost boost_;
  DESCRIBED(QuickChamber)
};

class BoundaryBeyond : public Dashing<3005, &SprintBuff::boundaryBeyond> {
  void OnDashEnd() override {
    Boosts::AttackRange(boost_.Begin(), Tuning().attackRangeAddFactor);
    boost_.EndAfter(Tuning().time);
  }

  Boost boost_;
  DESCRIBED(BoundaryBeyond)
};

class QuickDelivery : public Dashing<3008, &SprintBuff::quickDelivery> {
  void OnDashEnd() override {
    const float damage = GameHelper::GetSkillDamage(Tuning().damageFactor);
    for (const Ref<Actor>& enemy : Repel(Tuning().range, Tuning().repelFactor)) {
      enemy->DirectDamage(damage, {}, Player()->ID, ::AttackType::NormalAttack, "");
    }
  }
  DESCRIBED(QuickDelivery)
};

class RushFireworks : public Instant<7> {
  void OnAdd() override {}
  DESCRIBED(RushFireworks)
};

DESCRIBE(FireSprint) {}
DESCRIBE(GravityTrap) {}
DESCRIBE(FireworkSprint) {}
DESCRIBE(GhostSprint) {}
DESCRIBE(QuickChamber) {}
DESCRIBE(BoundaryBeyond) {}
DESCRIBE(QuickDelivery) {}
DESCRIBE(RushFireworks) {}
