#pragma once
#include <map>

#include "engine/animation/Animated.h"
#include "engine/animation/clips/ClipMixer.h"
#include "engine/animation/skeleton/SkeletonData.h"

namespace engine {

class Material;

// Shows a skeleton's rig below its object, and plays its animations on numbered tracks; a higher track covers the lower
// ones. Disabling it only holds them. On a canvas, a rig of images makes it a widget like any other.
class SkeletonPlayer : public Animated {
 public:
  // These three are read when the figure is built: by its first frame or its first animation, and again after SetData.
  std::string StartingAnimation;  // on track 0
  bool StartingLoop = false;
  Ref<engine::Material> Material;  // for all its pictures, in place of their own

  float Fade = 0;  // seconds from one animation of a track to the next
  // With the track and the animation's name: at its end, also when its time was set there, and after each loop.
  Signal<int, const std::string&> Completed;

  Ref<SkeletonData> Data() const { return data_; }
  void SetData(Ref<SkeletonData> data);

  // From its start; without a loop it holds its last frame. None, with an error, for an unknown name.
  Shared<ClipState> SetAnimation(int track, std::string_view name, bool loop);
  // None for an empty track.
  Shared<ClipState> GetCurrent(int track);
  void ClearTrack(int track);

 protected:
  void Advance(float seconds) override;

 private:
  void Build();

  Ref<SkeletonData> data_;
  Ref<SceneObject> figure_;  // stored, so that a copy of the player knows the figure that was copied with it
  bool built_ = false;
  std::map<int, Shared<ClipState>> tracks_;
  detail::ClipMixer mixer_;

  DESCRIBED(SkeletonPlayer)
};

}  // namespace engine
