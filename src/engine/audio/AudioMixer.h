#pragma once
#include "engine/assets/Asset.h"

namespace engine {

struct MixerGroupSettings {
  std::string Path;       // "Master/Effect/Weapon"
  std::string Parameter;  // the name under which the mixer exposes Decibels, if it does
  float Decibels = 0;

  DESCRIBED(MixerGroupSettings)
};

// Where players send their sound. Content refers to one as "Mixer.asset#Master/BGM".
class AudioMixerGroup final : public Object {
 public:
  const std::string& Path() const { return settings_.Path; }
  // The factor of its own level and those of the groups above it.
  float Gain() const;

 private:
  friend class AudioMixer;
  explicit AudioMixerGroup(MixerGroupSettings settings) : settings_(std::move(settings)) {}

  MixerGroupSettings settings_;
  Ref<AudioMixerGroup> parent_;

  DESCRIBED(AudioMixerGroup)
};

// A tree of groups. Levels are in decibels, from -80, which is silence, to 20; beyond that they sound like the limit.
//
//   Class: AudioMixer
//   Groups: [[Master, MainVolume], [Master/BGM, BGMVolume, -6], [Master/Effect], [Master/Effect/Weapon]]
class AudioMixer : public Asset {
 public:
  std::vector<MixerGroupSettings> Groups;  // as written; OnLoaded makes the groups from them

  // Those whose path contains the text, in the order of Groups.
  std::vector<Ref<AudioMixerGroup>> FindMatchingGroups(std::string_view path) const;
  // The first of them, or none.
  Ref<AudioMixerGroup> FindGroup(std::string_view path) const;

  // False, with an error, for an unknown parameter or a level that is no number.
  bool SetFloat(std::string_view parameter, float decibels);
  // None for an unknown parameter.
  std::optional<float> GetFloat(std::string_view parameter) const;

  void OnLoaded() override;
  Ref<Object> Part(std::string_view name, const TypeInfo& type) override;

 protected:
  void OnDestroy() override;

 private:
  Ref<AudioMixerGroup> GroupWith(std::string MixerGroupSettings::*key, std::string_view value) const;

  std::vector<Ref<AudioMixerGroup>> groups_;

  DESCRIBED(AudioMixer)
};

}  // namespace engine
