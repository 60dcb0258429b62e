/*
 * Burns what stands in a vent or a patch of fire, with a rest after each hit. The base class keeps
 * the rest timer, and both traps send their contacts through its Burn with their own damage and
 * tags. The vent runs a routine that alternates burning and resting while tweens raise and sink
 * its flame. The patch is sized in Init and closes after its lifetime.
 */
#include "battle/objects/traps/FireTraps.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Waits.h"
#include "engine/tween/TransformTweens.h"
#include "framework/game/effects/EffectOperations.h"

using namespace engine;

namespace {

// The row that LevelDamage is asked for to get the vent's damage.
constexpr int VentRow = 50001;
constexpr float SunkenFire = -2.19f;  // its height
constexpr float FireMoveTime = 0.2f;

}  // namespace

// The rest belongs to the trap and not to the victim: after a hit on one body, nobody is burned
// until more than damageWait seconds have passed.
void BurningTrap::OnFrame() {
  if (damageable) return;
  rested_ += Time::Delta();
  damageable = rested_ > damageWait;
}

void BurningTrap::Burn(Collider& touched, float damage, const DamageTagList& tags, const std::string& name) {
  // Hurt is not even tried during the rest, and a hit that it refuses does not start a new one.
  if (!damageable || !Hurt(touched, damage, tags, 0, name)) return;
  damageable = false;
  rested_ = 0;
}

void SpineTrap::OnWake() {
  singleDamge = LevelDamage(VentRow);
  fire->SetActive(false);
  fire->GetTransform().SetLocalPosition(Vector3::Zero);
  StartRoutine(Run());
}

Routine SpineTrap::Run() {
  co_await Seconds(startDelay);
  fire->SetActive(true);
  // The first burn need not wait for damageWait.
  damageable = true;
  SetMaskMap(true);
  state = State::Triggerable;
  // A vent of another type leaves the routine here and burns on until it is closed.
  while (type == Type::Loop) {
    // The sinking is part of the burning time. With cycleDuring 1 the fire stands for 0.8 seconds
    // and sinks for 0.2, and only then does the state change. With cycleDuring 0.1 the minimum
    // keeps the wait above from going negative: it becomes 0.
    const float sinking = std::min(cycleDuring, FireMoveTime);
    co_await Seconds(cycleDuring - sinking);
    LowerFire();
    co_await Seconds(sinking);
    state = State::DeTriggerable;
    co_await Seconds(cycleWait);
    RaiseFire();
    state = State::Triggerable;
  }
}

void SpineTrap::LowerFire() {
  // A move still under way has to end first, or two tweens would set the same height.
  fireMove_.Kill();
  fire->GetTransform().SetLocalPosition(Vector3::Zero);
  // The effect stops only once the flame is down, so it is seen sinking. The lambda holds its own
  // reference to the fire.
  fireMove_ = Tweens::LocalMoveY(fire->GetTransform(), SunkenFire, FireMoveTime).OnComplete([sunken = fire] {
    ExtensionMethods::StopAllEffect(sunken);
  });
}

void SpineTrap::RaiseFire() {
  // With a short rest the sinking may not be over, and it must not go on against the rise.
  fireMove_.Kill();
  ExtensionMethods::StartAllEffect(fire);
  fire->GetTransform().SetLocalPosition({0, SunkenFire, 0});
  fireMove_ = Tweens::LocalMoveY(fire->GetTransform(), 0, FireMoveTime);
}

// A vent without a grate, or whose grate has no MeshRenderer, is left as it is.
void SpineTrap::SetMaskMap(bool on) {
  const Ref<MeshRenderer> grate = fireModle ? fireModle->GetComponent<MeshRenderer>() : nullptr;
  if (grate) grate->OwnMaterial()->SetFloat("_EnableMaskMap", on ? 1 : 0);
}

void SpineTrap::OnStay(Collider& other) {
  // Static, so the list is built once and not at each contact.
  static const DamageTagList tags{"火焰"};
  Burn(other, singleDamge, tags, RoomTrapDamage);
}

void SpineTrap::OnClose() {
  Trap::OnClose();
  // Keeps the tween from moving the flame of a closed vent.
  fireMove_.Kill();
  state = State::DeTriggerable;
  Owner().SetActive(false);
  SetMaskMap(false);
}

// Unlike the vent, the patch can burn from the moment it wakes.
void FiringTrap::OnWake() {
  damageable = true;
  state = State::Triggerable;
}

void FiringTrap::Init(float givenDamage, float, float) {
  // OnStay relies on a trigger contact, so a missing collider is added and an existing one is made
  // a trigger of the right size.
  const Ref<SphereCollider> reach = Owner().GetOrAddComponent<SphereCollider>();
  reach->SetTrigger(true);
  reach->SetRadius(damageRange);
  // Without the flag the patch keeps the damage set in its own field.
  if (isDamageFromEnemy) damage = givenDamage;
  if (firePrefab) {
    const Ref<SceneObject> fire = Instantiate(firePrefab, GetTransform());
    fire->GetTransform().SetLocalScale(Vector3::One * damageRange);
    ExtensionMethods::StartAllEffect(fire);
  }
  CloseAfter(lifeTime);
}

void FiringTrap::OnStay(Collider& other) { Burn(other, damage, damageTags, DmgName); }

void FiringTrap::OnClose() {
  Trap::OnClose();
  state = State::DeTriggerable;
  // Takes the patch out of play at once, whenever the destruction itself takes effect.
  Owner().SetActive(false);
  Owner().Destroy();
}

DESCRIBE(BurningTrap) { type.Inherits<Trap>().Fields<&BurningTrap::damageWait>().State<&BurningTrap::damageable>(); }

DESCRIBE(SpineTrap) {
  using T = SpineTrap;
  type.Inherits<BurningTrap>()
      .Fields<&T::startDelay, &T::cycleDuring, &T::cycleWait, &T::singleDamge, &T::fire, &T::fireModle, &T::tile>();
}

DESCRIBE(FiringTrap) {
  using T = FiringTrap;
  type.Inherits<BurningTrap>()
      .Fields<&T::firePrefab, &T::damage, &T::damageRange, &T::isDamageFromEnemy, &T::lifeTime>();
}
