#pragma once
// Tasks that play an object's clips.
#include "battle/ai/ActorTask.h"
#include "engine/animation/ClipPlayer.h"

// A task on one clip. It fails when the object, its clip player or the clip is missing.
class ClipTask : public ActorTask {
 public:
  engine::SharedObject targetGameObject;
  engine::SharedString animationName;

 protected:
  void Begin() final;
  virtual void BeginWithClip() = 0;

  // Those of this run.
  engine::Ref<engine::ClipPlayer> Clips;
  engine::Shared<engine::ClipState> Clip;

  DESCRIBED(ClipTask)
};

class AnimationPlayWhole : public ClipTask {
 public:
  bool isPlayBack = false;
  engine::SharedFloat speed = 1.0f;
  engine::SharedFloat AniTime = 0.0f;    // when positive, the clip is fitted into it, and plays forwards
  engine::SharedFloat speedRate = 1.0f;  // each run multiplies `speed` by it, for good
  engine::PlayMode playMode = engine::PlayMode::StopAll;

 protected:
  void BeginWithClip() override;

  DESCRIBED(AnimationPlayWhole)
};

// Plays the frames between two, and then stops all clips.
class AnimationPlayPart : public ClipTask {
 public:
  engine::SharedInt StartFrame = 0;
  engine::SharedInt EndFrame = 10;
  bool isPlayBack = false;
  engine::SharedFloat speed = 1.0f;

 protected:
  void BeginWithClip() override;
  engine::TaskStatus Step() override;

 private:
  float seconds_ = 0;

  DESCRIBED(AnimationPlayPart)
};

// Fits the clip into `time`.
class PlayAnimationWithTime : public ClipTask {
 public:
  engine::SharedFloat time;

 protected:
  void BeginWithClip() override;

  DESCRIBED(PlayAnimationWithTime)
};

// Fades to a clip that keeps pace with the actor's move speed, and goes on at once.
class PlayAnimationWithSpeed : public ActorTask {
 public:
  engine::SharedObject AnimationTar;
  engine::SharedString AnimationName;
  engine::SharedFloat AnimationSpeed = 1.0f;  // at the tuning's run speed
  engine::SharedFloat fadeTime = 0.0f;

 protected:
  void Begin() override;

  DESCRIBED(PlayAnimationWithSpeed)
};

// Plays a clip, and tells the seconds before and after one of its frames. The speed and both results are set only when
// the object is another than in the last run.
class PlayWithSpeedTest : public ActorTask {
 public:
  engine::SharedObject targetGameObject;  // the tree's object when it holds none
  engine::SharedString animationName;     // the default clip when it is empty
  engine::PlayMode playMode = engine::PlayMode::StopSameLayer;
  engine::SharedFloat speed = 1.0f;
  engine::SharedInt eventFrame;
  engine::SharedFloat resultPro, resultPost;

 protected:
  void Begin() override;

 private:
  void Prepare(engine::SceneObject& target);

  engine::Ref<engine::SceneObject> prepared_;
  engine::Ref<engine::ClipPlayer> clips_;

  DESCRIBED(PlayWithSpeedTest)
};
