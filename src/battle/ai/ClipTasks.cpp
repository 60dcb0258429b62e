/*
 * Plays clips for the behavior tree and works out from length, frame rate and speed how long each
 * task lasts, rather than asking the player whether it has finished. ClipTask::Begin looks up the
 * player and the clip anew for each run and hands over to BeginWithClip only when both exist. The
 * last two tasks skip that base: they start a clip and end on their first tick.
 */
#include "battle/ai/ClipTasks.h"

#include "battle/actors/Actor.h"
#include "engine/base/types/Describe.h"
#include "framework/game/config/DemoConfig.h"
#include "framework/game/motion/ClipOperations.h"

using namespace engine;

namespace {

Ref<ClipPlayer> ClipsOf(const SharedObject& object) {
  return *object ? (*object)->GetComponent<ClipPlayer>() : nullptr;
}

}  // namespace

void ClipTask::Begin() {
  Clips = ClipsOf(targetGameObject);
  Clip = Clips && !animationName->empty() ? Clips->State(*animationName) : nullptr;
  Clip ? BeginWithClip() : Fail();
}

void AnimationPlayWhole::BeginWithClip() {
  // The product is written back: with a speed of 1 and a rate of 1.2, the first run plays at 1.2
  // and the second at 1.44.
  speed.Set(*speed * *speedRate);
  const bool isFitted = *AniTime > 0;
  // A clip of 2 seconds with an AniTime of 0.5 plays at speed 4 for 0.5 seconds. Without AniTime,
  // at speed 2, it lasts 1 second.
  const float seconds = isFitted ? *AniTime : Clip->Length() / *speed;
  Clip->SetSpeed(isFitted ? Clip->Length() / *AniTime : isPlayBack ? -*speed : *speed);
  Clip->SetTime(isPlayBack ? seconds : 0);
  Clips->Play(*animationName, playMode);
  SucceedAfter(seconds);
}

void AnimationPlayPart::BeginWithClip() {
  const float frameRate = Clip->Clip()->FrameRate;
  // Frames 0 to 10 at 30 frames a second and speed 1 take a third of a second. The absolute value
  // keeps the time positive when the two frames are swapped.
  seconds_ = std::abs(*EndFrame - *StartFrame) / (frameRate * *speed);
  Clip->SetSpeed(isPlayBack ? -*speed : *speed);
  Clip->SetTime((isPlayBack ? *EndFrame : *StartFrame) / frameRate);
  Clips->Play(*animationName, PlayMode::StopAll);
}

TaskStatus AnimationPlayPart::Step() {
  if (Elapsed() <= seconds_) return TaskStatus::Running;
  // The player may have gone during the run, so it is tested; the clip state is shared and still
  // held here. Its speed outlasts the run, so it is set back to 1 for the next user.
  if (Clips) Clips->Stop();
  Clip->SetSpeed(1);
  return TaskStatus::Success;
}

void PlayAnimationWithTime::BeginWithClip() {
  // A time of zero skips the clip, which avoids the division, and SucceedAfter then succeeds at
  // once.
  if (*time > 0) ExtensionMethods::PlayAnimationWithSpeed(Clips, *animationName, Clip->Length() / *time, 0);
  SucceedAfter(*time);
}

void PlayAnimationWithSpeed::Begin() {
  const Ref<ClipPlayer> clips = ClipsOf(AnimationTar);
  // A missing player or actor is no failure here: the result is still the success that the run
  // began with.
  if (!clips || !OwnActor()) return;
  // A move speed of 6 against a run speed of 4 plays the clip at 1.5 times AnimationSpeed.
  const float speed = OwnActor()->BattleProperty.MoveSpeed() * *AnimationSpeed / DemoDataProperty::RunSpeed;
  ExtensionMethods::PlayAnimationWithSpeed(clips, *AnimationName, speed, *fadeTime);
}

void PlayWithSpeedTest::Begin() {
  if (SceneObject& target = OrOwner(targetGameObject); prepared_ != &target) Prepare(target);
  if (!clips_) {
    Log::Warning("Animation is null");
    return Fail();
  }
  clips_->Play(*animationName, playMode);
}

void PlayWithSpeedTest::Prepare(SceneObject& target) {
  // The object is noted before the search, so one without a clip player is not searched again on
  // the next run; Begin just fails.
  prepared_ = target;
  clips_ = target.GetComponent<ClipPlayer>();
  Log::Info("animationName.Value" + *animationName);
  const Shared<ClipState> clip = clips_ ? clips_->State(*animationName) : nullptr;
  if (!clip) return;
  clip->SetSpeed(*speed);
  // For frame 15 of a 2 second clip at 30 frames a second and speed 2, this gives 0.25 seconds
  // before the frame and 0.75 after it.
  resultPro.Set(*eventFrame / (clip->Clip()->FrameRate * *speed));
  resultPost.Set(clip->Length() / *speed - *resultPro);
}

DESCRIBE(ClipTask) { type.Inherits<ActorTask>().Fields<&ClipTask::targetGameObject, &ClipTask::animationName>(); }
DESCRIBE(AnimationPlayWhole) {
  using T = AnimationPlayWhole;
  type.Inherits<ClipTask>().Fields<&T::isPlayBack, &T::speed, &T::AniTime, &T::speedRate, &T::playMode>();
}
DESCRIBE(AnimationPlayPart) {
  using T = AnimationPlayPart;
  type.Inherits<ClipTask>().Fields<&T::StartFrame, &T::EndFrame, &T::isPlayBack, &T::speed>();
}
DESCRIBE(PlayAnimationWithTime) { type.Inherits<ClipTask>().Fields<&PlayAnimationWithTime::time>(); }
DESCRIBE(PlayAnimationWithSpeed) {
  using T = PlayAnimationWithSpeed;
  type.Inherits<ActorTask>().Fields<&T::AnimationTar, &T::AnimationName, &T::AnimationSpeed, &T::fadeTime>();
}
DESCRIBE(PlayWithSpeedTest) {
  using T = PlayWithSpeedTest;
  type.Inherits<ActorTask>()
      .Fields<&T::targetGameObject, &T::animationName, &T::playMode, &T::speed, &T::eventFrame, &T::resultPro,
              &T::resultPost>();
}
