#pragma once
#include "engine/render/rig/VirtualCamera.h"
#include "framework/core/Holder.h"

struct DamageEvent;
struct UpdateCameraShakeEvent;

// Shakes the virtual camera at hits, deaths and CameraShakeEvent, as hard as the player's setting allows.
class CameraShake : public Holder<engine::CameraExtension> {
 public:
  bool bActive = false;
  float shakeValue = 0;   // what has piled up, in 0..1
  float shakeDegree = 0;  // that to the power of `stability`
  float SVUnderSpeed = 0.16f;
  float maxOffset = 3;
  float maxAngle = 1;
  float stability = 2;
  // The coefficients count for a share of the maximum HP, the values once.
  float playerTakesDamageCoefficient = 2, playerTakesDamageValue = 0.2f;
  float enemyTakesDamageCoefficient = 0.2f, enemyDeadValue = 0.2f;
  float timer = 0;  // seconds into the noise

  // It divides the decay, and so is always positive.
  float shakeDegreeFromPlayerSetting() const { return playerSetting_; }
  void SetShakeDegreeFromPlayerSetting(float setting);
  // Takes the stored setting, or stores its own.
  void InitOffset();
  void SetShakeOffset(const UpdateCameraShakeEvent& event);

  void SVAdd(float amount);
  // One step of the decay. Each of the camera's stages takes one.
  void UpdateData();
  float ValueToDegree(float value) const;
  engine::Vector3 GetOffset() const;
  engine::Quaternion GetAngle() const;
  // In -1..1.
  float GetPerlinRandom() const;

  void AfterStage(engine::CameraStage stage, engine::CameraState& state) override;

 protected:
  void OnStart() override;

 private:
  static constexpr float LeastSetting = 0.01f;

  void OnDamage(const DamageEvent& event);

  float playerSetting_ = LeastSetting;

  DESCRIBED(CameraShake)
};
