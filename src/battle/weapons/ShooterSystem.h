#pragma once
#include "battle/core/HitContract.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/Trajectory.h"
#include "engine/base/Nullable.h"
#include "engine/base/types/BindableEvent.h"
#include "framework/game/audio/AudioNodeNames.h"

class FloatCalculator;

// The spread lies in yaw, in pitch, or in both.
DESCRIBED_ENUM(AngelRangeAxis, RYAxis, RXAxis, Both);
DESCRIBED_ENUM(WarningType, Off, DownPoint, ampDownPoint, Aim, Track);
DESCRIBED_ENUM(AutoTargetType, FromSetTarget, CloseetMonster, Player);

// The bullet emitter. FireBegin starts a volley of ConsecutiveCount shots, each of Count pooled bullets. Times are in
// seconds, angles in degrees.
class ShooterSystem : public FireBase, public IRepelForce {
 public:
  std::string desc;
  engine::Ref<engine::SceneObject> BulletPrefab;
  engine::Ref<engine::SceneObject> fireEffect;
  SENode fireSEEvent = SENode::空;
  bool bStayAttach = true;

  // When it fires.
  bool bAuto = false;
  float Delay = 0;
  bool bLoop = false;
  float TimeCell = 0.1f;      // the pause between the volleys of a loop
  float SystemLifeTime = -1;  // how long it loops; for good unless positive
  int ConsecutiveCount = 1;
  float mConsecutiveDur = 0.1f;
  int Count = 1;
  float EachCountDur = 0;

  // Where to.
  engine::Ref<engine::SceneObject> mTarget;
  engine::Vector3 mTargetPos;
  AutoTargetType autoTargetType = AutoTargetType::FromSetTarget;
  ::TargetAimWay TargetAimWay = ::TargetAimWay::TargetFloor;
  engine::Vector2 Direction;  // pitch and yaw
  bool bResetOrient = false;  // Direction is the world's, not the emitter's
  float AngelRange = 0;
  AngelRangeAxis RangeAxis = AngelRangeAxis::RYAxis;
  bool bFixedAngel = false;  // spread evenly, not at random
  float randomOffset = 0;

  // The flight.
  ::TrajectoryType TrajectoryType = ::TrajectoryType::Normal;
  float mVelocity = 0.1f, MinVelocity = 0, MaxVelocity = 600, Acceleration = 30;
  float Palstance = 0, APalstance = 0;  // the turn rate of homing, and its change
  float LifeTime = 3;
  float bulletRange = -1;  // -1 is without end
  float BulletSize = -1;   // the template's unless positive
  float SizeDegradation = 0;
  float Gy = 9.8f;
  engine::Vector2 heightRange{1, 2};  // of a lobbed shot's apex
  float ParabolaRange = 0, ParabolaPointRandom = 0;
  float heightFall = 10, fallRange = 1;
  ::WarningType WarningType = ::WarningType::Off;
  ::WarningEffectType WarningEffectType = ::WarningEffectType::CircleEffect;

  // The hit.
  int Damage = 5;
  float DamageRate = 1;  // of what SetDamage is given
  float CritRate = 0;
  std::string DmgName;
  DamageTagList DamageTags;
  float DamageRange = 0;  // of the explosion
  float RepelForce = 0;
  bool bThrough = false;
  int throughCount = 0, ReflexCount = 0, EjectCount = 0, SpatterCount = 0;
  float EjectRange = 3, EjectDamageDownFactor = 0.3f;
  bool bSkillOrBuffShooter = false;

  // An emitter that its bullets fire: where they hit, near their target, or else all the way.
  bool bChildShooter = false, bHitTriggerChild = false, bDistanceSplitChild = false;
  engine::Ref<engine::SceneObject> ChildShooter;
  float SplitTriggerFactor = 0.25f;
  float childShooterFactor = 0.5f;  // of the damage and the knock-back
  float hitChildShooterOffse = 0, childShooterHight = 0.7f;

  engine::BindableEvent<> OnFireStart, OnFireEnd;
  engine::BindableEvent<> CreatEvent;  // before each bullet of a random spread

  engine::Ref<engine::SceneObject> lastBullet;
  int CurCreateID = 0;  // these two are the last FireBegin's
  AttackType CurAttack{};

  // While a volley or a loop runs, it only raises OnFireStart.
  void FireBegin(int creatorID, AttackType attackType) override;
  void FireShut() override;
  void PlayFireEffect(engine::Ref<engine::SceneObject> effectIns) override;
  void SetLoop(bool loop) override { bLoop = loop; }

  engine::Ref<engine::SceneObject> Target() const;
  void SetTarget(engine::Ref<engine::SceneObject> target) override { mTarget = target; }
  // On the floor. Setting it counts only while there is no target.
  engine::Vector3 TargetPos() const;
  void SetTargetPos(engine::Vector3 position);
  // Holds until the volley ends.
  void SetTrunTargetPos(engine::Vector3 targetPos);
  // Of a lobbed shot at the target.
  float currentShootElevation();

  float Velocity();
  FloatCalculator& VelocityCalculator();
  float ConsecutiveDur();
  FloatCalculator& ConsecutiveDurCalculator();
  bool bOnlyGroundDamage() const;
  void SetBulletRange(float range) { bulletRange = range; }
  void AddBulletRange(float rangeAdd) { bulletRange += rangeAdd; }
  void SetParabolaRange(float range) { ParabolaRange = range; }
  void SetChildShooter(engine::Ref<engine::SceneObject> child, bool isHitTrigger, float damageFactor);
  void CloseChildShooter();

  void SetDamage(int damage, int damageUpSpeed, int maxDamage, float exCritRate) override;
  void SetDamage(int damage) { SetDamage(damage, 0, 0, 0); }
  float GetDamage() const override { return static_cast<float>(Damage); }
  float GetRepelForce() const override { return RepelForce; }
  void SetRepelForce(float force) override { RepelForce = force; }

 protected:
  void OnStart() override;

 private:
  engine::Shared<FloatCalculator> velocity_, consecutiveDur_;

  DESCRIBED(ShooterSystem)
};
