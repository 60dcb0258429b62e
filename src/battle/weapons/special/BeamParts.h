#pragma once
// What a beam's segments and its warning consist of.
#include "battle/core/HitContract.h"
#include "battle/weapons/special/DamageRecord.h"
#include "framework/game/effects/Product.h"

namespace engine {
class LineRenderer;
}

// The damage of one segment. It grows while the segment lasts.
class EmissionRay : public engine::Component, public DamageRecord, public IDamageAction {
 public:
  float DamgeUpSpeed = 0;
  int MaxDamage = 0;
  std::vector<ObjectType> TargetDamageType;
  int creatorID = 0;
  int ReflexIndex = 0;
  float temp = 0;  // growth that is not in Damage yet

  int GetSourceId() const override { return creatorID; }

 protected:
  void OnFixedStep() override;

  DESCRIBED(EmissionRay)
};

// One of the lines of a LineRendererController.
class LineRendererUnit : public engine::Component {
 public:
  float WidthRate = 0;

  engine::Ref<engine::LineRenderer> GetLineRenderer() const;

  DESCRIBED(LineRendererUnit)
};

// Draws one line as several of proportional widths, such as a core and its glow.
class LineRendererController : public engine::Component {
 public:
  std::vector<engine::Ref<LineRendererUnit>> Configs;

  void SetWidth(float width);
  void SetPosition(int index, engine::Vector3 position);
  void SetPosCount(int count);

 protected:
  void OnWake() override { Configs = GetComponentsInChildren<LineRendererUnit>(); }

  DESCRIBED(LineRendererController)
};

// Marks a warning ray.
class WarnRay : public Product {
  DESCRIBED(WarnRay)
};
