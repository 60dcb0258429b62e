#pragma once
#include <map>

#include "engine/tween/Tween.h"
#include "ui/framework/screen/HudView.h"

namespace engine {
class Canvas;
}
class ControlLock;

// The base of screen controllers, on the screen's canvas and beside its view. It wakes onto the interface camera, fades
// in whenever it is enabled, and only then listens: what is queued during that fade is missed. All fades take 0.3 s of
// real time. A subclass that overrides a hook calls the base's.
class HudBase : public engine::Component {
 public:
  // Shows or hides an object, and then calls back.
  using Transition = engine::Callback<engine::Ref<engine::SceneObject>, engine::Callback<>>;

  engine::Ref<engine::SceneObject> Root;  // all that is seen
  bool NeedCameraReset = true;
  int HudQueueIndex = 0;  // the canvas's sorting order is 100 more

  // Both are known from waking on.
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<::HudView> HudView;

  // When the screen starts.
  virtual void InitState() {}
  // After each entry fade; and when disabled or destroyed. What went through `wired_` needs no removing.
  virtual void AddListeners() {}
  virtual void RemoveListeners() {}

  void Enter(engine::Callback<> complete);
  void Shift(engine::Ref<engine::SceneObject> obj, Transition way, engine::Callback<> complete);
  // From one page, or one screen's root, to another. The controls that are active now are locked until it is over;
  // those of the incoming page are not.
  void Shift(engine::Ref<engine::SceneObject> outobj, engine::Ref<engine::SceneObject> inobj,
             engine::Callback<> complete);
  void ShiftNoFadeOut(engine::Ref<engine::SceneObject> outobj, engine::Ref<engine::SceneObject> inobj,
                      engine::Callback<> complete);
  bool IsShifting() const { return !lock_.expired(); }
  // Fades out, and loads the scene behind the loading view.
  void ExitTo(const std::string& sceneName);

  template <class T>
  void UpdateView(const engine::Ref<T>& view, const engine::Args& parameters = {}) {
    if (Widgets::IsSet(view)) view->Refresh(parameters);
  }

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnStart() override { InitState(); }
  void OnDisable() override;
  void OnDestroy() override { StopListening(); }

  // For AddListeners: released whenever RemoveListeners runs.
  Wiring wired_;

 private:
  std::shared_ptr<ControlLock> BeginShift();
  static void Swap(engine::Ref<engine::SceneObject> outobj, engine::Ref<engine::SceneObject> inobj,
                   std::shared_ptr<ControlLock> lock, engine::Callback<> complete);
  void StopListening();

  engine::Tween entry_, fadeOut_;
  std::weak_ptr<ControlLock> lock_;  // the running switches own it

  DESCRIBED(HudBase)
};

// A screen's pages by an enumeration. A turn to the current page is dropped: it gives false and never calls back.
template <class Page>
class Pages {
 public:
  Pages(HudBase& screen, Page first) : screen_(screen), current_(first) {}

  // Forgets the pages; nothing is shown or hidden.
  void Reset(Page first) {
    roots_.clear();
    current_ = first;
  }
  void Add(Page page, const engine::Ref<engine::SceneObject>& root) {
    if (Widgets::IsSet(root)) roots_[page] = root;
  }
  const std::map<Page, engine::Ref<engine::SceneObject>>& Roots() const { return roots_; }
  // The new page from the beginning of a turn on.
  Page Current() const { return current_; }

  bool Turn(Page to, engine::Callback<> complete = nullptr) {
    if (to == current_) return false;
    const Page from = std::exchange(current_, to);
    screen_.Shift(RootOf(from), RootOf(to), std::move(complete));
    return true;
  }
  bool TurnNoFadeOut(Page to, engine::Callback<> complete = nullptr) {
    if (to == current_) return false;
    const Page from = std::exchange(current_, to);
    screen_.ShiftNoFadeOut(RootOf(from), RootOf(to), std::move(complete));
    return true;
  }

 private:
  engine::Ref<engine::SceneObject> RootOf(Page page) { return roots_[page]; }

  HudBase& screen_;
  Page current_;
  std::map<Page, engine::Ref<engine::SceneObject>> roots_;
};
