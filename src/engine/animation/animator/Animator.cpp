/*
 * Runs a state machine over the graph and plays the current state's clip through the mixer. Each
 * frame Advance enters the first state if there is none, takes the first open transition and then
 * moves the mixer on. Setters write to values_, and the conditions read it through ValueOf, which
 * falls back to the graph's defaults. Reset clears all of this, so the next frame begins anew.
 */
#include "engine/animation/animator/Animator.h"

#include "engine/base/types/Describe.h"

namespace engine {

void Animator::SetGraph(Ref<AnimatorGraph> graph) {
  graph_ = graph;
  // State names and values belong to the former graph and may mean nothing in the new one.
  Reset();
}

void Animator::Reset() {
  values_.clear();
  state_.reset();
  clip_ = nullptr;
  mixer_.StopAll();
}

bool Animator::Has(std::string_view name, Kind kind) const {
  if (!graph_) return false;
  const AnimatorParameter* parameter = graph_->FindParameter(name);
  if (parameter && parameter->Kind == kind) return true;
  Log::Error("The animator of \"{0}\" has no {1} parameter \"{2}\"", Owner().Path(), kind, name);
  return false;
}

// NaN and infinity are kept out of values_, so conditions compare finite numbers where a parameter
// was set.
void Animator::Set(std::string_view name, Kind kind, float value) {
  if (!std::isfinite(value)) return Log::Error("The value given for \"{0}\" is not finite", name);
  if (Has(name, kind)) values_[std::string(name)] = value;
}

// Needs a graph: the getters make sure of it through Has, and Advance checks before it calls
// IsOpen.
float Animator::ValueOf(std::string_view name) const {
  if (const auto value = values_.find(name); value != values_.end()) return value->second;
  const AnimatorParameter* parameter = graph_->FindParameter(name);
  return parameter ? parameter->Default : 0;
}

void Animator::Play(std::string_view state, float fade) {
  if (!graph_) return;
  const AnimatorState* next = graph_->FindState(state);
  if (!next) return Log::Error("The animator of \"{0}\" has no state \"{1}\"", Owner().Path(), state);
  state_ = next->Name;
  clip_ = nullptr;
  // Without a clip there is nothing to fade to, so the former clip ends at once, whatever `fade`
  // says.
  if (!next->Clip) return mixer_.StopAll();

  // A new state for each entry, so the clip starts afresh even when the same state is entered
  // again, and can fade against its own former run.
  clip_ = Share(ClipState(next->Name, next->Clip));
  // The mixer stops a Once clip after its first lap; clamped, it stays and holds its last frame
  // until a transition leads away.
  if (clip_->Wrap == WrapMode::Once) clip_->Wrap = WrapMode::ClampForever;
  clip_->SetSpeed(next->Speed);
  if (next->Speed < 0) clip_->SetNormalizedTime(1);
  mixer_.CrossFade(clip_, fade);
}

std::string Animator::StateName() const {
  return state_ ? *state_ : graph_ && !graph_->States.empty() ? graph_->States.front().Name : "";
}

// Backwards clips start at 1 and count down, so a position of 0.25 means that 0.75 has been
// played. A clip of length 0 counts as played, which lets an ExitTime of 1 pass immediately.
float Animator::NormalizedTime() const {
  if (!state_) return 0;
  if (!clip_ || clip_->Length() == 0) return 1;
  return clip_->Speed() < 0 ? 1 - clip_->NormalizedTime() : clip_->NormalizedTime();
}

bool Animator::IsOpen(const AnimatorTransition& transition) const {
  // A transition from any state is closed while its target is the current state, or it would enter
  // that state again each frame. One that names the same state in From and To may do so.
  if (transition.From.empty() ? transition.To == state_ : transition.From != state_) return false;
  const auto holds = [&](const AnimatorCondition& condition) { return condition.Holds(ValueOf(condition.Parameter)); };
  return NormalizedTime() >= transition.ExitTime - detail::GameClock::Tolerance &&
         std::ranges::all_of(transition.When, holds);
}

void Animator::Take(const AnimatorTransition& transition) {
  for (const AnimatorCondition& condition : transition.When) {
    const AnimatorParameter* parameter = graph_->FindParameter(condition.Parameter);
    // Set to 0 rather than erased, since erasing would bring back the default, which need not be
    // 0. Triggers that this transition does not test stay set.
    if (parameter && parameter->Kind == Kind::Trigger) values_[parameter->Name] = 0;
  }
  Play(transition.To, transition.Fade);
}

void Animator::Advance(float seconds) {
  if (!graph_ || graph_->States.empty()) return;
  if (!state_) Play(StateName());
  // Judged by the time reached in the previous frame. The search ends before Take resets triggers,
  // and a state entered here already moves in this frame.
  const auto open = std::ranges::find_if(graph_->Transitions, std::bind_front(&Animator::IsOpen, this));
  if (open != graph_->Transitions.end()) Take(*open);
  // A speed that is zero, negative or not finite passes 0 seconds, so the pose is still applied
  // but time stands still.
  mixer_.Advance(Speed > 0 && std::isfinite(Speed) ? seconds * Speed : 0, GetTransform(), Owner());
}

void Animator::OnDisable() {
  Animated::OnDisable();
  Reset();
}

DESCRIBE(Animator) {
  using A = Animator;
  type.Inherits<Animated>()
      .Field<&A::graph_, &A::SetGraph>("Graph")
      .Fields<&A::Speed>()
      .Properties<&A::StateName, &A::NormalizedTime>()
      .Methods<&A::SetFloat, &A::SetInteger, &A::SetBool, &A::SetTrigger, &A::ResetTrigger, &A::GetFloat,
               &A::GetInteger, &A::GetBool>();
  type.Methods<&A::Play>().Defaults({0.0f});
}

}  // namespace engine
