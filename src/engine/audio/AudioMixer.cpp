#include "engine/audio/AudioMixer.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

constexpr float Silence = -80, Loudest = 20;

}  // namespace

float AudioMixerGroup::Gain() const {
  if (!(settings_.Decibels > Silence)) return 0;
  return std::pow(10.0f, std::min(settings_.Decibels, Loudest) / 20) * (parent_ ? parent_->Gain() : 1);
}

std::vector<Ref<AudioMixerGroup>> AudioMixer::FindMatchingGroups(std::string_view path) const {
  std::vector<Ref<AudioMixerGroup>> found = groups_;
  std::erase_if(found, [&](const auto& group) { return !Text::Contains(group->Path(), path); });
  return found;
}

Ref<AudioMixerGroup> AudioMixer::FindGroup(std::string_view path) const {
  const auto found = FindMatchingGroups(path);
  return found.empty() ? nullptr : found.front();
}

Ref<AudioMixerGroup> AudioMixer::GroupWith(std::string MixerGroupSettings::*key, std::string_view value) const {
  const auto found = std::ranges::find_if(groups_, [&](const auto& group) { return group->settings_.*key == value; });
  return value.empty() || found == groups_.end() ? nullptr : *found;
}

bool AudioMixer::SetFloat(std::string_view parameter, float decibels) {
  const Ref<AudioMixerGroup> group = GroupWith(&MixerGroupSettings::Parameter, parameter);
  if (!group) {
    Log::Error("The mixer \"{0}\" has no parameter \"{1}\"", Name, parameter);
  } else if (std::isnan(decibels)) {
    Log::Error("The level given for \"{0}\" is no number", parameter);
  } else {
    group->settings_.Decibels = decibels;
    return true;
  }
  return false;
}

std::optional<float> AudioMixer::GetFloat(std::string_view parameter) const {
  const Ref<AudioMixerGroup> group = GroupWith(&MixerGroupSettings::Parameter, parameter);
  return group ? std::optional(group->settings_.Decibels) : std::nullopt;
}

void AudioMixer::OnLoaded() {
  OnDestroy();
  for (const MixerGroupSettings& settings : Groups) groups_.emplace_back(new AudioMixerGroup(settings));
  for (const Ref<AudioMixerGroup>& group : groups_) {
    // A level of the path that is not listed changes nothing.
    for (std::string_view path = group->Path(); !group->parent_ && Text::Contains(path, "/");) {
      path = path.substr(0, path.rfind('/'));
      group->parent_ = GroupWith(&MixerGroupSettings::Path, path);
    }
  }
}

Ref<Object> AudioMixer::Part(std::string_view name, const TypeInfo& type) {
  return AudioMixerGroup::StaticType().Is(type) ? GroupWith(&MixerGroupSettings::Path, name) : nullptr;
}

void AudioMixer::OnDestroy() {
  for (const Ref<AudioMixerGroup>& group : std::exchange(groups_, {})) group->Retire();
}

DESCRIBE(MixerGroupSettings) {
  type.Fields<&MixerGroupSettings::Path, &MixerGroupSettings::Parameter, &MixerGroupSettings::Decibels>();
}

DESCRIBE(AudioMixerGroup) { type.Inherits<Object>().Properties<&AudioMixerGroup::Path, &AudioMixerGroup::Gain>(); }

DESCRIBE(AudioMixer) {
  using M = AudioMixer;
  type.Inherits<Asset>()
      .Fields<&M::Groups>()
      .Methods<&M::FindMatchingGroups, &M::FindGroup, &M::SetFloat, &M::GetFloat>();
}

}  // namespace engine
