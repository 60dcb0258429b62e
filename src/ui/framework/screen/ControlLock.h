#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Selectable;
}

// For as long as it lives, the controls that were active when it was given their object take no input. Their look
// stays.
class ControlLock {
 public:
  ControlLock() = default;
  ControlLock(const ControlLock&) = delete;
  ~ControlLock();

  void Add(const engine::SceneObject& top);

 private:
  std::vector<engine::Ref<engine::Selectable>> controls_;
};
