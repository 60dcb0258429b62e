#include "battle/actors/gauges/SpCtrl.h"

#include "battle/flow/BattleStatAccess.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "engine/base/types/Describe.h"

using namespace engine;

FloatCalculator& SpCtrl::MaxSpCalculator() {
  if (!maxSp_) maxSp_ = Share(FloatCalculator(mMaxSp, 0, FloatCalculator::Unbounded));
  return *maxSp_;
}

FloatCalculator& SpCtrl::CurSpCalculator() {
  if (!curSp_) curSp_ = Share(FloatCalculator(0, 0, MaxSp()));
  return *curSp_;
}

void SpCtrl::AddSp(FloatType type, float sp) {
  CurSpCalculator().AddValue(type, std::trunc(sp));
  if (const Ref<PTBattleMgr> battle = BattleUtils::BattleMgr) {
    GameHelper::SetFloatFromBattleStat(battle->CurrentBattleStatus, "InsideSp", CurSp());
  }
}

DESCRIBE(SpCtrl) {
  using T = SpCtrl;
  type.Inherits<Component>()
      .Fields<&T::mMaxSp>()
      .Properties<&T::MaxSp, &T::CurSp>()
      .Property<&T::MaxSpCalculator, &T::SetMaxSpCalculator>()
      .Property<&T::CurSpCalculator, &T::SetCurSpCalculator>()
      .Methods<&T::AddSp>();
}
