#include "framework/game/config/VideoSettingConfig.h"

#include "engine/base/types/Describe.h"

using namespace engine;

VideoConfig VideoSettingConfig::GetConfig(const std::string& name) const {
  const auto found = std::ranges::find(videoConfigs, name, &VideoConfig::name);
  return found == videoConfigs.end() ? VideoConfig() : *found;
}

DESCRIBE(VideoConfig) {
  type.Fields<&VideoConfig::name, &VideoConfig::clip, &VideoConfig::cover, &VideoConfig::IsLoop>();
}

DESCRIBE(VideoSettingConfig) {
  type.Inherits<Asset>().Fields<&VideoSettingConfig::videoConfigs>().Methods<&VideoSettingConfig::GetConfig>();
}
