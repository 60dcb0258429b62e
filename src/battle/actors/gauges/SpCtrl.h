#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"
#include "game/progress/properties/FloatCalculator.h"

// The player's store of energy for the active skill.
class SpCtrl : public engine::Component {
 public:
  float mMaxSp = 0;

  float MaxSp() { return MaxSpCalculator().Value(); }
  float CurSp() { return CurSpCalculator().Value(); }
  // Only the whole part of `sp` counts. The new amount is kept in the battle's stats.
  void AddSp(FloatType type, float sp);

  // Both are made at their first use. The store's cap is the maximum of that moment.
  FloatCalculator& MaxSpCalculator();
  FloatCalculator& CurSpCalculator();

 private:
  void SetMaxSpCalculator(engine::Shared<FloatCalculator> stack) { maxSp_ = std::move(stack); }
  void SetCurSpCalculator(engine::Shared<FloatCalculator> stack) { curSp_ = std::move(stack); }

  engine::Shared<FloatCalculator> maxSp_, curSp_;

  DESCRIBED(SpCtrl)
};
