#include "engine/ui/pointer/Sight.h"

#include "engine/scene/Application.h"
#include "engine/scene/loop/Time.h"

namespace engine::Sight {
namespace {

constexpr double LongAgo = -1000;
constexpr float LongestGlance = 0.1f;
constexpr float SamePlace = 60;  // pixels that a resting hand may stray

struct State {
  double Now = 0;
  Ref<SceneObject> Clicked;
  bool IsClickedThere = false;
  Vector2 ClickedAt, UncoveredPlace;
  double UncoveredAt = LongAgo;
} state;

}  // namespace

double Now() { return state.Now; }

double UncoveredAt(Vector2 pointer) {
  return Distance(pointer, state.UncoveredPlace) < SamePlace ? state.UncoveredAt : LongAgo;
}

void Advance() {
  state.Now += std::min(Time::RealDelta(), LongestGlance);
  if (!state.IsClickedThere || (state.Clicked && state.Clicked->ActiveInHierarchy())) return;
  state.IsClickedThere = false;
  state.UncoveredAt = state.Now;
  state.UncoveredPlace = state.ClickedAt;
}

void NoteClick(Ref<SceneObject> clicked, Vector2 pointer) {
  state.Clicked = clicked;
  state.IsClickedThere = true;
  state.ClickedAt = pointer;
}

AT_STAGE(ForgetSight, Stage::EngineShutdown) { state = {}; }

}  // namespace engine::Sight
