#pragma once
#include "framework/game/audio/nodes/SoundNode.h"

// Plays one of a sound's clips, which is drawn when the delay has passed.
class RandomSoundNode : public SoundNode {
 public:
  float Delay = 0;

  void Play() override;
  // At once.
  void RandomPlay();
  engine::Routine ExPlay(float delay);

 protected:
  virtual SENode Node() const = 0;
  virtual void OnClipDrawn(const std::string& /*clipName*/) {}

  DESCRIBED(RandomSoundNode)
};

class AudioSENode : public RandomSoundNode {
 public:
  SENode node = SENode::空;

 protected:
  SENode Node() const override { return node; }

  DESCRIBED(AudioSENode)
};

// The same for a sound that is named by a text. It does not react to clicks.
class AudioSENodeNew : public RandomSoundNode {
 public:
  std::string node;
  SENode senode = SENode::空;  // what `node` named when it woke

 protected:
  void OnWake() override { senode = Node(); }
  SENode Node() const override { return ParseSENode(node); }
  void OnClipDrawn(const std::string& clipName) override;

  DESCRIBED(AudioSENodeNew)
};
