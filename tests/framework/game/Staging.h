#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Instantiate.h"
#include "support/EngineTest.h"

// A template from the text of a ".prefab" file.
inline engine::Ref<engine::SceneObject> TemplateFrom(const std::string& text) {
  static int count = 0;
  const std::string address = engine::Format("Staged{0}.prefab", ++count);
  Sandbox::AddContent({{address, text}});
  return engine::Assets::Load<engine::SceneObject>(address);
}

// A copy of it in the scene.
inline engine::Ref<engine::SceneObject> Staged(const std::string& text) { return Instantiate(TemplateFrom(text)); }

inline engine::SceneObject& ChildOf(engine::Ref<engine::SceneObject> object, std::string_view path) {
  return object->GetTransform().Find(path)->Owner();
}
