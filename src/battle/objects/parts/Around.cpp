#include "battle/objects/parts/Around.h"

#include "battle/flow/queries/ObjFilterSystem.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"

using namespace engine;

void Around::OnStart() {
  Transform& transform = GetTransform();
  if (AutoTargetObj && transform.Parent()) TargetObj = transform.Parent()->Owner();
  if (autoDetach) transform.SetParent(nullptr);
  if (TargetObj) transform.SetPosition((TargetObj->GetTransform().Forward() * radius).WithY(height));
}

void Around::OnFrame() {
  if (!isRunning || !TargetObj) return;
  angled += std::fmod(angularSpeed * Time::Delta(), 360.0f);
  if (angled > 360) angled -= 360;

  Transform& transform = GetTransform();
  const Vector3 here = transform.Position(), center = TargetObj->GetTransform().Position();
  if (alwaysFaceOutward) transform.SetForward((here - center).WithY(0).Normalized());

  const float radians = angled * DegreesToRadians;
  const Vector3 place = center + Vector3{radius * std::sin(radians), height, radius * std::cos(radians)};
  if (moveType == MoveType::DirectMove) {
    transform.SetPosition(place);
  } else if (moveType == MoveType::SeekMove) {
    Vector3 velocity = place - here;
    transform.SetPosition(SmoothDamp(here, place, velocity, inerMoveTime, Time::Delta()));
  }
}

void AroundTrace::OnStart() {
  surround = GetComponent<Around>();
  objFiltrerSystem = Scenes::Find("EventSystem")->GetComponent<ObjFilterSystem>();
  RequestTags();
  oldRadius = surround->radius;
  oldTarget = surround->TargetObj;
  CD = 0;
  SqrDistance = disctance * disctance;
}

// One that comes back from the pool does not start again.
void AroundTrace::OnEnable() { RequestTags(); }

void AroundTrace::RequestTags() {
  if (!objFiltrerSystem) return;
  for (const ObjectType kind : legalObjectTypes) requestedTags_.push_back(ToString(kind));
  std::ranges::copy(requestedTags_, std::back_inserter(objFiltrerSystem->tagRequest));
}

void AroundTrace::OnDisable() {
  const std::vector<std::string> tags = std::exchange(requestedTags_, {});
  if (objFiltrerSystem) objFiltrerSystem->RemoveTags(tags);
}

void AroundTrace::OnFrame() {
  CD += Time::Delta();
  if (CD <= moveTime || !surround) return;
  const Ref<SceneObject> prey = NearestInReach();
  if (!prey) return;
  surround->TargetObj = prey;
  surround->radius = 0.05f;
  CallLater("ResetValue", moveTime);
}

Ref<SceneObject> AroundTrace::NearestInReach() const {
  if (!objFiltrerSystem || requestedTags_.empty()) return nullptr;
  const ObjFilterSystem::Pool candidates = *objFiltrerSystem->GetAnyPool(requestedTags_);
  Ref<SceneObject> nearest;
  float least = INFINITY;
  for (const Ref<SceneObject>& candidate : candidates) {
    if (!candidate) continue;
    const float squared = (candidate->GetTransform().Position() - GetTransform().Position()).SqrMagnitude();
    if (squared > SqrDistance || squared >= least) continue;
    nearest = candidate;
    least = squared;
  }
  return nearest;
}

void AroundTrace::ResetValue() {
  surround->TargetObj = oldTarget;
  surround->radius = oldRadius;
  CD = 0;
}

DESCRIBE(Around) {
  using T = Around;
  type.Inherits<Component>()
      .Fields<&T::isRunning, &T::autoDetach, &T::alwaysFaceOutward, &T::TargetObj, &T::AutoTargetObj, &T::moveType,
              &T::angularSpeed, &T::radius, &T::height, &T::angled, &T::inerMoveTime>();
}

DESCRIBE(AroundTrace) {
  using T = AroundTrace;
  type.Inherits<Component>()
      .Fields<&T::legalObjectTypes, &T::disctance, &T::moveTime>()
      .State<&T::objFiltrerSystem, &T::surround, &T::oldRadius, &T::oldTarget, &T::SqrDistance, &T::CD>()
      .Methods<&T::ResetValue>();
}
