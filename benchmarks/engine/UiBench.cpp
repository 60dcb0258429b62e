/*
 * Checks that a canvas on which nothing changed costs almost nothing per frame. It counts layout
 * steps first and then compares times, in both cases against a frame in which one label changed.
 */
#include "Bench.h"
#include "engine/scene/loop/Loop.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/GridLayout.h"
#include "engine/ui/layout/LineLayout.h"
#include "engine/ui/text/Label.h"
#include "support/Sandbox.h"

using namespace engine;

BENCH(UnchangedCanvas) {
  const Sandbox app;
  const Ref<Canvas> canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  canvas->Owner().AddComponent<GridLayout>();
  Ref<Label> label;
  for (int i = 0; i < 250; ++i) {
    const Ref<SceneObject> cell = SceneObject::Create("Cell", canvas->GetTransform());
    cell->AddComponent<Image>();
    cell->AddComponent<Button>();
    cell->AddComponent<VerticalLayout>();
    // After the loop, label is the one in the last cell, and the changed frame alters that one.
    label = SceneObject::Create("Text", cell->GetTransform())->AddComponent<Label>();
    label->SetText(Format("Item {0}", i));
  }

  const auto unchanged = [] { Loop::Step(Sandbox::FrameTime); };
  const auto changed = [&] {
    // Toggling makes every call a real change; setting the same value again would not be one.
    label->SetBold(!label->Bold());
    Loop::Step(Sandbox::FrameTime);
  };
  const auto arrangementsIn = [](const auto& frame) {
    const int64_t before = Layout::ArrangeCount();
    frame();
    return static_cast<double>(Layout::ArrangeCount() - before);
  };
  // Lets the newly built tree settle, so that the frame counted next has no layout left over.
  unchanged();
  // Zero is the bound here: an unchanged frame must not arrange anything at all.
  bench::Report("Layout in a frame of 500 unchanged widgets", arrangementsIn(unchanged), "with one label changed",
                arrangementsIn(changed), bench::AtMost(0), "steps");
  bench::Compare("A frame of 500 unchanged widgets", {unchanged}, "with one label changed", {changed},
                 bench::FasterBy(100));
}
