#pragma once
#include "battle/core/IFireOption.h"
#include "data/design/properties/PropNameType.h"
#include "engine/scene/Component.h"

class FloatCalculator;

DESCRIBED_ENUM(FireState, Off, On);

// A weapon system: an emitter, a beam, a flame, a blade. Weapons, trees, buffs and scripts fire and tune it without
// knowing its kind; what a kind has no use for does nothing.
class FireBase : public engine::Component, public IFireOption {
 public:
  void FireBegin(int /*creatorID*/, AttackType) override {}
  void FireShut() override {}
  virtual FireState GetFireState() const { return FireState::Off; }
  virtual std::string GetAniName() const { return "ANI_Attack_01"; }
  virtual void PlayFireEffect(engine::Ref<engine::SceneObject> /*effectIns*/) {}

  virtual void SetTarget(engine::Ref<engine::SceneObject>) {}
  virtual void SetTargetType(const std::vector<ObjectType>&) {}
  virtual void SetFirePos(engine::Ref<engine::Transform>) {}
  virtual void SetLoop(bool) {}
  virtual void SetCD(float) {}

  virtual void SetDamage(int /*damage*/, int /*damageUpSpeed*/, int /*maxDamage*/, float /*exCritRate*/) {}
  virtual float GetDamage() const { return 0; }
  // What its hits are called in the record of the damage.
  virtual void SetDmgName(std::string) {}
  // The player's property that adds to its attack.
  virtual std::optional<PropNameType> AttackProp() const { return std::nullopt; }
  // Whether it hits for as long as it is on, as a beam does. Others fire volleys.
  virtual bool IsStream() const { return false; }
  // The time between two hits of a stream, or between the shots of a volley. None when it has no such rhythm.
  virtual FloatCalculator* HitInterval() { return nullptr; }
  virtual void SetDamageCDRate(float) {}
  virtual void AddDanamgeTag(const std::string&) {}
  // Hits are reported with this type in place of FireBegin's, until it is reset.
  virtual void ChangeAttackType(AttackType) {}
  virtual void ResetAttackType() {}

  // Bullets in a shot, shots in a volley, reflections at walls, ricochets to the next enemy, targets passed through.
  virtual void AddBulletCount(int) {}
  virtual int GetBulletCount() const { return 0; }
  virtual void AddConsecutive(int) {}
  virtual int GetConsecutiveCount() const { return 0; }
  virtual void AddReflexCount(int) {}
  virtual int GetReflexCount() const { return 0; }
  virtual void AddEjectCount(int) {}
  virtual void SetThroughCount(int) {}
  virtual int GetThroughCount() const { return 0; }

  // The spread, the random deviation and the turn rate of homing, in degrees.
  virtual void AddRangeAngle(float /*du*/, bool /*isFixed*/) {}
  virtual float GetRangeAngle() const { return 0; }
  virtual void DownRandomAngleValue(float) {}
  virtual float GetRandomAngleValue() const { return 0; }
  virtual void AddPalstance(float /*du*/) {}
  virtual float GetPalstance() const { return 0; }

  // These give a modifier's id, which the matching Remove takes back.
  virtual int AddInitSpeedFactor(float) { return 0; }
  virtual void RemoveSpeedValue(int /*id*/) {}
  virtual float GetInitSpeedValue() { return 0; }
  virtual int DownConsecutiveDurFactor(float) { return 0; }
  virtual int AddConsecutiveDurValue(float) { return 0; }
  virtual void RemoveConsecutiveDur(int /*id*/) {}
  virtual float GetConsecutiveDurValue() { return 0; }

  // A change by a share gives the amount that it added; the change by a value takes that back.
  virtual float AddAcceleration(float /*percent*/) { return 0; }
  virtual void AddAccelerationValue(float) {}
  virtual float GetAccelerationValue() const { return 0; }
  virtual float AddRayWidthFactor(float) { return 0; }
  virtual void AddRayWidthValue(float) {}
  virtual float AddExplosionRangeFactor(float) { return 0; }
  virtual void AddExplosionRangeValue(float) {}
  virtual float AddBulletSizeFactor(float) { return 0; }
  virtual void AddBulletSizeValue(float) {}
  virtual void SetBulletSize(float) {}
  virtual engine::Vector3 GetBulletBaseSize() const { return {1, 1, 1}; }

 protected:
  FireBase() = default;

  DESCRIBED(FireBase)
};
