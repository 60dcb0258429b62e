#pragma once
#include <vector>

#include "framework/game/audio/nodes/SoundNode.h"

// Plays random clips of a sound, one after another, until it is stopped or destroyed or a clip is refused. While the
// player has the sounds off, it waits.
class LoopingSoundNode : public SoundNode {
 public:
  using ClipNames = std::vector<std::string>;

  SENode node = SENode::空;
  float loopDelay = 0;

  // What follows the present clip; none once it is stopped.
  engine::Callback<ClipNames, int> onEndAction;
  engine::Ref<engine::AudioPlayer> playingAudioSource;

  void Stop() override;
  void Loop(ClipNames clipNames, int maxPlayingCount);

 protected:
  // Stops a running loop and makes ready for the next. False, with an error, when it has no clips.
  bool Prepare(const ClipNames& loopClips);
  // Plays one clip and then goes on with the loop.
  void Lead(const std::string& clipName, const ClipNames& loopClips, int maxPlayingCount);

  engine::RoutineHandle delay_;

  DESCRIBED(LoopingSoundNode)
};

// Begins after loopDelay. It never plays because it is disabled.
class AudioSELoopNode : public LoopingSoundNode {
 public:
  bool isStopOnDisable = false;

  void Play() override;
  void Stop() override;

 protected:
  void OnDisable() override;

  DESCRIBED(AudioSELoopNode)
};

// Begins at once with the sound's first clip, and loops over the others.
class AudioSEQueueLoopNode : public LoopingSoundNode {
 public:
  void Play() override;

  DESCRIBED(AudioSEQueueLoopNode)
};
