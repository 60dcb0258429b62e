#include "engine/ui/pointer/Sight.h"

#include "engine/input/Input.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Time.h"

namespace engine::Sight {
namespace {

constexpr double LongAgo = -1000;
constexpr float LongestGlance = 0.1f;
constexpr double LongestPause = 1.2;  // between the clicks of an impatient hand
constexpr double Insistence = 5;      // seconds of clicking after which it must mean what it sees
constexpr float SamePlace = 60;       // pixels that a resting hand may stray

struct State {
  double Now = 0;
  Ref<SceneObject> Clicked;
  bool IsClickedThere = false;
  Vector2 ClickedAt, UncoveredPlace;
  double PressedAt = LongAgo, UncoveredAt = LongAgo;
  double MistakesEnd = LongAgo;
} state;

}  // namespace

double Now() { return state.Now; }

bool IsStillClicking() {
  return state.Now < state.MistakesEnd && Distance(Input::PointerPosition(), state.UncoveredPlace) < SamePlace;
}

void Advance() {
  state.Now += std::min(Time::RealDelta(), LongestGlance);
  if (!state.IsClickedThere || (state.Clicked && state.Clicked->ActiveInHierarchy())) return;
  state.IsClickedThere = false;
  state.UncoveredAt = state.Now;
  state.MistakesEnd = std::max(state.PressedAt + LongestPause, state.Now + TimeToSee);
  state.UncoveredPlace = state.ClickedAt;
}

void NotePress() {
  state.PressedAt = state.Now;
  if (IsStillClicking() && state.Now - state.UncoveredAt < Insistence) state.MistakesEnd = state.Now + LongestPause;
}

void NoteClick(Ref<SceneObject> clicked, Vector2 pointer) {
  state.Clicked = clicked;
  state.IsClickedThere = true;
  state.ClickedAt = pointer;
}

void NoteNewMeaning(const SceneObject& control) {
  if (state.Clicked == &control) state.Clicked = nullptr;
}

AT_STAGE(ForgetSight, Stage::EngineShutdown) { state = {}; }

}  // namespace engine::Sight
