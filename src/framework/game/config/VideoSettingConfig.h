#pragma once
#include <string>
#include <vector>

#include "engine/assets/Asset.h"

namespace engine {
class Sprite;
class VideoClip;
}  // namespace engine

struct VideoConfig {
  std::string name;
  engine::Ref<engine::VideoClip> clip;
  engine::Ref<engine::Sprite> cover;
  bool IsLoop = false;
  DESCRIBED(VideoConfig)
};

// The game's films by name.
class VideoSettingConfig : public engine::Asset {
 public:
  std::vector<VideoConfig> videoConfigs;

  // An empty record for an unknown name.
  VideoConfig GetConfig(const std::string& name) const;

  DESCRIBED(VideoSettingConfig)
};
