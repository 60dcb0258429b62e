#include "ui/framework/screen/ControlLock.h"

#include "engine/ui/controls/Selectable.h"

using namespace engine;

ControlLock::~ControlLock() {
  for (const Ref<Selectable>& control : controls_) {
    if (control) control->Unlock();
  }
}

void ControlLock::Add(const SceneObject& top) {
  for (const Ref<Selectable>& control : top.GetComponentsInChildren<Selectable>())
    controls_.emplace_back(control)->Lock();
}
