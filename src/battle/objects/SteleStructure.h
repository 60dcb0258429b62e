#pragma once
#include "battle/weapons/Summoned.h"
#include "battle/weapons/special/DamageRecord.h"
#include "framework/core/Holder.h"

class Actor;
class AnimCurveObject;
struct DestructibleObjDestoryEvent;

// A summon that stands in a ring about its master.
class ICircleUnit {
 public:
  virtual ~ICircleUnit() = default;

  float RotateSpeed = 360;  // of the ring, in degrees a second
  float RadiusSpeed = 0;
  virtual engine::Ref<engine::SceneObject> RotateTarget() const = 0;
  virtual void SetRotateTarget(engine::Ref<engine::SceneObject> master) = 0;

  DESCRIBED(ICircleUnit)
};

// A stele that shields its master until it is shot to pieces or triggered. Then it flips into a sword and flies off.
// It hurts on contact in either form.
class SteleStructure : public Holder<Summoned>, public ICircleUnit, public DamageRecord {
 public:
  float shootSpeed = 5;
  float atkDamageFactor = 1;
  engine::Ref<engine::SceneObject> lightShield;  // with a DestructibleObj
  engine::Ref<engine::SceneObject> lightSword;
  float flipTime = 1;                      // "出剑时间" in content
  engine::Ref<AnimCurveObject> flipCurve;  // "剑旋转曲线"
  std::vector<ObjectType> damageTypes{ObjectType::Player};
  std::vector<ObjectType> shootCollisionType{ObjectType::Player, ObjectType::Collider, ObjectType::GroundBox};

  engine::Ref<Actor> rotateTarget;
  bool isShootTriggered = false;
  bool isShootAnimation = false;  // it flips
  std::string shidId;             // its shield's Id

  using Summoned::Init;
  void Init(int masterId) override;
  // Stops the whole ring. Only the first call counts.
  void TriggerAction(engine::Callback<> onEnd) override;

  engine::Ref<engine::SceneObject> RotateTarget() const override;
  void SetRotateTarget(engine::Ref<engine::SceneObject> master) override;

  // Throws: its damage is direct, and nobody's.
  int GetSourceId() const override;

  void OnCollisionEnter(const engine::Collision& collision) override;

 protected:
  void OnFrame() override;

 private:
  bool IsFlying() const { return isShootTriggered && !isShootAnimation; }
  void StopRing();
  void Flip();
  void OnObjectBroken(const DestructibleObjDestoryEvent& event);

  DESCRIBED(SteleStructure)
};
