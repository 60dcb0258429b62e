#pragma once
#include "battle/core/BattleEnums.h"
#include "battle/weapons/Trajectory.h"
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

class FireBase;
class FloatCalculator;

// A weapon's tuning, set in its template.
class WeaponProperty {
 public:
  bool bDef = false, bReload = false;
  float atkDurSecond = 0;
  float fireInterval = 0.3f;  // seconds between an emitter's volleys, before the modifiers
  float palstance = 360;      // degrees a second that the mecha turns to aim
  float repelForce = 1;

  float defAttackSpeed = 1;  // attacks a second before the modifiers
  // What the player's attack is turned into one bullet's damage with.
  float singleBulletDamageRate = 0, WeaponAtk = 0, Coefficient = 0;

  float FireInterval();
  FloatCalculator& fireIntervalCalculator();
  float attackRange() const { return attackRange_; }
  // Queues PlayerAttackRangeChangeEvent.
  void SetAttackRange(float range);
  FloatCalculator& attackRangeCalculator();

 private:
  float attackRange_ = 8;
  engine::Shared<FloatCalculator> fireIntervalStack_, attackRangeStack_;

  DESCRIBED(WeaponProperty)
};

// A weapon of the mecha. Its Shooter, an emitter, a beam or a flamethrower, does the firing.
class Weapon : public engine::Component {
 public:
  // The modifiers of one AddAtkSpeed.
  struct AtkSpeedIds {
    int id1 = 0, id2 = 0;

    DESCRIBED(AtkSpeedIds)
  };

  static inline const std::string s_AtkSpeed = "AtkSpeed";  // the variable of the player's tree

  int ID = 0;  // its row of the weapon table
  WeaponProperty Property;
  engine::Ref<FireBase> Shooter;
  engine::Ref<engine::Transform> FireEffectPoint;  // the muzzle
  engine::Ref<engine::SceneObject> FireEffectPrefab, FireEffectNoLightPrefab;
  float FireDelay = 0;
  engine::Vector3 ShowPivotOffset, ShowPositionOffset;
  std::vector<engine::Ref<engine::SceneObject>> SkillShooters;
  std::vector<std::string> ResourcePacks;  // the packs that a battle pre-caches for it

  engine::Ref<engine::SceneObject> FireEffectIns, FireEffectNoLightIns;
  engine::Ref<engine::Renderer> Renderer;

  // Once, after the mecha was built.
  void Init();
  void SetFirePos();
  void SetFireName(const std::string& name);
  void SetSingelBulletDamageRate();
  void SetCoefficient();
  void SetAtkSpeed();
  void SetRepelForce(float rf);

  void FireBegin(bool bLight, AttackType attackType);
  void FireShut();
  void PlayFireEffect(bool bLight);
  void PlayAudioSE();
  void StopAudioSE();
  std::string GetFireAnimationName() const;

  // Attacks a second, and nothing else; the menus ask this.
  float AttackRate();
  // The same, and the player's tree is told.
  float AtkSpeed();
  float animationAtkSpeed();
  // 0.2 is a fifth faster.
  AtkSpeedIds AddAtkSpeed(float factor);
  void RemoveAtkSpeed(AtkSpeedIds ids);
  ShooterProp GetShooterProp();

  float GetSingelBulletDamageRate() const { return Property.singleBulletDamageRate; }
  float GetWeaponAtk() const { return Property.WeaponAtk; }
  float GetWeaponCoefficient() const { return Property.Coefficient; }

 protected:
  void OnWake() override;

 private:
  engine::Ref<engine::SceneObject> MakeMuzzleEffect(engine::Ref<engine::SceneObject> prefab) const;

  DESCRIBED(Weapon)
};
