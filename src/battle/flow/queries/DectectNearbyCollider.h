#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/scene/Component.h"

// Counts the objects in its trigger, and queues DetectColliderChange when there begin or cease to be enough of them.
class DectectNearbyCollider : public engine::Component {
 public:
  bool IsInit = false;
  std::string Name;
  bool IsDectectedCollider = false;
  int DetectNum = 1;
  std::vector<ObjectType> TargetTags;  // without any, every kind counts
  std::vector<engine::Ref<engine::SceneObject>> DetectObjs;

  void Init(const std::string& pName, const std::vector<ObjectType>& pTargetTags, int num);
  void DectectEvenet(engine::Ref<engine::SceneObject> pDetectObj, bool pIsAdd);

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 protected:
  void OnFixedStep() override;

 private:
  void Report();
  bool Counts(engine::SceneObject& object) const;

  DESCRIBED(DectectNearbyCollider)
};

namespace GameHelper {

// Gives the player a detector, unless there is no player or one of that name already.
void AddDetector(const std::string& detectorName, float radius, const std::vector<ObjectType>& detectTypes,
                 int detectNum);
void RemoveDetector(const std::string& detectorName);

}  // namespace GameHelper
