#pragma once
#include "battle/core/HitContract.h"
#include "battle/weapons/special/DamageRecord.h"
#include "engine/base/math/Curve.h"
#include "engine/scene/Component.h"

// A ring that grows or shrinks each time it is enabled. It hits and holds a player who stands within its band.
class AnnulusAtkSystem : public engine::Component, public DamageRecord {
 public:
  DamageTagList DamageTags;
  int actorId = 0;      // the row of the monster whose attack it carries
  engine::Curve curve;  // the share of startRadius, over a life from 0 to 1
  float lifeTime = 0, startRadius = 0, width = 0;
  float delay = 0;    // seconds before it begins
  float immTime = 0;  // seconds that it holds the player

  int SourceId = 0;
  bool Enable = false;
  float timer = 0;

  void End();
  int GetSourceId() const override { return SourceId; }

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  engine::RoutineHandle start_;

  DESCRIBED(AnnulusAtkSystem)
};
