// The rifle's buffs.
#include "battle/buffs/catalogue/Catalogue.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/Scatter.h"
#include "engine/base/system/Random.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;
using namespace Catalogue;

namespace {

bool IsPlainHit(const BulletHitEnemyEvent& hit) {
  if (BattleUtils::LogHits) Log::Info("子弹{0}普通攻击命中！！", hit.IsNormalAttacked ? "是" : "不是");
  return hit.IsNormalAttacked;
}

bool IsPlayersCritOn(const DamageEvent& damage, Ref<Actor> target) {
  const Ref<PlayerActor> player = Buff::Player();
  return damage.damgeType == DamgeType::Crit && player && damage.FromId == player->ID && target &&
         damage.Actor == target;
}

void FireAtNearest(ShooterSystem& missiles) {
  missiles.SetTarget(BattleUtils::ActorMgr->FindLatestEnemyFromPlayer());
  Fire(missiles);
}

}  // namespace

class SplitShoot : public Stacking<4010, &RifleBuff::splitShoot> {
  void Apply(Holdings& held) override {
    Boosts::Points(held, PropNameType::pDamageUp, -Tuning().damageDownFactor);
    Boosts::Fan(held, Tuning().addBulletCount, Tuning().addScatteringAngle);
  }
  DESCRIBED(SplitShoot)
};

class MultiScattering : public Stacking<4022, &RifleBuff::multiScattering> {
  void Apply(Holdings& held) override {
    Boosts::Points(held, PropNameType::pDamageUp, Tuning().damageChangeFactor);
    Boosts::Fan(held, Tuning().addBulletCount, Tuning().addScatteringAngle);
  }
  DESCRIBED(MultiScattering)
};

class JumpEgg : public Stacking<4011, &RifleBuff::jumpEgg> {
  void Apply(Holdings& held) override {
    Boosts::Add(held, &FireBase::AddReflexCount, Tuning().reflexAddCount);
    Boosts::ShotSpeed(held, Tuning().bulletSpeedAddFactor);
  }
  DESCRIBED(JumpEgg)
};

class SmartBullt : public Stacking<4012, &RifleBuff::smartBullet> {
  void Apply(Holdings& held) override { Boosts::Add(held, &FireBase::AddPalstance, Tuning().addAngelSpeed); }
  DESCRIBED(SmartBullt)
};

class StableDevice : public Stacking<4013, &RifleBuff::stableDevice> {
  void Apply(Holdings& held) override {
    Boosts::AttackRange(held, Tuning().atkRangeAddFactor);
    for (const Ref<Weapon>& weapon : Boosts::Weapons()) {
      const float calmed = weapon->Shooter->GetRandomAngleValue() * Tuning().accuracyAddFactor;
      weapon->Shooter->DownRandomAngleValue(calmed);
      Boosts::Undo(held, weapon->Shooter, [calmed](FireBase& shooter) { shooter.DownRandomAngleValue(-calmed); });
    }
  }
  DESCRIBED(StableDevice)
};

// Bursts twice as long after a dash, until the weapon begins for the second time. A removal leaves them so.
class ExcessDevice : public Dashing<4014, &RifleBuff::excessDevice> {
  void OnDashEnd() override {
    Holdings& held = boost_.Begin();
    for (const Ref<Weapon>& weapon : Boosts::Weapons()) {
      const int shots = weapon->Shooter->GetConsecutiveCount();
      weapon->Shooter->AddConsecutive(shots);
      const int id = weapon->Shooter->DownConsecutiveDurFactor(Tuning().repeatDurDownFactor);
      Boosts::Undo(held, weapon->Shooter, [shots, id](FireBase& shooter) {
        shooter.AddConsecutive(-shots);
        shooter.RemoveConsecutiveDur(id);
      });
    }
    Boosts::Rhythm(held);
    held_.Listen(On<&ExcessDevice::OnFireBegin>(this));
    starts_ = 0;
  }
  void OnFireBegin(const FireBeginEvent&) {
    if (++starts_ == 2) boost_.End();
  }

  Boost boost_;
  int starts_ = 0;
  DESCRIBED(ExcessDevice)
};

// A missile for each plain hit.
class GuideMark : public Listening<BulletHitEnemyEvent, 4015, &RifleBuff::guideMark> {
  void React(const BulletHitEnemyEvent& hit) override {
    if (!IsPlainHit(hit)) return;
    ShooterSystem& missiles = EmitterOf(BuffShooter::Missiles);
    missiles.SetDamage(ShareOfAttack(Tuning().damageFactor));
    FireAtNearest(missiles);
  }
  DESCRIBED(GuideMark)
};

// A stronger one, which takes the last missile's target or seeks its own.
class MissileEnhance : public Listening<BulletHitEnemyEvent, 4016, &RifleBuff::missileEnhance> {
  void React(const BulletHitEnemyEvent& hit) override {
    if (!IsPlainHit(hit)) return;
    float damage = ShareOfAttack(Tuning().damageFactor);
    if (Random::Value() <= Tuning().critRateFactor)
      damage = damage * 0.01f * GamePropSystem::ValueOf(PropNameType::pCritDamage);
    ShooterSystem& missiles = EmitterOf(BuffShooter::Missiles);
    missiles.SetDamage(Truncate(damage));
    Fire(missiles);
  }
  DESCRIBED(MissileEnhance)
};

// A volley of them for each critical hit on the enemy that a plain bullet struck last.
class MultipleMissiles : public Listening<DamageEvent, 4020, &RifleBuff::multipleMissiles> {
  void OnAdd() override {
    ListeningBuff::OnAdd();
    held_.Listen(On<&MultipleMissiles::OnHit>(this));
  }
  void OnHit(const BulletHitEnemyEvent& hit) {
    if (hit.Actor && hit.IsNormalAttacked) target_ = hit.Actor;
  }
  void React(const DamageEvent& damage) override {
    if (!IsPlayersCritOn(damage, target_)) return;
    const Ref<ShooterSystem> missiles = EmitterOf(BuffShooter::Missiles);
    missiles->SetDamage(RoundHalfEven(GameHelper::GetSkillDamage(Tuning().damageFactor)));
    Holdings& held = volley_.Begin();
    const int usual = std::exchange(missiles->Count, Tuning().count);
    Boosts::Undo(held, missiles, [usual](ShooterSystem& emitter) { emitter.Count = usual; });
    FireAtNearest(*missiles);
    volley_.EndAfter(2 * Time::FixedStep);
  }

  Ref<Actor> target_;
  Boost volley_;
  DESCRIBED(MultipleMissiles)
};

class EjectionBullets : public Stacking<4017, &RifleBuff::ejectionBullets> {
  void Apply(Holdings& held) override { Boosts::Add(held, &FireBase::AddEjectCount, Tuning().ejectAddCount); }
  DESCRIBED(EjectionBullets)
};

class DoubleEjection : public Stacking<4018, &RifleBuff::doubleEjection> {
  void Apply(Holdings& held) override {
    Boosts::Add(held, &FireBase::AddEjectCount, Tuning().ejectAddCount);
    const float gain = Tuning().rangeAddValue;
    for (const Ref<Weapon>& weapon : Boosts::Weapons()) {
      const Ref<ShooterSystem> emitter = weapon->Shooter.As<ShooterSystem>();
      if (!emitter) continue;
      emitter->EjectRange += gain;
      Boosts::Undo(held, emitter, [gain](ShooterSystem& wider) { wider.EjectRange -= gain; });
    }
  }
  DESCRIBED(DoubleEjection)
};

// A critical hit also scatters copies of its bullet. Any removal takes all stacks.
class MultipleEjection : public Stacking<4019, &RifleBuff::multipleEjection> {
  void Apply(Holdings& held) override {
    Boosts::Add(held, &FireBase::AddEjectCount, Tuning().ejectAddCount);
    held.Listen(On<&MultipleEjection::OnHit>(this));
    held.Listen(On<&MultipleEjection::OnDamage>(this));
  }
  void OnRemove(bool) override { StackingBuff::OnRemove(true); }
  void OnHit(const BulletHitEnemyEvent& hit) {
    if (!hit.Actor) return;
    target_ = hit.Actor;
    bullet_ = hit.Bullet;
  }
  void OnDamage(const DamageEvent& damage) {
    if (!IsPlayersCritOn(damage, target_) || !bullet_) return;
    const CountRange count = Tuning().randomEjectAddRange;
    ScatterBullets(bullet_, *std::exchange(target_, nullptr), Random::Range(count.x, count.y + 1),
                   bullet_->GetTransform().Position().y);
  }

  Ref<Actor> target_;
  Ref<SceneObject> bullet_;
  DESCRIBED(MultipleEjection)
};

// For the first seconds of each room. Removed meanwhile, it leaves its boost for good.
class FireSuppression : public Listening<EnterRoomEvent, 4021, &RifleBuff::fireSuppression> {
  void OnAdd() override {
    ListeningBuff::OnAdd();
    held_.Listen(On<&FireSuppression::OnRoomClear>(this));
  }
  void OnRemove(bool isAll) override {
    boost_.Abandon();
    StandingBuff::OnRemove(isAll);
  }
  void React(const EnterRoomEvent&) override {
    Holdings& held = boost_.Begin();
    Boosts::AttackSpeedForNow(held, Tuning().atkSpeedAddFactor);
    Boosts::ShotSpeed(held, Tuning().bulletSpeedAddFactor);
    boost_.EndAfter(Tuning().time);
  }
  void OnRoomClear(const RoomClearEvent&) { boost_.End(); }

  Boost boost_;
  DESCRIBED(FireSuppression)
};

DESCRIBE(SplitShoot) {}
DESCRIBE(MultiScattering) {}
DESCRIBE(JumpEgg) {}
DESCRIBE(SmartBullt) {}
DESCRIBE(StableDevice) {}
DESCRIBE(ExcessDevice) {}
DESCRIBE(GuideMark) {}
DESCRIBE(MissileEnhance) {}
DESCRIBE(MultipleMissiles) {}
DESCRIBE(EjectionBullets) {}
DESCRIBE(DoubleEjection) {}
DESCRIBE(MultipleEjection) {}
DESCRIBE(FireSuppression) {}
