// The cannon's buffs.
#include "battle/actors/AIActor.h"
#include "battle/buffs/catalogue/Catalogue.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/drops/TimedDamage.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/objects/parts/MoveToPos.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/Bullet.h"
#include "engine/base/system/Random.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using namespace Catalogue;

namespace {

// Drags the monsters in a blast of the player's to its centre, and gives them.
std::vector<Ref<AIActor>> Pull(const AttackHitEvent& blast, float speed, float seconds) {
  if (blast.fromId != GameHelper::Player()->ID) return {};
  std::vector<Ref<AIActor>> monsters = GameHelper::GetAIWithInRange(blast.hitPos, blast.range, true);
  for (const Ref<AIActor>& monster : monsters)
    monster->Owner().GetOrAddComponent<MoveToPos>()->Init(blast.hitPos, speed, seconds);
  Transform& field =
      EffectSystem::Instance().PlayFromPrefab(Effects().gravityTrapEffect, nullptr, seconds)->GetTransform();
  field.SetPosition(blast.hitPos.WithY(0.1f));
  field.SetLocalScale(Vector3::One * blast.range);
  return monsters;
}

}  // namespace

class HeavyMissile : public Stacking<6016, &ArtilleryBuff::heavyMissile> {
  void Apply(Holdings& held) override { Boosts::Explosion(held, Tuning().explosionRangeAddFactor); }
  DESCRIBED(HeavyMissile)
};

class SuperHeavyMissile : public Stacking<6017, &ArtilleryBuff::superHeavyMissile> {
  void Apply(Holdings& held) override {
    Boosts::Explosion(held, Tuning().explosionRangeAddFactor);
    Boosts::Points(held, PropNameType::pDamageUp, Tuning().damageAddFactor);
  }
  DESCRIBED(SuperHeavyMissile)
};

class MissileDynamics : public Stacking<6018, &ArtilleryBuff::missileDynamics> {
  void Apply(Holdings& held) override {
    Boosts::ShotSpeed(held, Tuning().cannonballSpeedAddFactor);
    Boosts::Points(held, PropNameType::pDamageUp, Tuning().damageAddFactor);
  }
  DESCRIBED(MissileDynamics)
};

// A shell scatters smaller ones where it hits. A second one takes the place of the first.
class BounceMissile : public Standing<6019, &ArtilleryBuff::bounceMissile> {
  void OnAdd() override {
    held_.Release();
    ShooterSystem& bomblets = EmitterOf(BuffShooter::Bomblets);
    bomblets.Count = Tuning().count;
    Boosts::ShotSpeed(held_, Tuning().speedAddFactor);
    for (const Ref<Weapon>& weapon : Boosts::Weapons()) {
      const Ref<ShooterSystem> emitter = weapon->Shooter.As<ShooterSystem>();
      if (!emitter) continue;
      bomblets.BulletPrefab = emitter->BulletPrefab;
      emitter->SetChildShooter(bomblets.Owner(), true, Tuning().damageFactor);
      Boosts::Undo(held_, emitter, std::mem_fn(&ShooterSystem::CloseChildShooter));
    }
  }
  DESCRIBED(BounceMissile)
};

// Trades range for damage. A weapon that had too little range to give still gets it back.
class EquivalentRise : public Stacking<6020, &ArtilleryBuff::equivalentRise> {
  void Apply(Holdings& held) override {
    const float loss = Tuning().shootRangeDownValue;
    for (const Ref<Weapon>& weapon : Boosts::Weapons()) {
      if (const float range = weapon->Property.attackRange(); range > loss)
        weapon->Property.SetAttackRange(range - loss);
      Boosts::Undo(held, weapon,
                   [loss](Weapon& shorter) { shorter.Property.SetAttackRange(shorter.Property.attackRange() + loss); });
    }
    Boosts::DamageAtOnce(held, Tuning().damageAddFactor);
  }
  DESCRIBED(EquivalentRise)
};

// A bonus for each enemy that one shell hits, until the next shell hits.
class BallisticCalibration : public Listening<BulletHitEnemyEvent, 6021, &ArtilleryBuff::ballisticCalibration> {
  void OnAdd() override {
    Boosts::ShotSpeed(held_, *Player()->MainWeapon(), Tuning().speedAddOneFactor);
    ListeningBuff::OnAdd();
  }
  void React(const BulletHitEnemyEvent& hit) override {
    const Ref<Bullet> shell = hit.Bullet ? hit.Bullet->GetComponent<Bullet>() : nullptr;
    if (!shell) return;
    if (std::exchange(lastShell_, shell->Label) != shell->Label || !bonus_.IsOn()) {
      bonus_.Begin();
      hits_ = 0;
    }
    ++hits_;
    if (BattleUtils::LogHits) Log::Info("弹道校准当前击中数量{0}", hits_);
    const BallisticCalibrationConfig& tuning = Tuning();
    if (tuning.speedAddLoopFactor * hits_ <= tuning.maxLoopSpeedFactor) {
      Boosts::ShotSpeed(bonus_.Held(), *Player()->MainWeapon(), tuning.speedAddLoopFactor);
    }
    if (tuning.damageAddLoopFactor * hits_ <= tuning.maxLoopDamageFactor) {
      Boosts::DamageAtOnce(bonus_.Held(), tuning.damageAddLoopFactor);
    }
  }

  std::string lastShell_;
  int hits_ = 0;
  DESCRIBED(BallisticCalibration)
};

// A hit may pin its monster. It pins one at a time, and the end of any hit's time frees that one.
class PressBomb : public Listening<BulletHitEnemyEvent, 6022, &ArtilleryBuff::pressBomb> {
  static constexpr float EffectHeight = 0.6f;

  void React(const BulletHitEnemyEvent& hit) override {
    const Ref<Actor> monster = hit.Actor;
    // The hit is heard a frame later, when the monster may have been taken off the field.
    if (Random::Value() > Tuning().randomValue || !monster || !monster->Owner().ActiveInHierarchy()) return;
    if (monster->Cloaking()) return;  // it is on its way to the mark where it will strike
    const Vector3 place = monster->GetTransform().Position();
    if (!pin_.IsRunning()) {
      monster->SetIsSelfStatic(true);
      pin_ = bonus_.Begin().Keep(monster->StartRoutine(Pin(monster, place)));
    }
    const float seconds = Tuning().staticTime;
    bonus_.EndAfter(seconds);
    GameHelper::Wait(seconds, [monster] {
      if (monster) monster->SetIsSelfStatic(false);
    });
    const Ref<SceneObject> effect =
        EffectSystem::Instance().PlayFromPrefab(Effects().immobilizeEffect, monster->GetTransform(), seconds);
    effect->GetTransform().SetPosition(place.WithY(EffectHeight));
  }

  static Routine Pin(Ref<Actor> monster, Vector3 place) {
    for (;;) {
      co_await NextFrame();
      Transform& pinned = monster->GetTransform();
      pinned.SetPosition(place.WithY(pinned.Position().y));  // one that leaps comes down
    }
  }

  RoutineHandle pin_;
  DESCRIBED(PressBomb)
};

// Fragments from a blast that hit nobody.
class FragmentStrike : public Listening<RangeAttackMissAIEvent, 6023, &ArtilleryBuff::fragmentStrike> {
  static constexpr float Height = 0.1f;

  void React(const RangeAttackMissAIEvent& miss) override {
    ShooterSystem& fragments = EmitterOf(BuffShooter::Fragments);
    fragments.GetTransform().SetPosition(miss.HitPos.WithY(Height));
    fragments.SetDamage(ShareOfAttack(Tuning().damageFactor));
    fragments.Count = Tuning().count;
    Fire(fragments);
  }
  DESCRIBED(FragmentStrike)
};

class GravityMissiles : public Listening<AttackHitEvent, 6024, &ArtilleryBuff::gravityMissiles> {
  void React(const AttackHitEvent& blast) override { Pull(blast, Tuning().speed, Tuning().time); }
  DESCRIBED(GravityMissiles)
};

class BlackStarMissiles : public Listening<AttackHitEvent, 6025, &ArtilleryBuff::blackStarMissiles> {
  void React(const AttackHitEvent& blast) override {
    const float damage = GameHelper::GetSkillDamage(Tuning().damageFactor);
    for (const Ref<AIActor>& monster : Pull(blast, Tuning().speed, Tuning().time)) {
      monster->Owner().GetOrAddComponent<SustainedDamage>()->Init(damage, Tuning().time, Tuning().damageDur,
                                                                  Player()->ID, "");
    }
  }
  DESCRIBED(BlackStarMissiles)
};

// Every other shot of the main weapon is a fan of three. A removal leaves the weapon as the last shot set it.
class Trident : public Listening<FireBeginEvent, 6026, &ArtilleryBuff::trident> {
  static constexpr int Prongs = 3;

  void OnAdd() override {
    ListeningBuff::OnAdd();
    usualCount_ = Player()->MainWeapon()->Shooter->GetBulletCount();
    usualAngle_ = Player()->MainWeapon()->Shooter->GetRangeAngle();
  }
  void React(const FireBeginEvent&) override {
    const Ref<FireBase> gun = Player()->MainWeapon()->Shooter;
    if (std::exchange(isFanNext_, !isFanNext_)) {
      gun->AddRangeAngle(Tuning().angle - usualAngle_, true);
      gun->AddBulletCount(Prongs - usualCount_);
    } else if (const Ref<ShooterSystem> emitter = gun.As<ShooterSystem>()) {
      emitter->Count = usualCount_;
      emitter->EachCountDur = 0;
      emitter->AngelRange = usualAngle_;
    }
  }

  bool isFanNext_ = false;
  int usualCount_ = 1;
  float usualAngle_ = 0;
  DESCRIBED(Trident)
};

// Faster fire beside an obstacle, from one lock to the next. A removal leaves the bonus.
class BunkerShot : public Listening<PlayerAttackLockEvent, 6027, &ArtilleryBuff::bunkerShot> {
  static constexpr float Reach = 1;
  static constexpr int Rays = 10;

  void React(const PlayerAttackLockEvent&) override {
    cover_.End();
    if (!GameHelper::CircleRayCheck(Player()->GetTransform(), Reach, Rays, {ObjectType::Collider})) return;
    Boosts::AttackSpeedForNow(cover_.Begin(), Tuning().atkSpeedAddFactor);
  }

  Boost cover_;
  DESCRIBED(BunkerShot)
};

DESCRIBE(HeavyMissile) {}
DESCRIBE(SuperHeavyMissile) {}
DESCRIBE(MissileDynamics) {}
DESCRIBE(BounceMissile) {}
DESCRIBE(EquivalentRise) {}
DESCRIBE(BallisticCalibration) {}
DESCRIBE(PressBomb) {}
DESCRIBE(FragmentStrike) {}
DESCRIBE(GravityMissiles) {}
DESCRIBE(BlackStarMissiles) {}
DESCRIBE(Trident) {}
DESCRIBE(BunkerShot) {}
