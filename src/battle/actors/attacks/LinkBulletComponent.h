#pragma once
#include "battle/core/HitContract.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

namespace engine {
class LineRenderer;
}

class FloatCalculator;

// On the parent of two bullets: a beam between them that hurts the player, for as long as it has both.
class LinkBulletComponent : public engine::Component {
 public:
  float Width = 0.3f;
  engine::Ref<engine::SceneObject> LinkPref;  // tagged "Emission", with a LineRenderer and an EmissionRay
  DamageTagList damageTags;
  float mDamageCD = 0.1f;
  std::vector<ObjectType> TargetDamageType{ObjectType::Player};

  engine::Ref<engine::LineRenderer> line;
  engine::Ref<engine::SceneObject> startObj, endObj, linkIns;
  engine::Dictionary<engine::Ref<engine::SceneObject>, float> MapHitObjToDamageCDTimer;
  engine::Shared<FloatCalculator> DamageCdCalculator;  // made by the first DamageCD

  // Seconds between two hits on one object.
  float DamageCD();
  // The beam has the first bullet's damage.
  void Init(engine::Ref<engine::SceneObject> s1, engine::Ref<engine::SceneObject> s2);

 protected:
  void OnEnable() override { needsLink_ = true; }
  void OnFrame() override;
  void OnDisable() override { DropLink(); }

 private:
  void DropLink();
  void Stretch();
  void HitAlongLine();

  bool needsLink_ = true;

  DESCRIBED(LinkBulletComponent)
};
