/*
 * Tracks which objects of chosen kinds are inside a trigger and announces when their number
 * crosses a threshold. Trigger events and the clean-up in the fixed step change the list, then
 * Report compares the count with the last announced state. AddDetector builds such a trigger as a
 * child of the player and calls Init last; until then the component counts nothing. A map by name
 * lets RemoveDetector find it again.
 */
#include "battle/flow/queries/DectectNearbyCollider.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/scene/Application.h"
#include "engine/scene/Layers.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

void DectectNearbyCollider::Init(const std::string& pName, const std::vector<ObjectType>& pTargetTags, int num) {
  DetectObjs.clear();
  TargetTags = pTargetTags;
  Name = pName;
  DetectNum = num;
  IsInit = true;
}

// An object is listed once, however many of its colliders enter.
void DectectNearbyCollider::DectectEvenet(Ref<SceneObject> pDetectObj, bool pIsAdd) {
  if (!pIsAdd) {
    std::erase(DetectObjs, pDetectObj);
  } else if (std::ranges::count(DetectObjs, pDetectObj) == 0) {
    DetectObjs.push_back(pDetectObj);
  }
  Report();
}

void DectectNearbyCollider::Report() {
  const bool detected = std::ssize(DetectObjs) >= DetectNum;
  // The exchange stores the new state and yields the old one, so an event goes out only on a
  // change. With DetectNum 2, going from 1 to 2 objects queues true, from 2 to 3 nothing, and from
  // 2 to 1 false.
  if (std::exchange(IsDectectedCollider, detected) != detected)
    EventManager::QueueEvent(DetectColliderChange(detected, Name));
}

bool DectectNearbyCollider::Counts(SceneObject& object) const {
  return IsInit && (TargetTags.empty() || std::ranges::count(TargetTags, ExtensionMethods::GetTagType(object)) > 0);
}

void DectectNearbyCollider::OnTriggerEnter(Collider& other) {
  if (!Counts(other.Owner())) return;
  const auto box = other.GetComponent<BoxCollider>();
  // A box whose centre is at height 0 or below is taken for part of the floor and not counted.
  // Other collider shapes are not tested for this.
  const bool isInTheFloor = box && box->Center().y <= 0;
  if (!isInTheFloor) DectectEvenet(other.Owner(), true);
}

void DectectNearbyCollider::OnTriggerExit(Collider& other) {
  // The floor test is not repeated: erasing an object that was never listed changes nothing, and
  // Report then stays silent.
  if (Counts(other.Owner())) DectectEvenet(other.Owner(), false);
}

// What is destroyed or hidden inside the trigger raises no exit.
void DectectNearbyCollider::OnFixedStep() {
  // The null test must come first, because a destroyed object can no longer be asked whether it is
  // active.
  const auto isGone = [](const Ref<SceneObject>& object) { return !object || !object->ActiveInHierarchy(); };
  if (std::erase_if(DetectObjs, isGone) > 0) Report();
}

DESCRIBE(DectectNearbyCollider) {
  using T = DectectNearbyCollider;
  type.Inherits<Component>()
      .Fields<&T::IsInit, &T::Name, &T::IsDectectedCollider, &T::DetectNum, &T::TargetTags, &T::DetectObjs>()
      .Methods<&T::Init, &T::DectectEvenet>();
}

namespace GameHelper {
namespace {

constexpr Vector3 DetectorPlace{0, 1.25f, 0};

// Detectors by name. One that was destroyed along with the player reads as null, so AddDetector
// can use its name again.
Dictionary<std::string, Ref<DectectNearbyCollider>> detectors;

}  // namespace

// The map is static and would otherwise hold its references beyond the engine's shutdown.
AT_STAGE(ForgetDetectors, Stage::EngineShutdown) { detectors.Clear(); }

void AddDetector(const std::string& detectorName, float radius, const std::vector<ObjectType>& detectTypes,
                 int detectNum) {
  const Ref<PlayerActor> player = Player();
  if (!player || detectors.ValueOr(detectorName)) return;
  const Ref<SceneObject> object = SceneObject::Create(detectorName, player->GetTransform());
  object->SetTag("_normalTrigger");
  object->SetLayer(Layers::IndexOf("PlayerCharacter"));
  object->GetTransform().SetLocalPosition(DetectorPlace);
  object->AddComponent<CapsuleCollider>([&](CapsuleCollider& trigger) {
    trigger.SetTrigger(true);
    trigger.SetRadius(radius);
  });
  const auto detector = object->AddComponent<DectectNearbyCollider>();
  detector->Init(detectorName, detectTypes, detectNum);
  detectors.Set(detectorName, detector);
}

void RemoveDetector(const std::string& detectorName) {
  // Destroys the whole object with its trigger, not just the component. The entry goes even if the
  // detector is already gone, and an unknown name does nothing.
  if (const auto detector = detectors.ValueOr(detectorName)) detector->Owner().Destroy();
  detectors.Remove(detectorName);
}

DESCRIBE_NAMESPACE(GameHelper) { type.Methods<&AddDetector, &RemoveDetector>(); }

}  // namespace GameHelper
