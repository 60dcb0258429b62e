/*
 * Turns clip names into states and hands those to the mixer, which moves and blends them. Lookups
 * go through AllStates, so the list is built on first use. Advance runs the mixer first and then
 * looks at the queue, whose front entry starts once its layer is nearly done. Replacing or
 * removing a clip goes through Forget, so that neither the mixer nor the queue keeps a state that
 * has left the list.
 */
#include "engine/animation/ClipPlayer.h"

#include "engine/base/types/Describe.h"

namespace engine {

std::vector<Shared<ClipState>>& ClipPlayer::AllStates() {
  if (states_) return *states_;
  // The list must exist before the loop, because AddClip comes back here through State and would
  // otherwise recurse without end.
  states_.emplace();
  for (const Ref<AnimationClip>& clip : Clips) {
    if (clip) AddClip(clip);
  }
  // If one of Clips already has this name it stays, whereas AddClip would replace it.
  if (DefaultClip && !State(DefaultClip->Name)) AddClip(DefaultClip);
  return *states_;
}

Shared<ClipState> ClipPlayer::State(std::string_view name) {
  for (const Shared<ClipState>& state : AllStates()) {
    if (state->Name() == name) return state;
  }
  return nullptr;
}

Shared<ClipState> ClipPlayer::Expect(std::string_view name) {
  const Shared<ClipState> state = State(name);
  if (!state) Log::Error("\"{0}\" has no clip \"{1}\"", Owner().Path(), name);
  return state;
}

Ref<AnimationClip> ClipPlayer::GetClip(std::string_view name) {
  const Shared<ClipState> state = State(name);
  return state ? state->Clip() : nullptr;
}

void ClipPlayer::AddClip(Ref<AnimationClip> clip, std::string_view name) {
  if (!clip) return Log::Error("\"{0}\" was given no clip for \"{1}\"", Owner().Path(), name);
  const Shared<ClipState> added = Share(ClipState(name.empty() ? clip->Name : std::string(name), clip));
  // The new state takes the former one's index, which keeps the order of States. It does not take
  // over the former one's time or weight.
  if (const Shared<ClipState> former = State(added->Name())) {
    Forget(*former);
    std::ranges::replace(AllStates(), former, added);
  } else {
    AllStates().push_back(added);
  }
}

bool ClipPlayer::RemoveClip(std::string_view name) {
  const Shared<ClipState> state = State(name);
  if (state) Forget(*state);
  // For an unknown name `state` is null, which equals no entry, so nothing is erased and the
  // result is false.
  return std::erase(AllStates(), state) > 0;
}

void ClipPlayer::Forget(ClipState& state) {
  mixer_.Stop(state);
  std::erase_if(queue_, [&](const Queued& queued) { return queued.State.get() == &state; });
}

bool ClipPlayer::Play(std::string_view name, PlayMode mode) {
  if (!name.empty()) return CrossFade(name, 0, mode);
  if (DefaultClip && !State(DefaultClip->Name)) AddClip(DefaultClip);
  return DefaultClip && CrossFade(DefaultClip->Name, 0, mode);
}

bool ClipPlayer::CrossFade(std::string_view name, float seconds, PlayMode mode) {
  // Looked up before anything is touched, so an unknown name leaves the queue and the playing
  // clips as they were.
  const Shared<ClipState> state = Expect(name);
  if (!state) return false;
  const bool allLayers = mode == PlayMode::StopAll;
  std::erase_if(queue_, [&](const Queued& queued) { return allLayers || queued.State->Layer == state->Layer; });
  mixer_.CrossFade(state, seconds, allLayers);
  return true;
}

void ClipPlayer::CrossFadeQueued(std::string_view name, float seconds) {
  // A negative or NaN fade becomes 0, since neither is greater than 0.
  if (const Shared<ClipState> state = Expect(name)) queue_.push_back({state, seconds > 0 ? seconds : 0});
}

void ClipPlayer::Blend(std::string_view name, float weight, float seconds) {
  if (const Shared<ClipState> state = Expect(name)) mixer_.Blend(state, weight, seconds);
}

void ClipPlayer::Stop(std::string_view name) {
  if (name.empty()) {
    queue_.clear();
    mixer_.StopAll();
  } else if (const Shared<ClipState> state = Expect(name)) {
    Forget(*state);
  }
}

void ClipPlayer::Rewind(std::string_view name) {
  if (name.empty()) {
    for (const Shared<ClipState>& state : AllStates()) state->SetTime(0);
  } else if (const Shared<ClipState> state = Expect(name)) {
    state->SetTime(0);
  }
}

bool ClipPlayer::IsPlaying(std::string_view name) {
  if (name.empty()) return mixer_.IsPlaying();
  const Shared<ClipState> state = State(name);
  return state && state->IsPlaying();
}

void ClipPlayer::Advance(float seconds) {
  mixer_.Advance(seconds, GetTransform(), Owner());
  // Tested only after the mixer has run, because its clip events can call back into this player
  // and change the queue.
  if (queue_.empty()) return;
  // A copy, since pop_front destroys the entry. With a fade of 0.3 it starts when its layer has
  // 0.3 s or less left. While it waits, it also holds back the entries behind it, even those for
  // other layers.
  const auto [next, fade] = queue_.front();
  // A clip cannot fade into itself.
  if (mixer_.SecondsLeft(next->Layer) > (next->IsPlaying() ? 0 : fade)) return;
  queue_.pop_front();
  // A clip that runs backwards starts at its end: with a length of 2 s and a speed of -1, at 2 s.
  next->SetTime(next->Speed() < 0 ? next->Length() : 0);
  // Goes straight to the mixer, because this class's own CrossFade would drop the entries still
  // queued for that layer.
  mixer_.CrossFade(next, fade);
}

void ClipPlayer::OnEnable() {
  Animated::OnEnable();
  if (PlayOnEnable && !IsPlaying()) Play();
}

void ClipPlayer::OnDisable() {
  Animated::OnDisable();
  Stop();
}

DESCRIBE(ClipPlayer) {
  using P = ClipPlayer;
  type.Inherits<Animated>()
      .Fields<&P::Clips, &P::DefaultClip, &P::PlayOnEnable>()
      .Methods<&P::State, &P::GetClip, &P::States, &P::RemoveClip, &P::PlayQueued, &P::Sample>();
  // A pointer to a method carries no default arguments, so those of the header are repeated here
  // for its last parameters. The two have to be kept in step.
  type.Methods<&P::AddClip>().Defaults({""});
  type.Methods<&P::Play>().Defaults({"", PlayMode::StopSameLayer});
  type.Methods<&P::CrossFade>().Defaults({DefaultFade, PlayMode::StopSameLayer});
  type.Methods<&P::CrossFadeQueued>().Defaults({DefaultFade});
  type.Methods<&P::Blend>().Defaults({1.0f, DefaultFade});
  type.Methods<&P::Stop>().Defaults({""});
  type.Methods<&P::Rewind>().Defaults({""});
  type.Methods<&P::IsPlaying>().Defaults({""});
}

}  // namespace engine
