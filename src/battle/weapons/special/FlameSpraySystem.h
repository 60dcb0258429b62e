#pragma once
#include "battle/core/HitContract.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/special/DynamicRangeDetector.h"
#include "engine/base/Nullable.h"
#include "framework/core/Holder.h"

class FlameParticleManager;
class FloatCalculator;
struct TriggerDetectFinshEvent;

// The flamethrower. While it fires it keeps a fan of flames and a detector before its fire point, and hits all that
// the detector reports. It is itself the damage that its targets read.
class FlameSpraySystem : public Holder<FireBase>, public IRepelForce, public IDamage, public IDamageAction {
 public:
  engine::Ref<engine::SceneObject> preafb_DynamicRangeDetector;
  engine::Ref<engine::Transform> Root_DetectPath;  // moves with the muzzle, and has no children of its own
  engine::Ref<engine::SceneObject> FirePrefab;     // the fan, with a FlameParticleManager
  engine::Ref<engine::SceneObject> ShooterPrefab;  // the muzzle's effect
  engine::Ref<engine::SceneObject> HitPrefab;
  float mDamageCD = 0.1f;  // seconds between two hits, before the modifiers
  DynamicRangeDetectorConfig CurConfig;
  engine::Ref<engine::Transform> FirePos, FireEffectPos;
  DamageTagList damageTags;
  bool IsDetect = false;
  float CD = 0;  // seconds from a shut to the next start
  int Damage = 121;
  bool bPlayerWeapon = true;  // it reaches as far as the player's attack range
  float RepelForce = 0;
  std::string DmgName;
  std::vector<ObjectType> TargetDamageType{ObjectType::Player};

  FireState State = FireState::Off;
  float CDTimer = 0, DamageCDTimer = 0;
  engine::Dictionary<int64_t, engine::Ref<FlameParticleManager>> MapFireVfx;
  engine::Dictionary<int64_t, engine::Ref<DynamicRangeDetector>> MapDetectTriggers;
  int CreatorId = 0;
  AttackType mAttackType = AttackType::NormalAttack;
  bool IsFire = false;  // the trigger is held, whether or not a flame has started
  bool isInited = false;

  void FireBegin(int creatorID, AttackType attackType) override;
  void FireShut() override;
  // A new flame in place of the present one, for a CurConfig that has changed.
  void ResetFire();
  // It no longer hears its detectors.
  void OnDestory() { held_.Release(); }

  float DamageCD();
  FloatCalculator& DamageCdCalculator();
  // Another key at each call.
  int64_t Indexer() { return indexer_++; }

  void SetDamage(int damage, int /*damageUpSpeed*/, int /*maxDamage*/, float /*critRate*/) override { Damage = damage; }
  std::optional<PropNameType> AttackProp() const override { return PropNameType::ShotGunAtt; }
  bool IsStream() const override { return true; }
  FloatCalculator* HitInterval() override { return &DamageCdCalculator(); }
  void SetFirePos(engine::Ref<engine::Transform> firePos) override { FirePos = firePos; }
  void AddDanamgeTag(const std::string& tag) override { damageTags.push_back(tag); }
  float GetRepelForce() const override { return RepelForce; }
  void SetRepelForce(float force) override { RepelForce = force; }
  int GetSourceId() const override { return CreatorId; }
  int GetHitDamage() const override { return Damage; }
  void SetHitDamage(int damage) override { Damage = damage; }
  float GetCritRate() const override { return 0; }
  std::string GetDmgName() const override { return DmgName; }
  void SetDmgName(std::string name) override { DmgName = std::move(name); }
  AttackType GetAttackType() const override { return mAttackType; }

 protected:
  void OnStart() override { Prepare(); }
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void Prepare();
  void PlayMuzzleEffect();
  void CreateFlame();
  engine::Ref<DynamicRangeDetector> CreateDetector();
  engine::Ref<FlameParticleManager> CreateFan() const;
  void ShutFlames();
  void OnDetected(const TriggerDetectFinshEvent& event);

  engine::Shared<FloatCalculator> damageCd_;
  engine::Ref<engine::SceneObject> muzzleEffect_;
  int64_t indexer_ = 0;

  DESCRIBED(FlameSpraySystem)
};
