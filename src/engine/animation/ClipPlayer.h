#pragma once
#include <deque>

#include "engine/animation/Animated.h"
#include "engine/animation/clips/ClipMixer.h"

namespace engine {

// Which other clips end when one begins.
DESCRIBED_ENUM(PlayMode, StopSameLayer, StopAll);

// Plays clips by name on its object and those below it. Disabling it stops them all. A name that it does not know is an
// error, except where it is only asked about.
//
//   player->State("Run")->SetSpeed(2);
//   player->CrossFade("Run");
class ClipPlayer : public Animated {
 public:
  static constexpr float DefaultFade = 0.3f;

  // Both are taken in, under the clips' own names, when the player is first used. Later there is AddClip.
  std::vector<Ref<AnimationClip>> Clips;
  Ref<AnimationClip> DefaultClip;
  bool PlayOnEnable = true;  // the default clip, unless something else was asked for

  // None for an unknown name.
  Shared<ClipState> State(std::string_view name);
  Ref<AnimationClip> GetClip(std::string_view name);
  // In the order in which they came.
  std::vector<Shared<ClipState>> States() { return AllStates(); }
  // Takes the place of a clip of that name. Without a name, the clip's own.
  void AddClip(Ref<AnimationClip> clip, std::string_view name = {});
  // False when there was none.
  bool RemoveClip(std::string_view name);

  // Without a name, the default clip. A clip that is playing already goes on where it is. False when there is no such
  // clip. Both forget what was queued.
  bool Play(std::string_view name = {}, PlayMode mode = PlayMode::StopSameLayer);
  bool CrossFade(std::string_view name, float seconds = DefaultFade, PlayMode mode = PlayMode::StopSameLayer);
  // From its start, once the clips of its layer come to their end; a loop comes to it with its present lap.
  void PlayQueued(std::string_view name) { CrossFadeQueued(name, 0); }
  void CrossFadeQueued(std::string_view name, float seconds = DefaultFade);
  // Plays the clip beside the others, and fades its weight.
  void Blend(std::string_view name, float weight = 1, float seconds = DefaultFade);

  // Without a name, each of the three means all clips. Stopping rewinds, and leaves the pose as it is.
  void Stop(std::string_view name = {});
  void Rewind(std::string_view name = {});
  bool IsPlaying(std::string_view name = {});
  // Poses the objects now.
  void Sample() { mixer_.Sample(GetTransform()); }

 protected:
  void Advance(float seconds) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Queued {
    Shared<ClipState> State;
    float Fade;
  };

  std::vector<Shared<ClipState>>& AllStates();
  Shared<ClipState> Expect(std::string_view name);
  void Forget(ClipState& state);

  std::optional<std::vector<Shared<ClipState>>> states_;
  std::deque<Queued> queue_;
  detail::ClipMixer mixer_;

  DESCRIBED(ClipPlayer)
};

}  // namespace engine
