#include "framework/core/MonoSingleton.h"

#include "framework/core/UIDotweenType.h"

void Singletons::Settle(engine::SceneObject& object, const std::string& name) {
  object.SetName(name);
  // Only a root can be kept; a child lives as long as its root does.
  if (!object.GetTransform().Parent()) object.KeepAcrossScenes();
}
