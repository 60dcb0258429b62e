#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/types/Value.h"

namespace engine {

// What happens at a clip's end. Once stops it; ClampForever goes on showing the last frame.
DESCRIBED_ENUM(WrapMode, Once, Loop, PingPong, ClampForever);

struct ClipTrack {
  std::string Path;      // from the player's object; empty for that object. A track whose object is missing rests.
  std::string Property;  // see AnimatedProperty
  engine::Curve Curve;

  DESCRIBED(ClipTrack)
};

// Calls the described method of that name on the components of the player's object.
struct ClipEvent {
  float Time = 0;
  std::string Method;
  Value Argument;

  DESCRIBED(ClipEvent)
};

// Values over time, in a file such as "Run.anim.asset":
//
//   Class: AnimationClip
//   Wrap: Loop
//   Tracks:
//     - {Path: Hip/Leg, Property: Rotation.x, Curve: {Keys: [[0, -30], [0.3, 30], [0.6, -30]]}}
//     - {Path: Lamp, Property: SpriteRenderer.Color.a, Curve: {Keys: [[0, 1], [0.6, 0]]}}
//   Events: [{Time: 0.3, Method: OnStep, Argument: 1}]
class AnimationClip : public Asset {
 public:
  std::vector<ClipTrack> Tracks;
  std::vector<ClipEvent> Events;
  WrapMode Wrap = WrapMode::Once;
  float Duration = 0;    // 0: until the last key or event
  float FrameRate = 30;  // only for those who count in frames

  // In seconds.
  float Length() const;
  // For every player of this clip.
  void AddEvent(ClipEvent event);

  void OnLoaded() override;

  DESCRIBED(AnimationClip)
};

}  // namespace engine
