#pragma once
#include <span>

#include "battle/core/HitContract.h"
#include "battle/weapons/FireBase.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/types/BindableEvent.h"

namespace engine {
class LineRenderer;
struct Ray;
struct RaycastHit;
}  // namespace engine

class FloatCalculator;

// A beam's first frame, its life at full strength, and its fading.
DESCRIBED_ENUM(EmissionLifeSate, None, Creat, Keep, Attenuate);

// The beam. While it is on it is cast anew every frame, one pooled segment for each reflection, and hits what it
// touches once in each damage interval. Times are in seconds.
class EmissionRayCtrl : public FireBase, public IRepelForce, public IDamageAction {
 public:
  using Intervals = engine::Dictionary<engine::Ref<engine::SceneObject>, float>;

  static inline int rayhitCount = 0;

  engine::Ref<engine::LineRenderer> LineRayPrefab;  // a segment, with its EmissionRay; the beam begins with its width
  engine::Ref<engine::SceneObject> FirePrefab;      // glows at the muzzle, and where the beam ends
  engine::Ref<engine::SceneObject> HitPrefab, WarningPrefab;
  engine::Ref<engine::Transform> FirePos;  // all its children go to the pool when the beam shuts
  float MaxRayWidth = 0.1f, WidthExtendSpeed = 0.5f, FadeOutSpeed = 1;
  int Damage = 121;
  float RayCheckWidth = 0.03f;  // of a piercing beam's reflected rays
  float mDamageCD = 0.1f;
  float WarningContinueTime = 1, WarningRayWidth = 0.7f;
  float CD = 0;  // from a shut to the next start
  float angle = 0;
  int maxReflexCount = 0;
  bool canThrough = false;
  int hitCount = 3;  // its life in damage intervals; endless when negative
  DamageTagList damageTags;
  float RepelForce = 0;
  std::string DmgName;
  float WidthAddRate = 1, WidthRate = 1;
  float DamageUpSpeed = 0;  // a segment's damage grows by that much a second, up to MaxDamage
  float RayHight = 0;       // at which it hits; the fire point's unless positive
  std::vector<ObjectType> TargetDamageType{ObjectType::Player};
  std::vector<ObjectType> TargetIgnoreType;  // whatever else it meets stops it
  float DamageRate = 1;
  engine::BindableEvent<> OnFireEnd, OnFireStart;

  std::vector<engine::Ref<engine::LineRenderer>> LineList;
  engine::Ref<engine::SceneObject> HitEffect, FireInstance;
  engine::Ref<engine::LineRenderer> WarnInstance;
  FireState State = FireState::Off;
  EmissionLifeSate LifeSate = EmissionLifeSate::None;
  float RayCurrentWidth = 0, RayOriginWidth = 0, LifeTimer = 0, CDTimer = 0, DamageCDTimer = 0;
  int MaxDamage = 0;
  Intervals MapHitObjToDamageCDTimer;
  std::vector<Intervals> ListCDTimerMap;  // for each segment, the time until it hits an object again
  bool isInited = false;
  int CreateID = 0;
  ::AttackType AttackType{};
  int LineIndex = 0;  // the segment that is being drawn

  void FireBegin(int creatorID, ::AttackType attackType) override;
  void FireShut() override;
  // Shows where it would strike, for WarningContinueTime.
  void BeginWarn();

  float DamageCD();
  FloatCalculator& DamageCdCalculator();
  // Until it begins to fade.
  float LifeTime();
  float fixAngle() const { return 0; }

  void SetDamage(int damage, int damageUpSpeed, int maxDamage, float critRate) override;
  void SetDmgName(std::string name) override { DmgName = std::move(name); }
  std::optional<PropNameType> AttackProp() const override { return PropNameType::LaserGunAtt; }
  bool IsStream() const override { return true; }
  FloatCalculator* HitInterval() override { return &DamageCdCalculator(); }
  void SetFirePos(engine::Ref<engine::Transform> firePos) override { FirePos = firePos; }
  void SetTargetType(const std::vector<ObjectType>& types) override { TargetDamageType = types; }
  void AddConsecutive(int count) override;
  int GetConsecutiveCount() const override { return hitCount; }
  void AddReflexCount(int count) override { maxReflexCount = std::max(maxReflexCount + count, 0); }
  void SetThroughCount(int count) override { canThrough = count > 0; }
  int GetThroughCount() const override { return canThrough ? 1 : 0; }
  void AddRangeAngle(float du, bool /*isFixed*/) override { angle = std::clamp(angle + du, 0.f, 360.f); }
  float GetRangeAngle() const override { return angle; }
  float AddRayWidthFactor(float factor) override;
  void AddRayWidthValue(float value) override { MaxRayWidth = std::max(MaxRayWidth + value, 0.02f); }
  void ChangeWidthRate(float rate);
  float AddWidthUpSpeedFoctor(float factor);
  void AddWidthUpSpeedValue(float value);
  float GetRepelForce() const override { return RepelForce; }
  void SetRepelForce(float force) override { RepelForce = force; }
  // Scripts may call these two; they do nothing.
  void CreatKeepEleLightning() {}
  void ExtendLine() {}

 protected:
  void OnStart() override { Prepare(); }
  void OnFrame() override;
  void OnDisable() override;

 private:
  using Hits = std::vector<engine::RaycastHit>;

  void Prepare();
  void RunDownIntervals();
  void Age();
  void SetWidth(float width);
  void PlaceHitEffect();

  void Cast();
  engine::Ray FirstRay() const;
  Hits Probe(const engine::Ray& ray, float width) const;
  void CastBlocked(engine::Ray ray, engine::Vector3 start, Hits hits);
  void CastPiercing(engine::Ray ray, engine::Vector3 start, Hits hits);
  void DrawSegment(engine::Vector3 start, engine::Vector3 end);
  void FillSegment(int index);
  void ParkSegmentsFrom(int index);
  void SendHits(std::span<const engine::RaycastHit> hits, float maxDistance, engine::Vector3 direction);
  void SendHit(const engine::RaycastHit& hit, engine::Vector3 direction);

  void DrawWarning();
  void EndWarning();

  engine::Shared<FloatCalculator> damageCd_;
  engine::RoutineHandle warningEnd_;
  engine::Vector3 end_;  // of the last segment

  DESCRIBED(EmissionRayCtrl)
};
