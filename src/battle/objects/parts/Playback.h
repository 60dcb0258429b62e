#pragma once
#include "engine/scene/Component.h"

namespace engine {
class ClipPlayer;
}

// Plays a clip by real time, so also in a pause.
class IEnumeratorPlayAnimtion : public engine::Component {
 public:
  engine::Ref<engine::ClipPlayer> animation;
  bool PlayAutomatically = true;  // the default clip, whenever it is enabled

  // An empty name means the default clip.
  void PlayAnim(std::string clipName);
  void Play(std::string clipName) { PlayAnim(std::move(clipName)); }

 protected:
  void OnEnable() override;

  DESCRIBED(IEnumeratorPlayAnimtion)
};

// Silences its object's audio nodes when it is hidden.
class tempStopLoopNode : public engine::Component {
 protected:
  void OnDisable() override;

  DESCRIBED(tempStopLoopNode)
};
