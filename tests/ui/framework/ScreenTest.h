#pragma once
#include "data/config/StaticDataUtils.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "framework/game/Staging.h"
#include "support/Pointing.h"

// A test with the game's configuration, and so with its tween tables. A canvas's unit is a pixel.
class ScreenTest : public GameTest {
 protected:
  ScreenTest() { StaticDataUtils::Instance()->Init(); }

  // The children, as a YAML list, of a new canvas.
  engine::Ref<engine::SceneObject> Stage(const std::string& children, const std::string& components = "") {
    return Ui = Staged("Components: [Canvas, PointerRaycaster" + components + "]\nChildren:\n" + children);
  }
  engine::SceneObject& At(std::string_view path) const { return ChildOf(Ui, path); }
  template <class T>
  T& At(std::string_view path) const {
    return *At(path).GetComponent<T>();
  }
  void Click(std::string_view path) const { Pointing::Click(At(path).GetTransform()); }
  float AlphaOf(std::string_view path) const { return At<engine::CanvasGroup>(path).Alpha(); }

  engine::Ref<engine::SceneObject> Ui;
};
