#include "data/config/base/CurveData.h"

#include "engine/base/types/Describe.h"

DESCRIBE(AniCurveData) { type.Fields<&AniCurveData::Type, &AniCurveData::animCurve>(); }

DESCRIBE(CurveData) {
  using T = CurveData;
  type.Fields<&T::MapanimCurves, &T::ItemEmitterYCurve, &T::ItemEmitterXCurve, &T::OverflowCoinGetYCurve,
              &T::OverflowCoinGetXCurve, &T::DefaultCurve>();
}
