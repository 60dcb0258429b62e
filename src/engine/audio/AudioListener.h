#pragma once
#include "engine/scene/Component.h"

namespace engine {

// The ears, usually on the main camera. Without any, sounds are heard as if they had no place.
class AudioListener : public Component {
 public:
  // Of several, the one that was enabled last.
  static Ref<AudioListener> Current();

 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(AudioListener)
};

}  // namespace engine
