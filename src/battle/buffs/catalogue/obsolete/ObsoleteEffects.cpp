// An older generation of buffs. No offer holds them; the developers' panel still gives them.
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/buffs/catalogue/Catalogue.h"
#include "battle/objects/parts/PowerAttackSystem.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"

using namespace engine;
using namespace Catalogue;

// Designed, and never given an effect.
class UnbuiltBuff : public Buff {
  // Throws instead of doing nothing, so that giving one of the buffs built on this class fails at
  // once with its ID in the message.
  void OnAdd() override { throw std::logic_error(Format("the buff {0} is not implemented", ID)); }
};

// A state that lasts until a while after the last thing that set it off, also when the buff is removed meanwhile.
template <class Event>
class RenewedBuff : public StandingBuff {
 public:
  // Adding the buff only starts the listening. The state itself begins with the first event that
  // Hear passes on to Renew.
  void OnAdd() override { held_.Listen(On<&RenewedBuff::Hear>(this)); }

 protected:
  // Decides whether an event counts, and calls Renew if it does.
  virtual void Hear(const Event& event) = 0;
  virtual void Give(Holdings& held) = 0;

  // Give runs only when the state is off, so repeated events lengthen it without stacking its
  // boosts. With 3 seconds, events at 0 and at 2 give one boost that ends at 5.
  void Renew(float seconds) {
    if (!Player()) return Log::Warning("The buff {0} was set off without a player", ID);
    if (!state_.IsOn()) Give(state_.Begin());
    state_.EndOnlyAfter(seconds);
  }

 private:
  // Kept apart from held_, which is why removing the buff does not cut a running state short.
  Boost state_;
};

class Dioptric : public Standing<1, &ObsoleteBuff::dioptric> {
  void OnAdd() override { Boosts::Add(held_, &FireBase::AddReflexCount, Tuning().reflexAddCount); }
  DESCRIBED(Dioptric)
};

class Dynamin : public Standing<2, &ObsoleteBuff::dynamin> {
  void OnAdd() override { Boosts::MoveSpeed(held_, Tuning().speedAddFactor); }
  // Adds a log line to the usual removal; the call to the base must stay.
  void OnRemove(bool isAll) override {
    Log::Info("移除动力蛋白");
    StandingBuff::OnRemove(isAll);
  }
  DESCRIBED(Dynamin)
};

class FormalJustice : public Standing<3, &ObsoleteBuff::formalJustice> {
  void OnAdd() override {
    for (const Ref<Weapon>& weapon : Boosts::Weapons()) {
      // Starts from the base size, not the present one, so adding the buff again does not enlarge
      // the bullets further.
      weapon->Shooter->SetBulletSize(weapon->Shooter->GetBulletBaseSize().x * (1 + Tuning().bulletSizeAddFactor));
      Boosts::Undo(held_, weapon->Shooter, [](FireBase& shooter) { shooter.SetBulletSize(-1); });
    }
    Boosts::Attack(held_, Tuning().attackAddFactor);
  }
  DESCRIBED(FormalJustice)
};

// Heals once and leaves nothing standing: the gain is cut to whole HP, so a maximum of 101 gives
// 40, and then the buff removes itself by its ID.
class Fix : public Instant<4, &ObsoleteBuff::fix> {
  void OnAdd() override {
    Player()->SetHP(Player()->HP() + Truncate(Player()->MaxHp() * Tuning().hpAddFactor));
    BuffSystem::Instance().RemoveBuff(ID);
  }
  DESCRIBED(Fix)
};

// Against the name of its setting, it raises AtkRate.
class Consecutive : public Standing<5, &ObsoleteBuff::consecutive> {
  void OnAdd() override {
    Boosts::Attack(held_, -Tuning().damageRemoveFactor);
    // The gain is fixed here and captured by the undo, so the same whole number is taken back even
    // if AtkRate has changed since. Below an AtkRate of 4 it is 0.
    const int gain = Truncate(Player()->BattleProperty.AtkRate * Tuning().atkRateRemoveFactor);
    Player()->BattleProperty.AtkRate += gain;
    Boosts::Undo(held_, Player(), [gain](PlayerActor& player) { player.BattleProperty.AtkRate -= gain; });
    Boosts::Add(held_, &FireBase::AddConsecutive, Tuning().consecutiveAddCount);
  }
  DESCRIBED(Consecutive)
};

// Trades damage points for a wider fan with more bullets; both sides hang on held_ and go
// together.
class Mitosis : public Standing<6, &ObsoleteBuff::mitosis> {
  void OnAdd() override {
    Boosts::Points(held_, PropNameType::pDamageUp, -Tuning().weaponDamageDown);
    Boosts::Fan(held_, Tuning().addBulletCount, Tuning().addScatteringAngle);
  }
  DESCRIBED(Mitosis)
};

class GammaRay : public Standing<8, &ObsoleteBuff::gammaRay> {
  void OnAdd() override { Boosts::Piercing(held_, Tuning().maxThroughCount); }
  DESCRIBED(GammaRay)
};

class TrackingBuff : public Standing<9, &ObsoleteBuff::tracking> {
  void OnAdd() override { Boosts::Add(held_, &FireBase::AddPalstance, Tuning().addAngelSpeed); }
  DESCRIBED(TrackingBuff)
};

class BulletSpeed : public Standing<NoId, &ObsoleteBuff::bulletSpeed> {
  void OnAdd() override {
    Boosts::ShotSpeed(held_, Tuning().initSpeedAddFactor);
    Boosts::ShotAcceleration(held_, Tuning().accelerationAddFactor);
  }
  DESCRIBED(BulletSpeed)
};

class Violence : public Standing<11, &ObsoleteBuff::violence> {
  void OnAdd() override { Boosts::Attack(held_, Tuning().attackAddFactor); }
  DESCRIBED(Violence)
};

// Against its name, it lengthens the pause between two shots. A second one takes the place of the first.
class FastQuick : public Standing<12, &ObsoleteBuff::fastQuick> {
  void OnAdd() override {
    // Drops the modifiers of an earlier add. Without this a second add would lay its factor on top
    // of the first.
    held_.Release();
    for (const Ref<Weapon>& weapon : Boosts::Weapons()) {
      Boosts::Modifier(held_, weapon, weapon->Property.fireIntervalCalculator(), FloatType::factor,
                       Tuning().shootDurRemoveFactor);
    }
  }
  DESCRIBED(FastQuick)
};

// The HP that it gave stay.
class Robust : public Standing<13, &ObsoleteBuff::robust> {
  void OnAdd() override {
    // Taken from the maximum before it is raised. With 60 of 100 HP the gain is 35, the maximum
    // becomes 135 and the HP 81.
    const float gain = Tuning().maxHpAddFactor * Player()->MaxHp();
    Player()->SetMaxHp(Player()->MaxHp() + gain);
    // Comes after the maximum has been raised: at full health the new HP would lie above the old
    // maximum.
    Player()->SetHP(Player()->HP() * (1 + Tuning().maxHpAddFactor));
    Boosts::Undo(held_, Player(), [gain](PlayerActor& player) { player.SetMaxHp(player.MaxHp() - gain); });
  }
  DESCRIBED(Robust)
};

class Knockback : public Standing<14, &ObsoleteBuff::knockback> {
  void OnAdd() override { Boosts::Property(held_, PropNameType::Repel, Tuning().addKnockbackDistance); }
  DESCRIBED(Knockback)
};

// WoundBuff supplies the missing amount and the holdings; this class only turns the amount into
// attack.
class StressResponse : public Listed<WoundBuff, 15, &ObsoleteBuff::stressResponse> {
  void Give(Holdings& held, float missing) override {
    Boosts::Attack(held, missing * Tuning().minHpAddWeaponDamageFactor);
  }
  DESCRIBED(StressResponse)
};

class SympatheticExcitement : public Listed<WoundBuff, 16, &ObsoleteBuff::sympatheticExcitement> {
  void Give(Holdings& held, float missing) override {
    Boosts::Points(held, PropNameType::pMissRate, missing * Tuning().minHpAddMissFactor);
  }
  DESCRIBED(SympatheticExcitement)
};

// A hit heals, once in a while.
class Reuptake : public Listening<BulletHitEnemyEvent, 17, &ObsoleteBuff::reuptake> {
  void OnAdd() override {
    ListeningBuff::OnAdd();
    // The bonus serves purely as a pause between heals. Ending it here lets the first hit after an
    // add heal at once.
    bonus_.End();
  }
  void React(const BulletHitEnemyEvent&) override {
    // A hit during the pause is dropped and does not lengthen it, so steady fire heals about every
    // limitTime seconds.
    if (bonus_.IsOn()) return;
    Heal(Tuning().hitEnemyAddHpFactor);
    bonus_.Begin();
    bonus_.EndOnlyAfter(Tuning().limitTime);
  }
  DESCRIBED(Reuptake)
};

class Automation : public Instant<10001, &ObsoleteBuff::automation> {
  void OnAdd() override {}
  DESCRIBED(Automation)
};

// Makes Dioptric likelier in offers.
class Geometry : public Standing<10002, &ObsoleteBuff::geometry> {
  // The ID under which Dioptric is listed above; the two must stay the same.
  static constexpr int Favoured = 1;

  void OnAdd() override {
    // Worked out once and captured for the release, so exactly this amount is taken off again,
    // whatever else has changed the weight meanwhile.
    const int gain =
        Truncate(PlayerInsideGrowCtrl::Instance().GetBuffWeight(Favoured) * Tuning().dioptricWeightAddFactor);
    AddWeight(gain);
    held_.OnRelease([gain] {
      // The release may come after the controller is gone, so its existence is checked before
      // AddWeight asks for the instance.
      if (PlayerInsideGrowCtrl::Existing()) AddWeight(-gain);
    });
  }
  static void AddWeight(int weight) {
    PlayerInsideGrowCtrl& growth = PlayerInsideGrowCtrl::Instance();
    growth.SetBuffWeight(Favoured, growth.GetBuffWeight(Favoured) + weight);
  }
  DESCRIBED(Geometry)
};

class CalcinosisCutis : public Standing<10003, &ObsoleteBuff::calcinosisCutis> {
  void OnAdd() override { Boosts::Points(held_, PropNameType::pDamageDown, Tuning().damageDownFactor); }
  DESCRIBED(CalcinosisCutis)
};

class GlassCannon : public Instant<10004, &ObsoleteBuff::glassCannon> {
  void OnAdd() override {}
  DESCRIBED(GlassCannon)
};

class Defragmentation : public Listed<UnbuiltBuff, 10005, &ObsoleteBuff::defragmentation> {
  DESCRIBED(Defragmentation)
};

class Overflow : public Listed<UnbuiltBuff, 10006, &ObsoleteBuff::overflow> {
  DESCRIBED(Overflow)
};

class WallBreaker : public Listed<UnbuiltBuff, 10007, &ObsoleteBuff::wallBreaker> {
  DESCRIBED(WallBreaker)
};

// A dash charges the next firing with large, piercing, close shots.
class FlashCharge : public Dashing<20001, &ObsoleteBuff::flashCharge> {
  // The base listens for dashes; the two handlers added here notice when the charge is used up.
  void OnAdd() override {
    DashBuff::OnAdd();
    held_.Listen(On<&FlashCharge::OnFireBegin>(this));
    held_.Listen(On<&FlashCharge::OnFireShut>(this));
  }
  void OnDashStart() override {
    // A dash during a charge neither strengthens nor prolongs it.
    if (charge_.IsOn()) return;
    Holdings& held = charge_.Begin();
    for (const Ref<Weapon>& weapon : Boosts::Weapons()) Charge(held, *weapon->Shooter);
    charge_.EndOnlyAfter(Tuning().time);
  }
  void OnFireBegin(const FireBeginEvent&) { hasFired_ |= charge_.IsOn(); }
  void OnFireShut(const FireShutEvent&) {
    // Only a firing that began during the charge uses it up. If the player dashes while already
    // firing, letting go leaves the charge for the next firing.
    if (charge_.IsOn() && std::exchange(hasFired_, false)) charge_.End();
  }

  // Changes one gun and registers how to change it back. Piercing and fan are undone by their
  // differences, so changes made by others in between survive, while the bullet size returns to
  // the base size.
  static void Charge(Holdings& held, FireBase& gun) {
    const int piercing = Tuning().throughAddCount;
    // Read before the fan is narrowed. The undo later compares it with the angle actually reached,
    // so it gives back just what was taken: from 40 to 20 it restores 20.
    const float fan = gun.GetRangeAngle();
    gun.SetBulletSize(gun.GetBulletBaseSize().x * (1 + Tuning().bulletSizeAddFactor));
    gun.SetThroughCount(gun.GetThroughCount() + piercing);
    gun.AddRangeAngle(-fan * Tuning().angleRangeDownFactor, true);
    Boosts::Undo(held, Ref<FireBase>(gun), [piercing, narrowed = fan - gun.GetRangeAngle()](FireBase& charged) {
      charged.SetBulletSize(charged.GetBulletBaseSize().x);
      charged.SetThroughCount(charged.GetThroughCount() - piercing);
      charged.AddRangeAngle(narrowed, true);
    });
  }

  Boost charge_;
  bool hasFired_ = false;  // a charge that runs out leaves it set
  DESCRIBED(FlashCharge)
};

class EmergencyAvoidance
    : public Listed<RenewedBuff<PlayerChangeBehaviorEvent>, 20002, &ObsoleteBuff::emergencyAvoidance> {
  void Hear(const PlayerChangeBehaviorEvent& event) override {
    // Only a roll sets it off. Other changes are ignored and do not end a running state.
    if (event.ToBehaviorState == PlayerBehaviorState::Roll) Renew(Tuning().time);
  }
  void Give(Holdings& held) override {
    Boosts::MoveSpeed(held, Tuning().moveSpeedAddFactor);
    Boosts::Points(held, PropNameType::pMissRate, Tuning().missAddFactor);
    if (Tuning().effect) Boosts::Show(held, Tuning().effect);
  }
  DESCRIBED(EmergencyAvoidance)
};

// A full power ring adds missiles to the next shot.
class Retrieval : public Listening<PlayerPowerFilledEvent, 30001, &ObsoleteBuff::retrieval> {
  void React(const PlayerPowerFilledEvent&) override {
    // Clears an earlier arming first, so filling the ring twice before a shot leaves one listener
    // and not two.
    armed_.Release();
    armed_.Listen(On<&Retrieval::OnBehaviorChange>(this));
  }
  void OnBehaviorChange(const PlayerChangeBehaviorEvent& event) {
    if (!Player()) return;
    // Every change of behaviour is passed on while armed, not just the shot. Shoot is passed on as
    // well before the listener is released, so one filling serves one shot.
    Player()->powerAttackSystem->PowerAttack(PowerAttackType::DaoDan, event.ToBehaviorState);
    if (event.ToBehaviorState == PlayerBehaviorState::Shoot) armed_.Release();
  }
  void OnRemove(bool isAll) override {
    // The arming lives outside held_, so it has to be released here; otherwise the handler could
    // outlast the buff's removal.
    armed_.Release();
    StandingBuff::OnRemove(isAll);
  }

  Holdings armed_;
  DESCRIBED(Retrieval)
};

// Filling the ring again while the fan is wide restarts the time and adds no further bullets.
class SaturationShot : public Listed<RenewedBuff<PlayerPowerFilledEvent>, 30002, &ObsoleteBuff::saturationShot> {
  void Hear(const PlayerPowerFilledEvent&) override { Renew(Tuning().time); }
  void Give(Holdings& held) override { Boosts::Fan(held, Tuning().bulletAddCount, Tuning().angleRangeAddCount); }
  DESCRIBED(SaturationShot)
};

class TargetedAttack : public Listed<RenewedBuff<PlayerPowerFilledEvent>, NoId, &ObsoleteBuff::targetedAttack> {
  void Hear(const PlayerPowerFilledEvent&) override { Renew(Tuning().time); }
  // Speed, acceleration and turning go into the same holdings and therefore end together.
  void Give(Holdings& held) override {
    Boosts::ShotAcceleration(held, Tuning().bulletAccelerationAddFactor);
    Boosts::ShotSpeed(held, Tuning().bulletSpeedAddFactor);
    Boosts::Add(held, &FireBase::AddPalstance, Tuning().bulletPalstanceAddCount);
  }
  DESCRIBED(TargetedAttack)
};

// The bodies are empty because the numbers are described with ObsoleteBuff, and these classes list
// no fields of their own.
DESCRIBE(Dioptric) {}
DESCRIBE(Dynamin) {}
DESCRIBE(FormalJustice) {}
DESCRIBE(Fix) {}
DESCRIBE(Consecutive) {}
DESCRIBE(Mitosis) {}
DESCRIBE(GammaRay) {}
DESCRIBE(TrackingBuff) {}
DESCRIBE(BulletSpeed) {}
DESCRIBE(Violence) {}
DESCRIBE(FastQuick) {}
DESCRIBE(Robust) {}
DESCRIBE(Knockback) {}
DESCRIBE(StressResponse) {}
DESCRIBE(SympatheticExcitement) {}
DESCRIBE(Reuptake) {}
DESCRIBE(Automation) {}
DESCRIBE(Geometry) {}
DESCRIBE(CalcinosisCutis) {}
DESCRIBE(GlassCannon) {}
DESCRIBE(Defragmentation) {}
DESCRIBE(Overflow) {}
DESCRIBE(WallBreaker) {}
DESCRIBE(FlashCharge) {}
DESCRIBE(EmergencyAvoidance) {}
DESCRIBE(Retrieval) {}
DESCRIBE(SaturationShot) {}
DESCRIBE(TargetedAttack) {}
