#pragma once
#include "battle/core/HitContract.h"
#include "battle/weapons/special/DamageRecord.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

struct TriggerDetectFinshEvent;

// A bubble that drifts from wall to wall. The player's hits blow it up until it bursts among the monsters; theirs
// shrink it away. Its sizes are radii.
class BubbleBomb : public Holder<>, public DamageRecord, public IHit {
 public:
  static constexpr float MaxSpeed = 4;

  int SourceId = 0;
  DamageTagList damageTags;
  float speed = 5;
  float initSize = 0.6f, bombSize = 1, fadeSize = 0.25f;
  float selfHitSizeAdd = 0.05f, enemyHitSizeDown = 0.05f;
  engine::Ref<engine::SceneObject> bombEffect;
  engine::Ref<engine::SceneObject> sBall, mBall, lBall;  // its looks, by size
  engine::Ref<engine::SceneObject> currentBall;
  bool bBoom = false;

  void Init(float driftSpeed, float growth, float shrinkage, float firstSize, float burstSize, float leastSize,
            DamageTagList tags, ::AttackType attackType);
  void SetDamage(float damage);
  float CureentSize() const;
  // May burst or fade it. Nothing once it has burst.
  void SetCureentSize(float size);
  // Along the floor.
  engine::Vector3 Forward() const;
  void SetForward(engine::Vector3 direction);
  void Bomb();
  void Fade();

  void OnHit(engine::Ref<engine::SceneObject> other, const DamageTagList& tags) override;
  int GetSourceId() const override { return SourceId; }

 protected:
  void OnWake() override;
  void OnFixedStep() override;
  void OnFrame() override;

 private:
  void OnFlamePass(const TriggerDetectFinshEvent& event);
  void Show(engine::Ref<engine::SceneObject> ball);

  DESCRIBED(BubbleBomb)
};
