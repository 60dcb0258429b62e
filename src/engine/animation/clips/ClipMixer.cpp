/*
 * Keeps the list of playing states, moves them on and blends them into one pose. CrossFade and
 * Blend put states into playing_ and, until they are bound to objects, into started_. Advance then
 * moves their time, has Sample pose the objects, removes what has ended and sends the clip events
 * last.
 */
#include "engine/animation/clips/ClipMixer.h"

namespace engine::detail {

void ClipMixer::CrossFade(const Shared<ClipState>& state, float seconds, bool allLayers) {
  // Walks a copy, because Stop erases from playing_.
  for (const Shared<ClipState>& other : std::vector(playing_)) {
    if (other == state || (!allLayers && other->Layer != state->Layer)) continue;
    other->FadeTo(0, seconds, true);
    if (other->weight_ == 0) Stop(*other);
  }
  Blend(state, 1, seconds);
}

void ClipMixer::Blend(const Shared<ClipState>& state, float weight, float seconds) {
  state->FadeTo(weight, seconds, false);
  // A state that plays already only gets its new fade, and is not listed twice.
  if (std::exchange(state->playing_, true)) return;
  playing_.push_back(state);
  // It may still be waiting here if it was stopped and started again before a Sample.
  if (std::ranges::find(started_, state) == started_.end()) started_.push_back(state);
}

void ClipMixer::Stop(ClipState& state) {
  state.Stop();
  std::erase_if(playing_, [](const Shared<ClipState>& other) { return !other->playing_; });
}

void ClipMixer::StopAll() {
  started_.clear();
  for (const Shared<ClipState>& state : std::exchange(playing_, {})) state->Stop();
}

float ClipMixer::SecondsLeft(int layer) const {
  float left = 0;
  for (const Shared<ClipState>& state : playing_) {
    // States that fade out do not count. With 1.2 s and 0.4 s left the answer is 1.2, and with
    // nothing playing it is 0.
    if (state->Layer == layer && !state->fadingOut_) left = std::max(left, state->SecondsLeft());
  }
  return left;
}

void ClipMixer::Sample(Transform& root) {
  for (const Shared<ClipState>& state : std::exchange(started_, {})) {
    // A whole binding is reused; an incomplete one is made anew when its state starts again.
    if (state->clip_ && !state->binding_.IsWhole(*state->clip_)) state->binding_ = pose_.Bind(*state->clip_, root);
  }
  // Sorting brings each layer together: for layers 0, 0, 1, EndLayer follows the second and the
  // third state.
  std::ranges::sort(playing_, {}, [](const Shared<ClipState>& state) { return state->Layer; });
  for (size_t i = 0; i < playing_.size(); ++i) {
    const ClipState& state = *playing_[i];
    if (state.clip_ && state.weight_ > 0) pose_.Add(*state.clip_, state.binding_, state.TimeInClip(), state.weight_);
    if (i + 1 == playing_.size() || playing_[i + 1]->Layer != state.Layer) pose_.EndLayer();
  }
  pose_.Apply();
}

void ClipMixer::Advance(float seconds, Transform& root, Ref<SceneObject> receiver) {
  std::vector<ClipEvent> events;
  lapped_.clear();
  lapped_.reserve(playing_.size());
  for (const Shared<ClipState>& state : playing_) {
    if (state->clip_) state->Advance(seconds, events);
    if (state->lapped_ && !state->fadingOut_) lapped_.push_back(state);
  }
  // Posed before ended states are removed, so that a clip's last frame is still shown.
  Sample(root);

  for (const Shared<ClipState>& state : playing_) {
    // One that is fading out holds its last frame until it is gone.
    const bool isOver = state->fadingOut_ ? state->weight_ == 0 : state->Wrap == WrapMode::Once && state->laps_ > 0;
    // Stops the state itself, since the mixer's Stop would erase from the list being walked.
    if (isOver || !state->clip_) state->Stop();
  }
  std::erase_if(playing_, [](const Shared<ClipState>& state) { return !state->playing_; });

  // Handlers may start or stop clips, so they run once playing_ is no longer being walked. The
  // receiver is checked for each event, because a handler can switch it off, and the remaining
  // events are then dropped.
  for (const ClipEvent& event : events) {
    if (!receiver || !receiver->ActiveInHierarchy() || receiver->SendMessage(event.Method, event.Argument)) continue;
    Log::Error("Nothing on \"{0}\" takes the clip event \"{1}\"", receiver->Path(), event.Method);
  }
}

}  // namespace engine::detail
