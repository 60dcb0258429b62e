#pragma once
#include "battle/core/HitContract.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class ClipPlayer;
}  // namespace engine

// A barrel, a box or a shield: it takes hits without being an actor, and breaks. One whose monster row has an attack
// warns first, and then explodes on both sides.
class DestructibleObj : public engine::Component, public IHit, public IDirectDamage {
 public:
  int monsterID = 50004;  // the row that gives HP and attack
  float MaxHp = 0;
  float delayDestroy = 0;  // seconds that it stays when broken; without any it goes at once, and never explodes
  std::vector<engine::Ref<engine::SceneObject>> onDestroyedEffect;
  float playerDemageRate = 1, enemyDemageRate = 0.1f;  // HP lost for a point of each side's damage
  bool bDestroying = false;
  float explodeDamage = 0;
  float explodeDamageRange = 1;
  float explodeWarnTime = 1;
  // Both are scaled by the range. Without the second there is no explosion.
  engine::Ref<engine::SceneObject> onDestroyedWarnEffect, onDestroyedBreakEffect;
  float onDestroyedShake = 0;
  bool isDestroy = false;  // its breaking is being shown

  float Hp() const { return hp_; }
  // At 0 or less it breaks.
  void SetHp(float hp);
  // What its DestructibleObjDestoryEvent will carry.
  std::string Id();

  void OnHit(engine::Ref<engine::SceneObject> other, const DamageTagList& damageTags) override;
  void DirectDamage(float damage, const DamageTagList& damageTags, int sourceId, AttackType attackType,
                    const std::string& dmgName) override;
  void ReplaceMat();

 protected:
  void OnWake() override;
  void OnDestroy() override;
  // It has broken, and stays for its delay.
  virtual void OnDestroyingStart() {}

 private:
  // None for what does it no harm.
  std::optional<float> LossBy(engine::SceneObject& hitter) const;
  void ShowHp();
  void Break();
  void Warn();
  void Explode();
  void Crumble();
  void Vanish();
  void ShowBroken();
  void StartBreakEffects();
  void PlayOverRange(engine::Ref<engine::SceneObject> effect) const;

  float hp_ = 0;
  std::string id_;
  engine::Ref<engine::ClipPlayer> clips_;
  engine::Ref<engine::Animator> animator_;

  DESCRIBED(DestructibleObj)
};
