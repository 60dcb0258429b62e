#pragma once
#include "engine/animation/clips/AnimationClip.h"

namespace engine {

class SceneObject;

// A flat figure and its animations. The rig is a template whose objects are the bones, with images on them for a canvas
// or sprite renderers for the world. The animations' paths begin below its root.
//
//   Class: SkeletonData
//   Rig: Plot/Pilot.prefab
//   Animations: [Plot/Wave.anim, {Name: Bow, Tracks: [{Path: Back, Property: Rotation.z, Curve: {Keys: [[1, 40]]}}]}]
class SkeletonData : public Asset {
 public:
  Ref<SceneObject> Rig;
  std::vector<Ref<AnimationClip>> Animations;

  // In the data's order.
  std::vector<std::string> AnimationNames() const;
  // None for an unknown name.
  Ref<AnimationClip> FindAnimation(std::string_view name) const;

  DESCRIBED(SkeletonData)
};

}  // namespace engine
