// When the emitter fires: its loop, its volleys and its muzzle.
#include "battle/weapons/ShooterSystem.h"

#include "battle/flow/BattleUtils.h"
#include "battle/weapons/WeaponSound.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/effects/EffectSystem.h"
#include "game/progress/properties/FloatCalculator.h"

using namespace engine;

namespace {

constexpr float MuzzleEffectSeconds = 2;

}  // namespace

// An emitter that starts by itself has 0 as its creator. bOtherAttack can still replace the attack
// type.
void ShooterSystem::OnStart() {
  if (bAuto) FireBegin(0, AttackType::NormalAttack);
}

// A call during a running volley or loop still changes CurCreateID and CurAttack, but what is
// already running keeps the Order that it was started with.
void ShooterSystem::FireBegin(int creatorID, AttackType attackType) {
  if (bOtherAttack) attackType = OtherAttack;
  CurAttack = attackType;
  CurCreateID = creatorID;
  OnFireStart();
  if (IsFiring()) return;
  emission_ = StartRoutine(Emit({this, creatorID, attackType}));
  if (fireEffect) PlayFireEffect(fireEffect);
}

// Stops the loop before the volleys, so that it can't start another. Stopped volleys send no
// FireOnceOverEvent; one OnFireEnd stands for all that are listed. With none listed, as during the
// Delay of a first FireBegin, OnFireEnd is not raised.
void ShooterSystem::FireShut() {
  emission_.Stop();
  if (volleys_.empty()) return;
  for (const RoutineHandle& volley : std::exchange(volleys_, {})) volley.Stop();
  EndVolley();
}

// Both have to be asked: without bLoop the emission is over once it has started its volley, and a
// loop has pauses in which no volley runs.
bool ShooterSystem::IsFiring() const {
  return emission_.IsRunning() || std::ranges::any_of(volleys_, &RoutineHandle::IsRunning);
}

Optional<RoutineHandle> ShooterSystem::ShootEnumerator() const {
  if (!emission_.IsRunning()) return {};
  return emission_;
}

// Gives only the newest volley, even when older ones of a loop still run.
Optional<RoutineHandle> ShooterSystem::FIreCoroutine() const {
  if (volleys_.empty() || !volleys_.back().IsRunning()) return {};
  return volleys_.back();
}

// A bullet that hosts these two may outlive the emitter.
Routine ShooterSystem::Emit(Order order) {
  if (Delay > 0) co_await Seconds(Delay);
  if (!bLoop) {
    StartVolley(order);
    co_return;
  }
  const bool isEndless = SystemLifeTime <= 0;
  // The number of rounds is fixed here. A later change of the timing alters the pauses, but not
  // how many volleys come.
  int rounds = isEndless ? 0 : Rounds();
  if (!isEndless && (order.Host == this || BattleUtils::LogHits)) Log::Info("loopCount:{0}", rounds);
  while (IsAlive() && (isEndless || rounds-- > 0)) {
    StartVolley(order);
    // Counted from the start of the volley, not from its end, and worked out anew each round, so a
    // changed interval takes effect with the next pause.
    co_await Seconds(Period());
  }
}

// Each shot plays the sound once and launches Count bullets. The pause follows the last shot too:
// 3 shots at 0.1 seconds, with no EachCountDur, end the volley 0.3 seconds after the first.
Routine ShooterSystem::Volley(Order order) {
  for (int shot = 0; shot < ConsecutiveCount && IsAlive(); ++shot) {
    PlayWeaponSound(fireSEEvent, AudioType::Weapon, GetTransform().Position());
    for (int bullet = 0; bullet < Count && IsAlive(); ++bullet) {
      // Raised ahead of Launch, so that a listener can still change the settings for this very
      // bullet. A fan passes the bullet's place, from 0 to Count - 1; a random spread passes -1.
      if (!bFixedAngel) CreatEvent();
      // Launch can throw, for instance when a bullet would never reach its target. The rest of the
      // volley is then dropped: OnFireEnd is raised, but no FireOnceOverEvent is sent.
      if (!Guard([&] { Launch(order, bFixedAngel ? bullet : -1); })) {
        EndVolley();
        co_return;
      }
      if (EachCountDur > 0) co_await Seconds(EachCountDur);
    }
    co_await Seconds(ConsecutiveDur());
  }
  if (!IsAlive()) co_return;
  // Takes the creator and the type from the order, since another FireBegin may have changed
  // CurCreateID and CurAttack by now.
  EventManager::QueueEvent(FireOnceOverEvent(this, order.CreatorID, order.Type));
  EndVolley();
}

// With SystemLifeTime 2, Delay 0.5 and TimeCell 0.5 there are 1.5 / 0.5 = 3 rounds. Without a
// TimeCell the period is the divisor, held to at least one fixed step so that it can't be zero. A
// Delay longer than the life gives a negative number, and the loop then fires nothing.
int ShooterSystem::Rounds() {
  const float each = TimeCell != 0 ? TimeCell : std::max(Period(), Time::FixedStep);
  return Truncate((SystemLifeTime - Delay) / each);
}

// TimeCell 0.5 with 3 shots 0.1 apart and single bullets gives 0.5 + 0.1 * 2 = 0.7 seconds from
// one volley to the next.
float ShooterSystem::Period() {
  return TimeCell + ConsecutiveDur() * (ConsecutiveCount - 1) + EachCountDur * (Count - 1);
}

void ShooterSystem::StartVolley(const Order& order) {
  const RoutineHandle volley = order.Host->StartRoutine(Volley(order));
  // A volley hosted by a bullet is not listed, so IsFiring doesn't count it and FireShut doesn't
  // stop it.
  if (order.Host != this) return;
  // Clears out the ended handles each time, or an endless loop would make the list grow without
  // limit.
  std::erase_if(volleys_, [](const RoutineHandle& other) { return !other.IsRunning(); });
  volleys_.push_back(volley);
}

// The replaced target place is dropped before OnFireEnd is raised, so a listener can set one for
// the next volley and it will hold.
void ShooterSystem::EndVolley() {
  bTrunTargetPos = false;
  OnFireEnd();
}

// The flashes run in a routine of their own that is not listed with the volleys; FireShut leaves
// it running.
void ShooterSystem::PlayFireEffect(Ref<SceneObject> effectIns) {
  StartRoutine(FlashMuzzle(effectIns, Count, EachCountDur));
}

// The effect is checked before every flash because it may be destroyed during a wait. With 4
// bullets 0.05 seconds apart the flashes come at 0, 0.05, 0.1 and 0.15 seconds.
Routine ShooterSystem::FlashMuzzle(Ref<SceneObject> effect, int count, float delay) {
  for (int flash = 0; flash < count && effect; ++flash) {
    EffectSystem::Instance().PlayFromInstance(effect, MuzzleEffectSeconds, false);
    if (count > 1) co_await Seconds(delay);
  }
}

// The overloads of SetDamage are picked by signature, since the bare name would be ambiguous.
// FIreCoroutine and FIreEnumerator are two names for the same property, and ThroughCount is set
// through KeepThroughCount, so writing it never switches bThrough.
DESCRIBE(ShooterSystem) {
  using T = ShooterSystem;
  type.Inherits<FireBase>()
      .Implements<IRepelForce>()
      .Fields<&T::desc, &T::BulletPrefab, &T::fireEffect, &T::fireSEEvent, &T::bStayAttach, &T::bAuto, &T::Delay,
              &T::bLoop, &T::TimeCell, &T::SystemLifeTime, &T::ConsecutiveCount, &T::mConsecutiveDur, &T::Count,
              &T::EachCountDur>()
      .Fields<&T::mTarget, &T::mTargetPos, &T::TargetLastDelayPos, &T::autoTargetType, &T::TargetAimWay, &T::Direction,
              &T::bResetOrient, &T::AngelRange, &T::RangeAxis, &T::bFixedAngel, &T::randomOffset>()
      .Fields<&T::TrajectoryType, &T::mVelocity, &T::MinVelocity, &T::MaxVelocity, &T::Acceleration, &T::Palstance,
              &T::APalstance, &T::LifeTime, &T::bulletRange, &T::BulletSize, &T::SizeDegradation, &T::Gy,
              &T::heightRange, &T::ParabolaRange, &T::ParabolaPointRandom, &T::heightFall, &T::fallRange,
              &T::WarningType, &T::WarningEffectType>()
      .Fields<&T::Damage, &T::DamageRate, &T::CritRate, &T::DmgName, &T::DamageTags, &T::DamageRange, &T::RepelForce,
              &T::bThrough, &T::throughCount, &T::ReflexCount, &T::EjectCount, &T::SpatterCount, &T::EjectRange,
              &T::EjectDamageDownFactor, &T::bSkillOrBuffShooter>()
      .Fields<&T::bChildShooter, &T::bHitTriggerChild, &T::bDistanceSplitChild, &T::ChildShooter,
              &T::SplitTriggerFactor, &T::childShooterFactor, &T::hitChildShooterOffse, &T::childShooterHight,
              &T::OnFireStart, &T::OnFireEnd, &T::CreatEvent>()
      .State<&T::lastBullet, &T::CurCreateID, &T::CurAttack, &T::bOtherAttack, &T::OtherAttack, &T::bTrunTargetPos,
             &T::TrundTargetPos, &T::ParabolaPosOffset>()
      .Property<&T::Target, &T::SetTarget>()
      .Property<&T::TargetPos, &T::SetTargetPos>()
      .Property<&T::GetThroughCount, &T::KeepThroughCount>("ThroughCount")
      .Property<&T::ShootEnumerator, &T::SetShootEnumerator>()
      .Property<&T::FIreCoroutine, &T::SetFIreCoroutine>()
      .Property<&T::FIreCoroutine, &T::SetFIreCoroutine>("FIreEnumerator")
      .Property<&T::VelocityCalculator, &T::SetVelocityCalculator>()
      .Property<&T::ConsecutiveDurCalculator, &T::SetConsecutiveDurCalculator>()
      .Properties<&T::Velocity, &T::ConsecutiveDur, &T::bOnlyGroundDamage, &T::currentShootElevation>()
      .Methods<&T::SetTrunTargetPos, &T::SetBulletRange, &T::AddBulletRange, &T::SetParabolaRange, &T::SetChildShooter,
               &T::CloseChildShooter>()
      .Methods<Overload<void(int, int, int, float)>(&T::SetDamage), Overload<void(int)>(&T::SetDamage),
               Overload<void(Ref<ShooterSystem>, int)>(&T::SetDamage)>();
}
