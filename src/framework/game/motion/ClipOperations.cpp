/*
 * Asks about, plays, pauses and resumes the clips of a clip player. The queries and Pause work on
 * the state that FirstPlaying finds, while plays by name mostly go through StateOrWarn and return
 * early when it gives nothing. What Pause returns is meant to be handed to ResumePlay.
 * PlayAnimationWithCount books its rounds as timed waits, each of which ends in
 * PlayAnimationWithTime.
 */
#include "framework/game/motion/ClipOperations.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace ExtensionMethods {
namespace {

Shared<ClipState> FirstPlaying(Ref<ClipPlayer> animation) {
  for (const Shared<ClipState>& state : animation->States()) {
    if (state->IsPlaying()) return state;
  }
  return nullptr;
}

Shared<ClipState> StateOrWarn(Ref<ClipPlayer> animation, const std::string& name) {
  // An empty name counts as missing without the player being asked.
  const Shared<ClipState> state = name.empty() ? nullptr : animation->State(name);
  if (!state) Log::Warning("！！动画组件中未找到该动画名称！！ ::" + name);
  return state;
}

}  // namespace

std::optional<std::string> GetCurrentPlayingAnimationName(Ref<ClipPlayer> animation) {
  const Shared<ClipState> state = FirstPlaying(animation);
  return state ? std::optional(state->Name()) : std::nullopt;
}

int GetAnimationCurrentFrame(Ref<ClipPlayer> animation) {
  const Shared<ClipState> state = FirstPlaying(animation);
  if (!state) return -1;
  const float frames = GetAnimationClipTotalFrame(state->Clip());
  // The normalized time may run past 1 when a clip loops: 2.25 on a clip of 40 frames gives 90,
  // and 90 modulo 40 is frame 10. Frames count from 0, so a time of exactly 1 is frame 0 again.
  return Truncate(std::fmod(std::floor(state->NormalizedTime() * frames), frames));
}

Shared<AnimationStateInfo> Pause(Ref<ClipPlayer> animation) {
  const Shared<ClipState> state = FirstPlaying(animation);
  if (!state) return nullptr;
  // Copied before the stop, so that nothing it does to the state can change the saved time and
  // speed.
  const AnimationStateInfo info{state->Name(), state->Time(), state->Speed()};
  animation->Stop(info.name);
  return Share(info);
}

void ResumePlay(Ref<ClipPlayer> animation, const std::string& name, float speed, Shared<AnimationStateInfo> state,
                float fadeTime) {
  // `speed` and `fadeTime` matter only on this path. A true resume takes the saved speed and
  // starts without a fade.
  if (!state || state->name != name) return PlayAnimationWithSpeed(animation, name, speed, fadeTime);
  const Shared<ClipState> clip = StateOrWarn(animation, name);
  if (!clip) return;
  clip->SetTime(state->time);
  clip->SetSpeed(state->speed);
  animation->Play(name);
}

void PlayAnimationWithSpeed(Ref<ClipPlayer> animation, const std::string& animationName, float speed, float fadeTime) {
  const Shared<ClipState> state = StateOrWarn(animation, animationName);
  if (!state) return;
  state->SetSpeed(speed);
  animation->CrossFade(animationName, fadeTime);
}

void PlayAnimationWithTime(Ref<ClipPlayer> animation, const std::string& animationName, float time) {
  const Shared<ClipState> state = StateOrWarn(animation, animationName);
  if (!state) return;
  // A clip of 3 seconds gets speed 2 for a `time` of 1.5, and speed 0.5 for a `time` of 6. `time`
  // must be above zero, as it is the divisor.
  state->SetSpeed(state->Length() / time);
  animation->Play(animationName, PlayMode::StopAll);
}

// Leaves the state's speed as it was, so the length returned is the real playing time only at
// speed 1.
float PlayAnimationToTime(Ref<ClipPlayer> animation, const std::string& animationName) {
  const Shared<ClipState> state = StateOrWarn(animation, animationName);
  if (!state) return 0;
  animation->Play(animationName, PlayMode::StopAll);
  return state->Length();
}

void PlayAnimationWithCount(Ref<ClipPlayer> animation, const std::string& animationName, int count, float tick,
                            Callback<> callBack, Callback<> startCallBack) {
  // Checked once before anything is booked, so an unknown clip gives one warning and neither
  // callback runs.
  if (!StateOrWarn(animation, animationName)) return;
  const Callback<> playOnce(animation.Get(), [=] {
    startCallBack();
    // Ends the round before, which may still be playing this same clip, so that the next play is a
    // fresh one.
    animation->Stop();
    PlayAnimationWithTime(animation, animationName, tick);
    if (callBack) GameHelper::Wait(tick, callBack);
  });
  // All rounds are booked at once. A `count` of 3 with a `tick` of 2 starts them after 0, 2 and 4
  // seconds, and `callBack` falls due 2 seconds after each start. A count of zero or less books
  // nothing.
  for (int round = 0; round < count; ++round) GameHelper::Wait(tick * round, playOnce);
}

void PlayBlend(Ref<ClipPlayer> animation, const std::string& clipName, float targetWeight, float fadeLength) {
  animation->Blend(clipName, targetWeight, fadeLength);
}

// A clip of 2 seconds at 30 frames a second has 60; the result need not be whole.
float GetAnimationClipTotalFrame(Ref<AnimationClip> clip) { return clip->Length() * clip->FrameRate; }

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Extensions<&GetCurrentPlayingAnimationName, &GetAnimationCurrentFrame, &Pause, &ResumePlay,
                  &PlayAnimationWithSpeed, &PlayAnimationWithTime, &PlayAnimationToTime, &PlayBlend,
                  &GetAnimationClipTotalFrame>();
  // Default arguments are no part of a function's type, so those of the header are repeated here
  // and must change with them.
  type.Extensions<&PlayAnimationWithCount>().Defaults({nullptr, nullptr});
}

}  // namespace ExtensionMethods

DESCRIBE(AnimationStateInfo) {
  type.Fields<&AnimationStateInfo::name, &AnimationStateInfo::time, &AnimationStateInfo::speed>();
}
