#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class CameraConfiner;
class CameraFraming;
class VirtualCamera;
}  // namespace engine

struct EnterPlayerZoneEvent;
struct ExitPlayerZoneEvent;
struct UpdateCameraEvent;

DESCRIBED_ENUM(CameraProjectionType, Perspective, Orthographic);

// The battle's view. It stands beside the virtual camera, sets its lens and framing, and lets it follow a point that
// glides ahead of the player and keeps inside the room.
class CameraLineCtrl : public Holder<> {
 public:
  CameraProjectionType ProjectionType = CameraProjectionType::Perspective;
  engine::Vector2 RoomStartXZ;  // the room's centre line, and the z at which it begins
  float RoomLength = 24, RoomWidth = 11;
  float NearClipPlane = 0.1f, FarClipPlane = 300;
  float OrthographicSize = 10;
  float ScreenY = 0.65f;  // from the top
  float mCameraDistance = 20;
  float damp = 20;  // the point covers one part in so many of its way in each 1/60 s
  float frontDistance = 3;
  float XAxisNerf = 1, ZAxisNerf = 1;  // of the look ahead
  float aimTargetWeight = 0.33f;       // the pull of what the player attacks
  float CameraFOV = 47.3f;
  float CameraRx = 42.55f;  // the pitch
  // The point stays that far from the room's far, near, left and right edges.
  float BeforeOffse = 0, AfterOffse = 0, LeftOffse = 0, RightOffse = 0;

  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::CameraConfiner> CC;
  engine::Ref<engine::VirtualCamera> CVC;
  engine::Ref<engine::CameraFraming> cft;
  engine::Ref<engine::SceneObject> tempTarget;  // that point
  engine::Ref<engine::SceneObject> CameraLine, ActorMoveZone;

  // For each room: binds the view to the player, and tells it the room.
  void InitTarget();
  void SetData(engine::Vector2 roomStartXZ, float roomLength, float roomWidth);
  void InitAction() {}
  // Keeps the width that it has.
  void UpdateZone(engine::Vector2 roomStartXZ, float roomLength, float roomWidth);

  float CameraDistance() const { return mCameraDistance; }
  // Also sets GameHelper::CamZDepth.
  void SetCameraDistance(float distance);
  // Hands the fields to the cameras; the second also works out the depth anew.
  void InitData();
  void UpdateConfig();
  void SetTempTargetPos();

  // Confines the camera to a line along the room.
  void GenCameraLine();
  // A trigger within the margins. Whoever makes it connects the two handlers.
  void GenActorMoveZone();
  void EnterPlayerZoneEventHandler(const EnterPlayerZoneEvent& event);
  void ExitPlayerZoneEventHandler(const ExitPlayerZoneEvent& event);
  void UpdateCameraEventHandler(const UpdateCameraEvent& event);

 protected:
  void OnWake() override;
  void OnStart() override { InitData(); }
  void OnFrame() override { SetTempTargetPos(); }

 private:
  engine::Vector3 AimPoint() const;
  engine::Vector3 WithinRoom(engine::Vector3 point) const;

  DESCRIBED(CameraLineCtrl)
};

// Announces the player's coming and going.
class ActorMoveTrigger : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

  DESCRIBED(ActorMoveTrigger)
};
