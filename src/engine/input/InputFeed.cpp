#include "engine/input/InputFeed.h"

#include "engine/base/Log.h"
#include "engine/input/InputState.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"
#include "engine/scene/loop/Time.h"

namespace engine::InputFeed {
namespace {

using detail::InputState;

constexpr float AxisSpeed = 3;  // units a second

InputState& State() { return InputState::Get(); }

bool Accepts(bool makesSense, const char* what) {
  if (!makesSense) Log::Error("An input device gave a {0} that cannot be", what);
  return makesSense;
}
bool Accepts(Vector2 place) { return Accepts(std::isfinite(place.x + place.y), "position"); }
bool Accepts(KeyCode key) { return Accepts(key > KeyCode::None_ && size_t(key) < InputState::KeyCount, "key code"); }

template <class F>
void Enqueue(F change) {
  State().Queue.push_back([change] { return change(), true; });
}

void Raise(InputEventKind kind, KeyCode key, int button = 0, Vector2 delta = {}) {
  const Vector2 position{State().Position.x, Application::Settings().ScreenHeight - State().Position.y};
  State().Raised.push_back({kind, key, button, position, {delta.x, -delta.y}});
}

bool HasEdge(const Pointer& pointer) { return pointer.WentDown || pointer.WentUp; }
bool IsMouse(const Pointer& pointer) { return pointer.Id < 0; }
int ButtonOf(const Pointer& pointer) { return IsMouse(pointer) ? Pointer::Mouse - pointer.Id : 0; }

void SetDown(Pointer& pointer, bool down) {
  if (std::exchange(pointer.IsDown, down) == down) return;
  (down ? pointer.WentDown : pointer.WentUp) = true;
  if (pointer.Id > 0) return;
  Raise(down ? InputEventKind::MouseDown : InputEventKind::MouseUp, KeyCode::None_, ButtonOf(pointer));
}

// Gives the step that it made.
Vector2 MoveTo(Pointer& pointer, Vector2 position) {
  const Vector2 step = position - std::exchange(pointer.Position, position);
  pointer.Delta += step;
  if (pointer.Id != 0 && pointer.Id != Pointer::Mouse) return step;
  State().Position = position;
  State().Movement += step;
  return step;
}

bool MoveMouse(Vector2 position) {
  InputState& state = State();
  if (!state.Find(Pointer::Mouse)) {
    for (int button = 0; button < InputState::ButtonCount; ++button)
      state.Pointers.push_back({Pointer::Mouse - button, position});
  }
  if (std::ranges::any_of(state.Pointers, [](const Pointer& one) { return IsMouse(one) && HasEdge(one); }))
    return false;
  Vector2 step;
  const Pointer* held = nullptr;
  for (Pointer& pointer : state.Pointers) {
    if (!IsMouse(pointer)) continue;
    step = MoveTo(pointer, position);
    if (pointer.IsDown && !held) held = &pointer;
  }
  if (step != Vector2::Zero)
    Raise(held ? InputEventKind::MouseDrag : InputEventKind::MouseMove, KeyCode::None_, held ? ButtonOf(*held) : 0,
          step);
  return true;
}

void FeedButton(Vector2 position, int button, bool down) {
  if (!Accepts(position) || !Accepts(button >= 0 && button < InputState::ButtonCount, "mouse button")) return;
  State().Queue.push_back([=] {
    if (!MoveMouse(position)) return false;
    SetDown(*State().Find(Pointer::Mouse - button), down);
    return true;
  });
}

void FeedFinger(int64_t finger, Vector2 position, bool lifts) {
  if (!Accepts(position)) return;
  State().Queue.push_back([=] {
    auto& ids = State().FingerIds;
    const auto known = std::ranges::find(ids, finger, &std::pair<int64_t, int>::first);
    if (known == ids.end()) return true;
    Pointer& pointer = *State().Find(known->second);
    if (HasEdge(pointer)) return false;
    const Vector2 step = MoveTo(pointer, position);
    if (pointer.Id == 0 && step != Vector2::Zero) Raise(InputEventKind::MouseDrag, KeyCode::None_, 0, step);
    if (lifts) {
      SetDown(pointer, false);
      ids.erase(known);
    }
    return true;
  });
}

void ReleaseKey(KeyCode key) {
  if (!State().Held[size_t(key)]) return;
  State().Held[size_t(key)] = false;
  State().WentUp[size_t(key)] = true;
  Raise(InputEventKind::KeyUp, key);
}

void ForgetLastFrame(InputState& state) {
  state.WentDown = state.WentUp = {};
  state.Keystrokes.clear();
  state.Movement = state.Wheel = {};
  std::erase_if(state.Pointers, [](const Pointer& pointer) { return !IsMouse(pointer) && !pointer.IsDown; });
  for (Pointer& pointer : state.Pointers) pointer = {pointer.Id, pointer.Position, {}, pointer.IsDown};
}

TouchPhase PhaseOf(const Pointer& pointer) {
  if (pointer.WentUp) return pointer.WasCanceled ? TouchPhase::Canceled : TouchPhase::Ended;
  if (pointer.WentDown) return TouchPhase::Began;
  return pointer.Delta == Vector2::Zero ? TouchPhase::Stationary : TouchPhase::Moved;
}

void ListTouches(InputState& state) {
  state.Touches.clear();
  const auto add = [&](const Pointer& pointer, int id) {
    state.Touches.push_back({id, PhaseOf(pointer), pointer.Position, pointer.WentDown ? Vector2::Zero : pointer.Delta});
  };
  for (const Pointer& pointer : state.Pointers) {
    if (!IsMouse(pointer)) add(pointer, pointer.Id);
  }
  const Pointer* mouse = state.Find(Pointer::Mouse);
  if (state.Touches.empty() && mouse && (mouse->IsDown || mouse->WentUp)) add(*mouse, 0);
}

// A turn to the other side starts from rest.
float FollowKeys(float value, float wanted) {
  return MoveTowards(value * wanted < 0 ? 0 : value, wanted, AxisSpeed * Time::RealDelta());
}

void TakeEffect() {
  InputState& state = State();
  ForgetLastFrame(state);
  while (!state.Queue.empty() && state.Queue.front()()) state.Queue.pop_front();
  ListTouches(state);
  state.KeyAxes = {FollowKeys(state.KeyAxes.x, Input::RawAxis("Horizontal")),
                   FollowKeys(state.KeyAxes.y, Input::RawAxis("Vertical"))};

  for (const InputEvent& event : std::exchange(state.Raised, {})) {
    const auto listeners = state.Events.Snapshot();
    if (!listeners) break;
    for (const auto& listener : *listeners) Guard([&] { listener(event); });
  }
}

}  // namespace

void MouseMove(Vector2 position) {
  if (Accepts(position)) State().Queue.push_back([=] { return MoveMouse(position); });
}
void MouseDown(Vector2 position, int button) { FeedButton(position, button, true); }
void MouseUp(Vector2 position, int button) { FeedButton(position, button, false); }

void Wheel(Vector2 notches) {
  if (!Accepts(notches)) return;
  Enqueue([=] {
    State().Wheel += notches;
    Raise(InputEventKind::ScrollWheel, KeyCode::None_, 0, notches);
  });
}

void TouchDown(int64_t finger, Vector2 position) {
  if (!Accepts(position)) return;
  State().Queue.push_back([=] {
    InputState& state = State();
    if (std::ranges::count(state.FingerIds, finger, &std::pair<int64_t, int>::first)) return true;
    int id = 0;
    while (state.Find(id) && state.Find(id)->IsDown) ++id;
    if (state.Find(id)) return false;
    state.FingerIds.emplace_back(finger, id);
    if (id == 0) state.Position = position;
    SetDown(state.Pointers.emplace_back(Pointer{id, position}), true);
    return true;
  });
}
void TouchMove(int64_t finger, Vector2 position) { FeedFinger(finger, position, false); }
void TouchUp(int64_t finger, Vector2 position) { FeedFinger(finger, position, true); }

void KeyDown(KeyCode key) {
  if (!Accepts(key)) return;
  Enqueue([=] {
    State().Keystrokes.push_back({key, "", Input::Shift(), Input::Control()});
    if (!State().Held[size_t(key)]) State().Held[size_t(key)] = State().WentDown[size_t(key)] = true;
    Raise(InputEventKind::KeyDown, key);
  });
}

void KeyUp(KeyCode key) {
  if (Accepts(key)) Enqueue([=] { ReleaseKey(key); });
}

void Text(std::string typed) {
  Enqueue([typed] { State().Keystrokes.push_back({KeyCode::None_, typed, Input::Shift(), Input::Control()}); });
}

void ReleaseAll() {
  State().Queue.push_back([] {
    InputState& state = State();
    if (std::ranges::any_of(state.Pointers, &Pointer::WentDown)) return false;
    for (size_t key = 0; key < InputState::KeyCount; ++key) ReleaseKey(KeyCode(key));
    for (Pointer& pointer : state.Pointers) {
      pointer.WasCanceled = pointer.IsDown;
      SetDown(pointer, false);
    }
    state.FingerIds.clear();
    return true;
  });
}

AT_STAGE(StartInput, Stage::Engine) { Loop::Add(Loop::Phase::Input, &TakeEffect, Order); }

}  // namespace engine::InputFeed
