#include "framework/game/config/PlotConfig.h"

#include "engine/base/types/Describe.h"

DESCRIBE(PlotConfig) { type.Inherits<engine::Asset>(); }

DESCRIBE(DefaultPlotConfig) { type.Inherits<PlotConfig>().Fields<&DefaultPlotConfig::comic>(); }

DESCRIBE(SpinePlotConfig) {
  type.Inherits<PlotConfig>().Fields<&SpinePlotConfig::skeletonDataAsset, &SpinePlotConfig::skeletonMeterial>();
}
