#pragma once
#include <vector>

#include "engine/base/Ref.h"

class AnimCurveObject;

DESCRIBED_ENUM(AniCurveType, Cv_CompressreBound, Cv_CrispPop, Cv_CutAndWaitAndCut, Cv_DiabloLootDrop, Cv_FlashChange,
               Cv_Magnetic, Cv_Roll, Cv_SoftPop, Cv_TagShow, Cv_PopTextFade, Cv_PopTextMove, Cv_PopTextScale);

struct AniCurveData {
  AniCurveType Type{};
  engine::Ref<AnimCurveObject> animCurve;

  DESCRIBED(AniCurveData)
};

// The curves that many movements share.
struct CurveData {
  std::vector<AniCurveData> MapanimCurves;
  engine::Ref<AnimCurveObject> ItemEmitterYCurve, ItemEmitterXCurve;          // the flight of a drop
  engine::Ref<AnimCurveObject> OverflowCoinGetYCurve, OverflowCoinGetXCurve;  // the idle reward's trail of coins
  engine::Ref<AnimCurveObject> DefaultCurve;                                  // of weighted movement

  DESCRIBED(CurveData)
};
