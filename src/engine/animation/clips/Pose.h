#pragma once
#include <memory>

#include "engine/animation/clips/AnimatedProperty.h"
#include "engine/animation/clips/AnimationClip.h"
#include "engine/scene/Transform.h"

namespace engine::detail {

// Blends clips into the objects below one root. For each frame: Add the clips of the lowest layer, EndLayer, and so on
// upwards, then Apply. What the weights leave over goes to the layers below, and at last to the value that a property
// had before the clips took it.
class Pose {
  struct Channel;

 public:
  // A clip's tracks, tied to objects.
  class Binding {
   public:
    // Whether every track had found an object that is still there.
    bool IsWhole(const AnimationClip& clip) const;

   private:
    friend class Pose;
    struct Track {
      size_t Index;
      AnimatedProperty Property;
    };
    struct Group {
      std::shared_ptr<Channel> Target;
      std::vector<Track> Tracks;
    };
    std::vector<Group> groups_;
  };

  Binding Bind(const AnimationClip& clip, Transform& root);
  void Add(const AnimationClip& clip, const Binding& binding, float time, float weight);
  void EndLayer();
  void Apply();

 private:
  std::shared_ptr<Channel> ChannelOf(const Ref<Object>& holder, const AnimatedProperty& property);

  std::vector<std::shared_ptr<Channel>> channels_;
};

}  // namespace engine::detail
