#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Toggle;
}

// The switch of one post effect in the GM panel.
struct QualityPPSetting {
  std::string Name;  // the effect's, and the row's label
  engine::Ref<engine::SceneObject> ToggleObj;
  engine::Ref<engine::Toggle> Toggle_IsOn;

  // The template holds a toggle, and has a child "Label".
  void Creat(engine::Ref<engine::SceneObject> pPrefab, engine::Ref<engine::SceneObject> pRoot);
  void Destory() const;
};
