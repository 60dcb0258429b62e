#include "engine/ui/pointer/Sight.h"

#include "engine/input/Input.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Time.h"
#include "engine/ui/pointer/PointerRaycaster.h"

namespace engine::Sight {
namespace {

constexpr double LongAgo = -1000;
constexpr float LongestGlance = 0.1f;
constexpr double LongestPause = 1.2;  // between the clicks of an impatient hand
constexpr float SamePlace = 60;       // pixels that a resting hand may stray

struct Use {
  Ref<SceneObject> Control;
  bool IsClick = false;
  Vector2 From, To;  // where it was pressed and released
};

struct State {
  double Now = 0;
  std::optional<Use> LatestUse;  // until its control has gone
  Vector2 UncoveredFrom, UncoveredTo;
  double BusyAt = LongAgo, MistakesEnd = LongAgo;
  int HandId = Pointer::Mouse;  // the pointer that pressed last
  Vector2 Hand;
} state;

bool IsAt(Vector2 place) { return Distance(state.Hand, place) < SamePlace; }

bool IsCovered(const SceneObject& control, Vector2 place) {
  const Ref<SceneObject> target = PointerRaycaster::NearestAt(place).Target;
  return !target || !target->GetTransform().IsChildOf(control.GetTransform());
}

// What opens over a clicked control answers the click. Over a stick that is held, or was just let go, it comes unasked.
bool HasGone(const Use& use) {
  if (!use.Control || !use.Control->ActiveInHierarchy()) return true;
  return !use.IsClick && state.Now - state.BusyAt < LongestPause && IsCovered(*use.Control, use.From);
}

}  // namespace

double Now() { return state.Now; }

bool IsStillClicking() {
  return state.Now < state.MistakesEnd && (IsAt(state.UncoveredFrom) || IsAt(state.UncoveredTo));
}

void Advance() {
  state.Now += std::min(Time::RealDelta(), LongestGlance);
  for (const Pointer& pointer : Input::Pointers()) {
    if (pointer.Id == state.HandId) state.Hand = pointer.Position;
  }
  if (!state.LatestUse || !HasGone(*state.LatestUse)) return;
  state.MistakesEnd = std::max(state.BusyAt + LongestPause, state.Now + TimeToSee);
  state.UncoveredFrom = state.LatestUse->From;
  state.UncoveredTo = state.LatestUse->To;
  state.LatestUse.reset();
}

void NotePress(int pointerId, Vector2 place) {
  state.HandId = pointerId;
  state.Hand = place;
  state.BusyAt = state.Now;
  if (IsStillClicking()) state.MistakesEnd = state.Now + LongestPause;
}

void NoteClick(Ref<SceneObject> clicked, Vector2 pointer) { state.LatestUse = {clicked, true, pointer, pointer}; }

void NoteHold(Ref<SceneObject> held, Vector2 from, Vector2 to) {
  state.BusyAt = state.Now;
  state.LatestUse = {held, false, from, to};
}

void NoteNewMeaning(const SceneObject& control) {
  if (state.LatestUse && state.LatestUse->Control == &control) state.LatestUse->Control = nullptr;
}

AT_STAGE(ForgetSight, Stage::EngineShutdown) { state = {}; }

}  // namespace engine::Sight
