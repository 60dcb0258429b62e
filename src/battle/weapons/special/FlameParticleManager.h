#pragma once
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

// A fan of flames, put together from pooled units. Angles are in degrees.
class FlameParticleManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> prefab_Vfx;
  float Angle = 0, Radius = 0;
  float OriginUnitAngle = 0, OriginUnitRadius = 0;  // what a unit covers at scale 1
  engine::Ref<engine::Transform> Root_Vfx;

  std::vector<engine::Ref<engine::SceneObject>> FlameVfxList;
  std::vector<engine::Ref<engine::ParticleSystem>> ParticleSys;  // of the last unit

  void CreatRangeFire(float angle, float radius);
  void CloseRangeFire();
  engine::Ref<engine::SceneObject> CreatFireUnit(float angle, float radius, float yRotation);
  // Scripts may call it; it does nothing.
  void OnRecycleHandler() {}

 private:
  void SetLooping(engine::SceneObject& unit, bool loop);

  DESCRIBED(FlameParticleManager)
};
