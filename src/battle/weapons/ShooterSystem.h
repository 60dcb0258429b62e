#pragma once
#include "battle/core/HitContract.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/Trajectory.h"
#include "engine/base/Nullable.h"
#include "engine/base/types/BindableEvent.h"
#include "framework/game/audio/AudioNodeNames.h"

class Bullet;
class BulletHit;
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
  engine::Vector3 mTargetPos, TargetLastDelayPos;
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
  bool bOtherAttack = false;  // OtherAttack replaces what FireBegin is given
  AttackType OtherAttack = AttackType::NormalAttack;
  bool bTrunTargetPos = false;  // TrundTargetPos replaces the target's place
  engine::Vector3 TrundTargetPos;
  engine::Vector2 ParabolaPosOffset;  // of the last scattered shot, in x and z

  // While a volley or a loop runs, it only raises OnFireStart.
  void FireBegin(int creatorID, AttackType attackType) override;
  void FireShut() override;
  void PlayFireEffect(engine::Ref<engine::SceneObject> effectIns) override;
  void SetLoop(bool loop) override { bLoop = loop; }
  // These two are none while nothing runs. What a script puts there ends with FireShut too.
  engine::Optional<engine::RoutineHandle> ShootEnumerator() const;
  engine::Optional<engine::RoutineHandle> FIreCoroutine() const;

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
  // Of that emitter, and of its chain of children, each by this one's childShooterFactor less.
  void SetDamage(engine::Ref<ShooterSystem> emitter, int damage);
  float GetDamage() const override { return static_cast<float>(Damage); }
  void SetDmgName(std::string name) override { DmgName = std::move(name); }
  std::optional<PropNameType> AttackProp() const override;
  FloatCalculator* HitInterval() override { return &ConsecutiveDurCalculator(); }
  float GetRepelForce() const override { return RepelForce; }
  void SetRepelForce(float force) override { RepelForce = force; }

  void AddDanamgeTag(const std::string& tag) override;
  void ChangeAttackType(AttackType attackType) override;
  void ResetAttackType() override { bOtherAttack = false; }

  void AddBulletCount(int count) override;
  int GetBulletCount() const override { return Count; }
  void AddConsecutive(int count) override;
  int GetConsecutiveCount() const override { return ConsecutiveCount; }
  void AddReflexCount(int count) override;
  int GetReflexCount() const override { return ReflexCount; }
  void AddEjectCount(int count) override;
  void SetThroughCount(int count) override;
  int GetThroughCount() const override { return bThrough ? throughCount : 0; }
  // Unlike SetThroughCount, it leaves bThrough as it is.
  void KeepThroughCount(int count) { throughCount = bThrough ? count : 0; }

  void AddRangeAngle(float du, bool isFixed) override;
  float GetRangeAngle() const override { return AngelRange; }
  void DownRandomAngleValue(float value) override;
  float GetRandomAngleValue() const override { return randomOffset; }
  void AddPalstance(float du) override { Palstance += du; }
  float GetPalstance() const override { return Palstance; }

  int AddInitSpeedFactor(float factor) override;
  void RemoveSpeedValue(int id) override;
  float GetInitSpeedValue() override { return Velocity(); }
  int DownConsecutiveDurFactor(float factor) override;
  int AddConsecutiveDurValue(float value) override;
  void RemoveConsecutiveDur(int id) override;

  float AddAcceleration(float percent) override;
  void AddAccelerationValue(float value) override { Acceleration += value; }
  float GetAccelerationValue() const override { return Acceleration; }
  float AddExplosionRangeFactor(float factor) override;
  void AddExplosionRangeValue(float value) override;
  float AddBulletSizeFactor(float factor) override;
  void AddBulletSizeValue(float value) override;
  void SetBulletSize(float size) override { BulletSize = size; }
  engine::Vector3 GetBulletBaseSize() const override;

 protected:
  void OnStart() override;

 private:
  void SetShootEnumerator(engine::RoutineHandle emission) { emission_ = emission; }
  void SetFIreCoroutine(engine::RoutineHandle volley) { volleys_ = {volley}; }
  void SetVelocityCalculator(engine::Shared<FloatCalculator> stack) { velocity_ = std::move(stack); }
  void SetConsecutiveDurCalculator(engine::Shared<FloatCalculator> stack) { consecutiveDur_ = std::move(stack); }

  // For whom it fires, and from where.
  struct Order {
    engine::Ref<engine::Component> Host;  // this emitter, or the bullet that it fires from for one flight
    int CreatorID;
    AttackType Type;
  };

  // When it fires: ShooterSystem.cpp.
  bool IsFiring() const;
  engine::Routine Emit(Order order);
  int Rounds();
  float Period();
  void StartVolley(const Order& order);
  engine::Routine Volley(Order order);
  void EndVolley();
  engine::Routine FlashMuzzle(engine::Ref<engine::SceneObject> effect, int count, float delay);

  // One bullet: ShooterSystemLaunch.cpp.
  void Launch(const Order& order, int placeInFan);
  engine::Ref<engine::SceneObject> TakeBullet(engine::Transform& parent, engine::Vector3 aim);
  engine::Ref<Bullet> FitFlight(engine::SceneObject& object) const;
  void Load(Bullet& bullet, const Order& order, engine::Ref<engine::SceneObject> target, engine::Vector3 aim);
  void Arm(BulletHit& hit, int creatorID) const;
  void Warn(BulletHit& hit, int creatorID, engine::Vector3 aim);
  void GiveChild(Bullet& bullet, const Order& order);
  void FireChildFrom(Bullet& bullet, const Order& order);

  // Whether bChildShooter has an emitter to fire. Cuts a chain of children that leads back into itself, with an error.
  bool HasChild();

  // Where it goes: ShooterSystemAim.cpp.
  engine::Vector3 AimAt(engine::Ref<engine::SceneObject> target) const;
  engine::Vector2 Scatter(engine::Vector3 aim, float radius) const;
  void Turn(engine::Transform& bullet, engine::Vector3 aim, int placeInFan) const;
  float Spread(float angle, int placeInFan) const;
  // Both throw when the bullet never gets that far.
  float TimeToCover(float distance);
  float FlightTime(engine::Vector3 landing);
  float LaunchSpeed(float flightTime, float gravity) const;
  // Changes Gy as far as it takes to bring the apex within heightRange.
  float FitArc(float flightTime);

  engine::RoutineHandle emission_;
  std::vector<engine::RoutineHandle> volleys_;  // those of a loop may overlap; ended ones stay until the next
  engine::Shared<FloatCalculator> velocity_, consecutiveDur_;

  DESCRIBED(ShooterSystem)
};
