/*
 * Keeps a beam stretched between the first two children and hits player objects that lie on it.
 * Enabling only raises a flag; the next frame with two children builds the beam, and later frames
 * move its ends, cast a ray along it and count down the cooldowns. Losing a child or an end, or
 * being disabled, drops the beam and the cooldowns with it.
 */
#include "battle/actors/attacks/LinkBulletComponent.h"

#include "battle/weapons/special/BeamParts.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/LineRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/looks/ModelLooks.h"
#include "game/progress/properties/FloatCalculator.h"

using namespace engine;

float LinkBulletComponent::DamageCD() {
  if (!DamageCdCalculator) {
    DamageCdCalculator = Share(FloatCalculator(mDamageCD, Time::FixedStep, FloatCalculator::Unbounded));
  }
  return DamageCdCalculator->Value();
}

void LinkBulletComponent::Init(Ref<SceneObject> s1, Ref<SceneObject> s2) {
  // A second Init replaces the beam, so the old one and its cooldowns must go first.
  DropLink();
  linkIns = Instantiate(LinkPref);
  line = linkIns->GetComponent<LineRenderer>();
  startObj = s1;
  endObj = s2;
  line->StartWidth = line->EndWidth = Width;
  Stretch();

  EmissionRay& beam = *linkIns->GetComponent<EmissionRay>();
  beam.TargetDamageType = TargetDamageType;
  // Read once, so the first bullet must carry an IDamage by now, and later changes to its damage
  // do not reach the beam.
  beam.Damage = beam.MaxDamage = s1->GetComponent<IDamage>()->GetHitDamage();
  beam.DamgeUpSpeed = 0;
  beam.creatorID = 0;
  beam.AttackType = AttackType::NormalAttack;
}

void LinkBulletComponent::DropLink() {
  if (const Ref<SceneObject> link = std::exchange(linkIns, nullptr)) link->Destroy();
  MapHitObjToDamageCDTimer.Clear();
}

void LinkBulletComponent::OnFrame() {
  const Transform& pair = GetTransform();
  // If no beam was built yet, the flag stays up and the beam waits for its second bullet. After
  // one was built the flag is down, so a dropped beam stays away until the component is enabled
  // again.
  if (pair.ChildCount() < 2) return DropLink();
  if (std::exchange(needsLink_, false)) Init(pair.GetChild(0).Owner(), pair.GetChild(1).Owner());
  if (!linkIns || !line) return;
  if (!startObj || !endObj) return DropLink();
  Stretch();
  HitAlongLine();
  // Runs after the hits, so the frame of a hit already counts. With a cooldown of 0.1 and frames
  // of 0.04 seconds, 0.06, 0.02 and -0.02 remain, and the third frame after the hit can hurt
  // again.
  for (auto& [object, left] : MapHitObjToDamageCDTimer) {
    if (left >= 0) left -= Time::Delta();
  }
}

void LinkBulletComponent::Stretch() {
  line->SetPoint(0, startObj->GetTransform().Position());
  line->SetPoint(1, endObj->GetTransform().Position());
}

void LinkBulletComponent::HitAlongLine() {
  const Vector3 start = line->GetPoint(0), way = line->GetPoint(1) - start;
  // The length of the way is the range, so the ray ends at the second bullet.
  for (const RaycastHit& hit : Physics::RaycastAll({start, way}, way.Magnitude(), ~LayerMask::Of({"Bullets"}))) {
    if (!hit.Collider || ExtensionMethods::GetTagType(hit.Owner()) != ObjectType::Player) continue;
    const Ref<SceneObject> touched = hit.Owner();
    const Ref<IHit> victim = touched->GetComponentInParent<IHit>();
    // The cooldown belongs to the object with the collider, not to the IHit found on it or above
    // it, so two such objects below one victim count apart.
    if (!victim || MapHitObjToDamageCDTimer.ValueOr(touched) > 0) continue;
    MapHitObjToDamageCDTimer.Set(touched, DamageCD());
    GameHelper::ShowSolidColor(touched);
    victim->OnHit(linkIns, damageTags);
  }
}

DESCRIBE(LinkBulletComponent) {
  using T = LinkBulletComponent;
  type.Inherits<Component>()
      .Fields<&T::Width, &T::LinkPref, &T::damageTags, &T::mDamageCD, &T::TargetDamageType>()
      .State<&T::line, &T::startObj, &T::endObj, &T::linkIns, &T::MapHitObjToDamageCDTimer, &T::DamageCdCalculator>()
      .Properties<&T::DamageCD>()
      .Methods<&T::Init>();
}
