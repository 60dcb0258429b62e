#include "battle/buffs/BuffConfig.h"

#include "engine/base/types/Describe.h"

DESCRIBE(GuideBuffConfig) { type.Fields<&GuideBuffConfig::guideBuffIds>(); }

DESCRIBE(BuffConfig) { type.Inherits<engine::Asset>().Fields<&BuffConfig::initBuffIds, &BuffConfig::guideBuffIds>(); }
