#pragma once
#include "battle/objects/DestructibleObj.h"
#include "battle/weapons/special/DamageRecord.h"

// A block that the player sets down. It hurts the monsters in its trigger, one at a time, and wears away. Each of its
// children has one child for every colour.
class ColorBlock : public DestructibleObj, public DamageRecord {
 public:
  int SourceId = 0;
  float autoHpDownFactor = 0;  // the share of MaxHp that it loses in a second
  float damageDur = 0.2f;      // seconds between two hits
  DamageTagList damageTags;
  int randomIdx = 0;  // its colour

  // The two factors are the shares of each side's damage that it takes.
  void Init(float hpDownFactor, float playerDamageFactor, float aiDamageFactor, DamageTagList tags,
            ::AttackType attackType);

  int GetSourceId() const override { return SourceId; }

  void OnTriggerStay(engine::Collider& other) override;

 protected:
  void OnStart() override;
  void OnFrame() override;
  void OnDestroyingStart() override;

 private:
  float sinceHit_ = 0;

  DESCRIBED(ColorBlock)
};
