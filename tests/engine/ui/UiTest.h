#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/canvas/Canvas.h"
#include "support/EngineTest.h"
#include "support/Pointing.h"

// A canvas over the 720 x 1280 screen, where a unit is a pixel.
class UiTest : public EngineTest {
 protected:
  // `children` is a YAML list of objects.
  void Show(const std::string& children) {
    const std::string address = engine::Format("Ui{0}.prefab", ++shown_);
    Sandbox::AddContent({{address, "Components: [Canvas, PointerRaycaster]\nChildren:\n" + children}});
    Screen = engine::Instantiate(engine::Assets::Load<engine::Canvas>(address));
    Step();
  }
  template <class T = engine::RectTransform>
  T& Get(std::string_view path) {
    return *Screen->GetTransform().Find(path)->GetComponent<T>();
  }
  // Left, bottom, width and height in pixels, rounded.
  std::string BoxOf(std::string_view path) {
    const auto corners = Get(path).WorldCorners();
    const engine::Vector3 size = corners[2] - corners[0];
    return engine::Format("{0:F0} {1:F0} {2:F0} {3:F0}", corners[0].x, corners[0].y, size.x, size.y);
  }

  engine::Ref<engine::Canvas> Screen;

 private:
  int shown_ = 0;
};
