/*
 * Starts a clip and, if the time scale is to be ignored, moves it on by hand once a frame until it
 * ends.
 */
#include "framework/game/time/ClipPlayback.h"

using namespace engine;

Routine GameHelper::Play(Ref<ClipPlayer> animation, std::string clipName, bool useTimeScale, Callback<> onComplete) {
  if (!animation->Play(clipName) || useTimeScale) co_return;
  const Shared<ClipState> state = animation->State(clipName);
  float progress = 0, last = Time::RealNow();
  for (bool playing = true; playing;) {
    // Adds the real time since the last round and moves the stamp on in one step.
    progress += Time::RealNow() - std::exchange(last, Time::RealNow());
    state->SetTime(progress);
    if (progress >= state->Length()) {
      playing = state->Wrap == WrapMode::Loop;
      progress = 0;
    }
    co_await EndOfFrame();
  }
  co_await NextFrame();
  onComplete();
}
