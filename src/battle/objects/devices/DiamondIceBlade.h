#pragma once
#include "engine/scene/Component.h"

// A ring of pooled blades that circles about a target until its script removes it.
class DiamondIceBlade : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> BladePref;
  engine::Ref<engine::SceneObject> Target;
  float RotateSpeed = 0;  // degrees a second
  int Count = 0;
  float Radius = 0;
  std::vector<engine::Ref<engine::SceneObject>> ItemList;  // the blades

  // The blades stand a whole number of degrees apart.
  void Init(engine::Ref<engine::SceneObject> bladePrefab, engine::Ref<engine::SceneObject> target, float rotateSpeed,
            int count, float radius);
  void RemoveSelf();

 protected:
  void OnFrame() override;

 private:
  void AddBlade(int degrees);
  void Follow();

  DESCRIBED(DiamondIceBlade)
};
