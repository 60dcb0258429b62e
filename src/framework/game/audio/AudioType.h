#pragma once
#include <optional>
#include <span>
#include <string_view>

#include "engine/base/types/Described.h"

DESCRIBED_ENUM(AudioType, System, Bonus, Battle, Weapon, BGM, Ambience, Footstep);

struct AudioLable {
  AudioType type;
  std::string_view clipLable;  // what the names of its clips contain
  std::string_view mixerPath;

  static std::span<const AudioLable> All();
  // Throws for a number that is no type.
  static const AudioLable& Of(AudioType type);
  // The type of the first label that the name contains.
  static std::optional<AudioType> TypeOfClip(std::string_view clipName);
};
