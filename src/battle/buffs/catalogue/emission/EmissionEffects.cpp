// The beam's buffs.
#include "battle/buffs/catalogue/Catalogue.h"
#include "battle/flow/camera/Followers.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/objects/parts/Turning.h"
#include "battle/weapons/special/EmissionRayCtrl.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using namespace Catalogue;

namespace {

// Shooting on the spot counts as standing; any other state counts as having left it. StillBuff and
// LightWave both rely on this.
bool IsStanding(PlayerBehaviorState state) {
  return state == PlayerBehaviorState::Idle || state == PlayerBehaviorState::Shoot;
}

// Shared by EnergyLevelRise and EfficientConversion. It reads the settings of energyLevelRise for
// both, so a change to those factors alters both buffs.
void RaiseEnergyLevel(Holdings& held) {
  const EnergyLevelRiseConfig& level = Buff::Config().emissionBuff.energyLevelRise;
  Boosts::RayWidth(held, level.widthAddFactor);
  Boosts::DamageAtOnce(held, level.damageAddFactor);
}

}  // namespace

// Its bonus comes a while after the player has stopped, even if it has moved on. The next change after a move takes it.
class StillBuff : public ListeningBuff<PlayerChangeBehaviorEvent> {
 protected:
  // How long the wait lasts from the stop until Give is called.
  virtual float Patience() const = 0;
  virtual void Give(Holdings& held) = 0;
  // Called at the moment of stopping, before the wait begins, for what must not wait for the
  // bonus.
  virtual void OnStop() {}

 private:
  void React(const PlayerChangeBehaviorEvent& event) final {
    // The exchange stores the new state and tests the old one. From Idle to Shoot nothing happens,
    // and from Idle to a move only the flag changes, so the bonus stays. The change after that
    // finds the flag false and goes on to end the bonus.
    if (std::exchange(isStanding_, IsStanding(event.ToBehaviorState))) return;
    bonus_.End();
    if (!isStanding_) return;
    OnStop();
    // A wait that is still running is left alone, so stopping, moving and stopping again within it
    // does not start it anew. The bonus then comes at the time set by the first stop.
    if (!timer_.IsRunning()) timer_ = held_.Keep(GameHelper::Wait(Patience(), On<&StillBuff::Reward>(this)));
  }
  void Reward() {
    // The player may be gone by the time the wait is over, and Give may use it.
    if (Player()) Give(bonus_.Begin());
  }

  bool isStanding_ = false;
  RoutineHandle timer_;
};

class PenetrateRay : public Stacking<5013, &EmissionBuff::penetrateRay> {
  void OnAdd() override {
    // When the buff is reported as held already, the stacking add is skipped, so a second one does
    // not add its piercing again.
    if (!ReportIfHeld("穿透射线")) StackingBuff::OnAdd();
  }
  void Apply(Holdings& held) override { Boosts::Piercing(held, Tuning().maxThroughCount); }
  DESCRIBED(PenetrateRay)
};

class Refraction : public Stacking<5014, &EmissionBuff::refraction> {
  void Apply(Holdings& held) override { Boosts::Add(held, &FireBase::AddReflexCount, Tuning().reflexAddCount); }
  DESCRIBED(Refraction)
};

class Opticks : public Stacking<5025, &EmissionBuff::opticks> {
  // The same call as in Refraction with an amount of its own, 4 against 2 by default.
  void Apply(Holdings& held) override { Boosts::Add(held, &FireBase::AddReflexCount, Tuning().reflexAddCount); }
  DESCRIBED(Opticks)
};

class EnergyEnhancement : public Stacking<5015, &EmissionBuff::energyEnhancement> {
  void Apply(Holdings& held) override {
    Boosts::RayWidth(held, Tuning().rayWidthAddFactor);
    Boosts::Points(held, PropNameType::pDamageUp, Tuning().damageAddFactor);
  }
  DESCRIBED(EnergyEnhancement)
};

class AccurateDelivery : public Stacking<5024, &EmissionBuff::accurateDelivery> {
  void Apply(Holdings& held) override { Boosts::Points(held, PropNameType::pRepel, Tuning().repelAddFactor); }
  DESCRIBED(AccurateDelivery)
};

class PhotonShield : public Listening<EnterRoomEvent, 5020, &EmissionBuff::photonShield> {
  // Each room entered calls Protect afresh with the configured time.
  void React(const EnterRoomEvent&) override { Protect(Tuning().time); }
  DESCRIBED(PhotonShield)
};

class EnergyLevelRise : public Listed<StillBuff, 5022, &EmissionBuff::energyLevelRise> {
  float Patience() const override { return Tuning().standThreshold; }
  void Give(Holdings& held) override { RaiseEnergyLevel(held); }
  DESCRIBED(EnergyLevelRise)
};

// EnergyLevelRise in half the time, and a growing chance of crits that ends with it.
class EfficientConversion : public Listed<StillBuff, 5023, &EmissionBuff::efficientConversion> {
  // Reads the other buff's threshold, so tuning EnergyLevelRise moves this one as well: 1 there
  // gives 0.5 here.
  float Patience() const override { return EnergyLevelRise::Tuning().standThreshold * 0.5f; }
  void Give(Holdings& held) override {
    RaiseEnergyLevel(held);
    // Ties the crits to the bonus: when the bonus lets go of its holdings, the focus ends too.
    held.OnRelease([focus = focus_]() mutable { focus.End(); });
  }
  void OnStop() override {
    // A focus begun by an earlier stop keeps growing; a second one would add its crits on top.
    if (focus_.IsOn()) return;
    Holdings& held = focus_.Begin();
    // The routine is run by the same holdings that it adds to, so ending the focus covers both the
    // growth and the points gained so far.
    Run(held, Focus(&held));
  }
  void OnRemove(bool isAll) override {
    // The focus starts at the stop, before Give has tied it to a bonus. If the buff is removed in
    // between, only this call ends it.
    focus_.End();
    StandingBuff::OnRemove(isAll);
  }

  // Static, so it works from the settings and the given holdings without touching the buff itself.
  static Routine Focus(Holdings* held) {
    co_await Seconds(Tuning().exStandThreshold);
    for (float bonus = 0; bonus < Tuning().maxCritAddFactor;) {
      co_await Seconds(Tuning().unitStandTime);
      const float grown = std::min(bonus + Tuning().unitCritAddFactor, Tuning().maxCritAddFactor);
      // The exchange returns the old total, so only the step is added: going from 0.04 to 0.06
      // adds 0.02. The minimum above trims the last step to the cap. The unit must be above zero
      // for the loop to end.
      Boosts::Points(*held, PropNameType::pCritRate, grown - std::exchange(bonus, grown));
    }
  }

  Boost focus_;
  DESCRIBED(EfficientConversion)
};

// Beams that turn about the player.
class EquipmentOverload : public Listed<StillBuff, 5016, &EmissionBuff::equipmentOverload> {
  static constexpr float Height = 0.6f;

  float Patience() const override { return Tuning().standThreshold; }
  // Takes a device from the pool, places it at the player and fires its beams. The undo is
  // registered last, once the device is fully set up.
  void Give(Holdings& held) override {
    const Ref<SceneObject> device = ObjectPool::Instance().GetObj(ObjectOf(BuffShooter::RayDevice), nullptr);
    device->GetTransform().SetPosition(Player()->GetTransform().Position().WithY(Height));
    // A pooled device may carry these components from an earlier use, so they are looked for
    // before being added.
    device->GetOrAddComponent<FollowPlayer>();
    device->GetOrAddComponent<RotateBySelf>()->Init(Tuning().rotateSpeed);
    for (const Ref<EmissionRayCtrl>& beam : device->GetComponentsInChildren<EmissionRayCtrl>()) {
      // Each beam gets its damage before it begins to fire. The value is worked out once here and
      // stays the same while the device is out.
      beam->Damage = RoundHalfEven(GameHelper::GetSkillDamage(Tuning().damageFactor));
      beam->FireBegin(Player()->ID, AttackType);
    }
    Boosts::Undo(held, device, [](SceneObject& spent) {
      // The beams are shut before the device goes back, so that the pool does not receive one that
      // is still firing.
      for (const Ref<EmissionRayCtrl>& beam : spent.GetComponentsInChildren<EmissionRayCtrl>()) beam->FireShut();
      ObjectPool::Instance().RecycleObj(spent);
    });
  }
  DESCRIBED(EquipmentOverload)
};

// More damage the farther the target was when it was locked.
class LongRangeStrike : public Listening<PlayerAttackLockEvent, 5021, &EmissionBuff::longRangeStrike> {
  void React(const PlayerAttackLockEvent& lock) override {
    bonus_.End();
    // Losing the target also arrives as a lock event, with no target; the old bonus has been ended
    // above and none replaces it.
    if (!lock.AttackTarget) return;
    const float distance = Distance(Player()->GetTransform().Position(), lock.AttackTarget->GetTransform().Position());
    // Cuts off the fraction: with a threshold of 5, a distance of 5.9 gives 0 and no bonus, and a
    // nearer target gives 0 or less.
    const int beyond = Truncate(distance - Tuning().distanceThreshold);
    if (beyond < 1) return;
    Boosts::DamageAtOnce(bonus_.Begin(), std::min(Tuning().unitDamageAddFactor * beyond, Tuning().maxDamageAddFactor));
  }
  DESCRIBED(LongRangeStrike)
};

// Pulses while the player stands. Beginning or ceasing to shoot starts the wait anew.
class LightWave : public Listening<PlayerChangeBehaviorEvent, 5026, &EmissionBuff::lightWave> {
  void React(const PlayerChangeBehaviorEvent& event) override {
    // Compares the exact states, unlike StillBuff. A repeated state is ignored, while a change
    // from Idle to Shoot ends the running pulses and starts new ones.
    if (std::exchange(state_, event.ToBehaviorState) == event.ToBehaviorState) return;
    bonus_.End();
    if (IsStanding(state_)) Run(bonus_.Begin(), Pulse());
  }
  static Routine Pulse() {
    // Has no end of its own; it stops when the bonus whose holdings run it is ended. The wait
    // comes first, so a stop shorter than checkTime gives no pulse.
    for (;;) {
      co_await Seconds(Tuning().checkTime);
      if (Player()) Repel(Tuning().radius, Tuning().repelFactor);
    }
  }

  // Starts as a state that is not standing, so the first Idle or Shoot heard counts as a change.
  PlayerBehaviorState state_ = PlayerBehaviorState::Dead;
  DESCRIBED(LightWave)
};

// The bodies are empty because the numbers are described with EmissionBuff, and what these classes
// hold themselves is the passing state of a battle.
DESCRIBE(PenetrateRay) {}
DESCRIBE(Refraction) {}
DESCRIBE(Opticks) {}
DESCRIBE(EnergyEnhancement) {}
DESCRIBE(AccurateDelivery) {}
DESCRIBE(PhotonShield) {}
DESCRIBE(EnergyLevelRise) {}
DESCRIBE(EfficientConversion) {}
DESCRIBE(EquipmentOverload) {}
DESCRIBE(LongRangeStrike) {}
DESCRIBE(LightWave) {}
