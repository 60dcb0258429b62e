#include "framework/game/audio/AudioType.h"

#include "engine/base/text/Text.h"

namespace {

constexpr AudioLable Lables[] = {
    {AudioType::BGM, "BGM_", "Master/BGM"},
    {AudioType::Weapon, "WSE_", "Master/Effect/Weapon"},
    {AudioType::System, "SSE_", "Master/Effect/System(UI)"},
    {AudioType::Battle, "BSE_", "Master/Effect/Battle"},
    {AudioType::Ambience, "ABE_", "Master/Effect/Environment"},
    {AudioType::Bonus, "TSE_", "Master/Effect/Bonus"},
    {AudioType::Footstep, "STP_", "Master/Effect/Step"},
};

}  // namespace

std::span<const AudioLable> AudioLable::All() { return Lables; }

const AudioLable& AudioLable::Of(AudioType type) {
  const AudioLable* found = std::ranges::find(Lables, type, &AudioLable::type);
  return found != std::end(Lables) ? *found : throw std::out_of_range(engine::Format("{0} is no audio type", type));
}

std::optional<AudioType> AudioLable::TypeOfClip(std::string_view clipName) {
  for (const AudioLable& lable : Lables) {
    if (engine::Text::Contains(clipName, lable.clipLable)) return lable.type;
  }
  return std::nullopt;
}
