#pragma once
#include "engine/scene/Component.h"

// OnClick: the object's button is clicked, or its toggle turns on. Custom: only Play. Effect: its particles are
// started.
DESCRIBED_ENUM(AudioTriggerType, OnEnable, OnClick, OnDisable, Custom, Effect);

class IAudioNode {
 public:
  virtual ~IAudioNode() = default;
  virtual void Play() = 0;
  virtual void Stop() = 0;
};

// Plays a named piece or sound when something happens to its object. One that "AudioNodeConfig" does not list is
// silent.
class AudioNode : public engine::Component, public IAudioNode {
 public:
  AudioTriggerType triggerType = AudioTriggerType::OnEnable;

  // Only loops can be stopped.
  void Stop() override {}
  void OnEffectPlay() { PlayOn(AudioTriggerType::Effect); }

 protected:
  void OnWake() override;
  void OnEnable() override { PlayOn(AudioTriggerType::OnEnable); }
  void OnDisable() override { PlayOn(AudioTriggerType::OnDisable); }

 private:
  void PlayOn(AudioTriggerType trigger);
  void OnToggled(bool isOn);

  DESCRIBED(AudioNode)
};
