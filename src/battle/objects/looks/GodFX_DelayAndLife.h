#pragma once
#include "engine/scene/Component.h"

// Shows its object after a delay and hides it after its life, both in seconds from Play. Enabling the object plays it.
class GodFX_DelayAndLife : public engine::Component {
 public:
  // It waits to show the object, or is showing it at this moment.
  DESCRIBED_ENUM(RunState, None, RunDelay, RunComplete);

  float life = 0;  // without any it stays
  float StartDelay = 0;
  float StartDelayRandom = 0;  // the longest delay, when it is drawn at random
  bool random = false;
  RunState runState = RunState::None;

  void Play();
  // Forgets the pending steps.
  void Reset();
  bool isPlaying() const { return runState != RunState::None; }
  void Show();
  void Hide() { Owner().SetActive(false); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(GodFX_DelayAndLife)
};
