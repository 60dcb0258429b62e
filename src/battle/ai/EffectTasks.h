#pragma once
// Effects, sounds and camera work. Each of these tasks goes on at once, and what it began outlives it.
#include "battle/ai/ActorTask.h"
#include "framework/game/audio/AudioNodeNames.h"
#include "framework/game/audio/AudioType.h"

// At a point, or where the player is. Fails without a template.
class PlayEffectWithPrefab : public ActorTask {
 public:
  engine::SharedObject targetPrefab;
  engine::SharedVector3 Point;   // "目标点"
  engine::SharedVector3 Offset;  // "偏移坐标"
  bool isPlayerPos = false;
  float effectLifeTime = 2;
  float effectSize = 1;

 protected:
  void Begin() override;

  DESCRIBED(PlayEffectWithPrefab)
};

// A copy of a template at the tree's object, or an object that is in the scene already.
class PlayByEffectSystem : public ActorTask {
 public:
  bool IsTemplate = false;      // "特效来自预制体"
  engine::SharedObject Effect;  // "特效"
  float LifeTime = 1;           // "寿命"
  bool FollowsParent = false;   // "跟随父物体"
  engine::Vector3 Offset;       // "坐标偏移"

 protected:
  void Begin() override;

  DESCRIBED(PlayByEffectSystem)
};

class MatReplaceAction : public ActorTask {
 public:
  engine::SharedMaterial from, to;

 protected:
  void Begin() override;

  DESCRIBED(MatReplaceAction)
};

// Plays one of a sound's clips at the tree's object.
class SoundTask : public ActorTask {
 public:
  AudioType Group = AudioType::Battle;  // "音频组"

 protected:
  // False when it is not configured.
  bool Play(SENode node) const;

  DESCRIBED(SoundTask)
};

// The sound is named by a text, which is read when the tree starts.
class AudioNodeInBehavior : public SoundTask {
 public:
  engine::SharedString Sound;  // "声音事件"

 protected:
  void OnInit() override;
  void Begin() override;

 private:
  SENode node_{};

  DESCRIBED(AudioNodeInBehavior)
};

class AudioSENodeInBehavior : public SoundTask {
 public:
  SENode Sound{};  // "声音事件"

 protected:
  void Begin() override { Play(Sound); }

  DESCRIBED(AudioSENodeInBehavior)
};

class CameraShakeNode : public ActorTask {
 public:
  engine::SharedFloat Strength;  // "抖动值"

 protected:
  void Begin() override;

  DESCRIBED(CameraShakeNode)
};

// The battle's camera keeps these objects in view.
class AddCameraFocus : public ActorTask {
 public:
  engine::SharedObjectList Objects;  // "对象集合"

 protected:
  void Begin() override;

  DESCRIBED(AddCameraFocus)
};

class RemoveCameraFocus : public ActorTask {
 public:
  engine::SharedObjectList Objects;  // "对象集合"

 protected:
  void Begin() override;

  DESCRIBED(RemoveCameraFocus)
};
