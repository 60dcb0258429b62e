#pragma once
// Operations on a clip player. Those that play a clip by name warn, and do nothing else, when it has no such clip.
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Nullable.h"

namespace engine {
class AnimationClip;
class ClipPlayer;
}  // namespace engine

// Where a paused clip stood.
struct AnimationStateInfo {
  std::string name;
  float time = 0;
  float speed = 0;
  DESCRIBED(AnimationStateInfo)
};

namespace ExtensionMethods {

// Of several that are playing, these three mean the first.
std::optional<std::string> GetCurrentPlayingAnimationName(engine::Ref<engine::ClipPlayer> animation);
// -1 when none plays.
int GetAnimationCurrentFrame(engine::Ref<engine::ClipPlayer> animation);
// Stops the clip; none when none plays.
engine::Shared<AnimationStateInfo> Pause(engine::Ref<engine::ClipPlayer> animation);
// Goes on from `state` when that is of this clip, and else fades to the clip.
void ResumePlay(engine::Ref<engine::ClipPlayer> animation, const std::string& name, float speed,
                engine::Shared<AnimationStateInfo> state, float fadeTime);

void PlayAnimationWithSpeed(engine::Ref<engine::ClipPlayer> animation, const std::string& animationName, float speed,
                            float fadeTime);
// At the speed that makes it last `time` seconds. Like the next two, it stops all other clips.
void PlayAnimationWithTime(engine::Ref<engine::ClipPlayer> animation, const std::string& animationName, float time);
// Gives the clip's length, or 0.
float PlayAnimationToTime(engine::Ref<engine::ClipPlayer> animation, const std::string& animationName);
// `count` times, each lasting `tick` seconds, with `startCallBack` before and `callBack` after each.
void PlayAnimationWithCount(engine::Ref<engine::ClipPlayer> animation, const std::string& animationName, int count,
                            float tick, engine::Callback<> callBack = nullptr,
                            engine::Callback<> startCallBack = nullptr);
void PlayBlend(engine::Ref<engine::ClipPlayer> animation, const std::string& clipName, float targetWeight,
               float fadeLength);

float GetAnimationClipTotalFrame(engine::Ref<engine::AnimationClip> clip);

}  // namespace ExtensionMethods
