#pragma once
#include "engine/animation/clips/ClipState.h"

namespace engine::detail {

// The playing clips of one object: what the clip player, the animator and the skeleton player have in common.
class ClipMixer {
 public:
  // Fades the state in, from the time it has, and the others of its layer (or all others) out.
  void CrossFade(const Shared<ClipState>& state, float seconds, bool allLayers = false);
  // Leaves the others alone.
  void Blend(const Shared<ClipState>& state, float weight, float seconds);
  void Stop(ClipState& state);
  void StopAll();
  bool IsPlaying() const { return !playing_.empty(); }
  // Until the clips of a layer that are not fading out have all come to the end of their lap.
  float SecondsLeft(int layer) const;

  // Moves the clips on, poses the objects below `root`, and sends the events to `receiver`.
  void Advance(float seconds, Transform& root, Ref<SceneObject> receiver);
  // The states that reached the end of a lap in the last Advance.
  const std::vector<Shared<ClipState>>& Lapped() const { return lapped_; }
  // Only poses.
  void Sample(Transform& root);

 private:
  std::vector<Shared<ClipState>> playing_;
  std::vector<Shared<ClipState>> started_;  // since the last pose; their objects may have been exchanged
  std::vector<Shared<ClipState>> lapped_;
  Pose pose_;
};

}  // namespace engine::detail
