#pragma once
#include "engine/base/math/Shapes.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class CameraConfiner;
class VirtualCamera;
}  // namespace engine

struct EnterRoomEvent;

// The axes along which the camera may move: both, x, or z.
DESCRIBED_ENUM(CameraZoneType, Normal, Horizontal, Vertical);

// Makes a box named "CameraZone", which is in nothing's way, and keeps the camera in it.
engine::Ref<engine::SceneObject> ConfineToNewZone(engine::CameraConfiner& confiner, engine::Bounds box);

// For each room, confines the virtual camera beside it so that the view does not pass the walls. Its operations take
// angles in radians.
class CameraZoneCtrl : public Holder<> {
 public:
  CameraZoneType type = CameraZoneType::Normal;
  engine::Vector2 CenterPoint;        // in x and z
  engine::Vector2 WidthHeight{5, 6};  // in cells
  float ScreenX = 0.5f, ScreenY = 0.5f;
  float WallHeight = 4;
  float UnitLength = 4;                   // of a cell
  float CameraHeight = 15.24f;            // above what it follows
  float CameraFOV = 40;                   // degrees
  float BeforeOffse = 0, AfterOffse = 0;  // margins at the far and the near end

  bool bSmoothMove = false;
  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::SceneObject> zone;
  engine::Ref<engine::CameraConfiner> CC;
  engine::Ref<engine::VirtualCamera> CVC;

  // Each replaces the zone. A view for which there is no box, such as a level one, keeps the last.
  void GenZone();
  void GenDif() { GenZone(); }
  void DisableZone() { GenZone(); }

  // Turns it clockwise about `r`.
  static void RotateYByPos(engine::Vector2 r, engine::Ref<engine::Transform> transform, float angle);
  static engine::Vector2 GetAxialRotation(engine::Vector2 axial, float angle);
  static float GetHorizontalFovHalf(float vhfov, float aspect);
  // How far the camera must stay from a wall of the height `wh`, for the edge of its view at that angle.
  static float GetSizeOffse(float fbangle, float distance, float wh, float followy);

 protected:
  void OnStart() override;

 private:
  void OnEnterRoom(const EnterRoomEvent& event);
  // Before it is turned by the yaw.
  engine::Bounds BoxFor(float pitch, float yaw, float distance) const;

  DESCRIBED(CameraZoneCtrl)
};
