#pragma once
#include "engine/assets/Assets.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "support/EngineTest.h"

namespace engine {
inline void PrintTo(const Rect& rect, std::ostream* out) {
  *out << Format("({0}, {1}) {2} x {3}", rect.x, rect.y, rect.Width, rect.Height);
}
}  // namespace engine

// A screen of 100 x 100 pixels. Its main camera stands at z = -10 and shows x and y from -5 to 5 over blue.
class RenderTest : public EngineTest {
 protected:
  RenderTest() {
    SetScreen(100, 100);
    Add(R"(- {Name: Eye, Tag: MainCamera, Position: [0, 0, -10],
              Components: [Camera: {Orthographic: true, FarClipPlane: 20, Background: [0, 0, 1]}]})");
    Eye = engine::Camera::Main();
  }

  static void SetScreen(int width, int height) {
    engine::Application::Settings().ScreenWidth = width;
    engine::Application::Settings().ScreenHeight = height;
  }
  // `objects` is a YAML list.
  void Add(const std::string& objects) {
    const std::string address = engine::Format("Render{0}.prefab", ++added_);
    Sandbox::AddContent({{address, "Children:\n" + objects}});
    engine::Instantiate(engine::Assets::Load<engine::SceneObject>(address));
  }
  template <class T = engine::Transform>
  static T& Get(std::string_view name) {
    return *engine::Scenes::Find(name, engine::Inactive::Include)->GetComponent<T>();
  }

  engine::Ref<engine::Camera> Eye;

 private:
  int added_ = 0;
};
