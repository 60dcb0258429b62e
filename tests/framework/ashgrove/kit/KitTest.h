#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Instantiate.h"
#include "support/EngineTest.h"

class KitTest : public GameTest {
 protected:
  // A living object from the text of a template.
  engine::Ref<engine::SceneObject> Make(const std::string& yaml) {
    const std::string address = engine::Format("Made{0}.prefab", ++made_);
    Sandbox::AddContent({{address, yaml}});
    return Instantiate(engine::Assets::Load<engine::SceneObject>(address));
  }

  template <class T>
  engine::Ref<T> Make(const std::string& yaml) {
    return Make(yaml)->GetComponentInChildren<T>();
  }

  std::vector<std::string> Heard;  // for listeners to write to

 private:
  int made_ = 0;
};
