#pragma once
// Small components that keep an object with the camera, the player or a target.
#include "engine/scene/Component.h"

// Hangs a pooled object on the main camera for as long as it exists itself.
class AttachToCamera : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> mTargetPrefab;
  engine::Ref<engine::Transform> root;
  engine::Ref<engine::SceneObject> mTargetIns;

 protected:
  void OnWake() override;
  void OnDestroy() override;

  DESCRIBED(AttachToCamera)
};

// Stays above the player, at its own height.
class FollowPlayer : public engine::Component {
 protected:
  void OnFrame() override;

  DESCRIBED(FollowPlayer)
};

// Trails a target along the floor.
class FollowTarget : public engine::Component {
 public:
  float followSpeed = 0;
  engine::Ref<engine::SceneObject> followTarget;

  void Init(engine::Ref<engine::SceneObject> target, float speed, bool isSetToTargetPos);
  void _Reset() { followTarget = nullptr; }

 protected:
  void OnLateFrame() override;

  DESCRIBED(FollowTarget)
};

// The main camera rides its track while this is enabled.
class DollyTrack : public engine::Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(DollyTrack)
};

// The camera of a mini-map, straight above the player.
class MiniCameraCtrl : public engine::Component {
 public:
  float Size = 5;
  float Height = 10;
  engine::Ref<engine::Transform> Player;
  engine::Ref<engine::Camera> Camera;

  void Init();
  // Moves it in every second frame, until the player is gone.
  engine::Routine Follow();

 private:
  void Place();

  DESCRIBED(MiniCameraCtrl)
};
