/*
 * Works out the box in which the virtual camera may move, from the room's size, the main camera's
 * pitch and yaw and the field of view. GenZone runs at the start and again for each
 * EnterRoomEvent. It has BoxFor lay the box out along the axes, sets framing and lens to match,
 * hands the box to the confiner and finally turns it by the yaw. BoxFor reads Camera and CVC, so
 * both must be set before it is called.
 */
#include "battle/flow/camera/CameraZoneCtrl.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/rig/CameraConfiner.h"
#include "engine/render/rig/CameraFraming.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/extensions/Numbers.h"
#include "framework/game/extensions/Transforms.h"

using namespace engine;

namespace {

constexpr float BoxHeight = 5;
constexpr float LeastPitchSine = 1e-4f;

}  // namespace

// The caller owns the object returned and has to destroy the one before it. The collider is
// disabled and serves the confiner as a shape only.
Ref<SceneObject> ConfineToNewZone(CameraConfiner& confiner, Bounds box) {
  const Ref<SceneObject> zone = SceneObject::Create("CameraZone");
  zone->GetTransform().SetPosition(box.Center);
  confiner.BoundingVolume = zone->AddComponent<BoxCollider>([&](BoxCollider& volume) {
    volume.SetEnabled(false);
    volume.SetSize(box.Size);
  });
  return zone;
}

void CameraZoneCtrl::OnStart() {
  CC = GetComponent<CameraConfiner>();
  CVC = GetComponent<VirtualCamera>();
  // Needs CC and CVC from the lines above. No room has been read yet at this point, so it works
  // with the WidthHeight set on the component.
  GenDif();
  bSmoothMove = true;
  held_.Listen(On<&CameraZoneCtrl::OnEnterRoom>(this));
}

void CameraZoneCtrl::OnEnterRoom(const EnterRoomEvent&) {
  bSmoothMove = true;
  WidthHeight = BattleUtils::BattleMgr->CurRoomCtrl->Size;
  GenZone();
}

void CameraZoneCtrl::GenZone() {
  Camera = engine::Camera::Main();
  const Vector3 angles = Camera->GetTransform().EulerAngles() * DegreesToRadians;
  // The distance along the view is the height divided by the sine of the pitch: 15.24 at 30
  // degrees gives 30.48. Near a level view it would grow without bound. This return and the one
  // below come before any change, so zone, framing and lens stay consistent with each other.
  if (std::abs(std::sin(angles.x)) < LeastPitchSine) return;
  const float distance = CameraHeight / std::sin(angles.x);
  const Bounds box = BoxFor(angles.x, angles.y, distance);
  if (!box.Center.IsFinite() || !box.Size.IsFinite()) return;

  const Ref<CameraFraming> framing = CVC->GetComponent<CameraFraming>();
  framing->ScreenX = ScreenX;
  framing->ScreenY = ScreenY;
  framing->CameraDistance = distance;
  CVC->Lens.FieldOfView = CameraFOV;
  // The confiner still refers to the old box here; the next line gives it the new one.
  if (zone) zone->Destroy();
  zone = ConfineToNewZone(*CC, box);
  RotateYByPos(CenterPoint, zone->GetTransform(), angles.y);
}

Bounds CameraZoneCtrl::BoxFor(float pitch, float yaw, float distance) const {
  const float followed = CVC->Follow ? CVC->Follow->Position().y : 0;
  const auto inset = [&](float angle) { return GetSizeOffse(angle, distance, WallHeight, followed); };
  const Vector2 reach = GetAxialRotation(WidthHeight * UnitLength / 2, yaw) * 2;
  const float halfView = CameraFOV / 2 * DegreesToRadians;

  const float side = inset(Pi / 2 - GetHorizontalFovHalf(halfView, Camera->Aspect()));
  const float left = CenterPoint.x - reach.x + side;
  const float right = CenterPoint.x + reach.x - side;
  // The far edge of the view is flatter than the pitch by half the field of view, and the near
  // edge is steeper by as much, so each end gets an inset of its own. The margins narrow the box
  // further.
  const float far = CenterPoint.y + reach.y - BeforeOffse - inset(pitch - halfView);
  const float near = AfterOffse + CenterPoint.y - reach.y - inset(pitch + halfView);
  // The height comes out as CameraHeight above what is followed, since distance was derived from
  // it. A size of 0 pins the camera on that axis. Insets larger than the reach make the ends
  // change places; the centre stays midway, and the absolute value keeps the size from being
  // negative.
  return {{(left + right) / 2, followed + distance * std::sin(pitch), (far + near) / 2},
          {type == CameraZoneType::Vertical ? 0 : std::abs(left - right), BoxHeight,
           type == CameraZoneType::Horizontal ? 0 : std::abs(far - near)}};
}

// Moves the position around `r` at an unchanged height, and then sets the heading to the angle
// rather than adding to it.
void CameraZoneCtrl::RotateYByPos(Vector2 r, Ref<Transform> transform, float angle) {
  const Vector2 turned = ExtensionMethods::RotateByPos(transform->Position().XZ(), r, -angle);
  transform->SetPosition({turned.x, transform->Position().y, turned.y});
  ExtensionMethods::SetEulerAnglesY(transform, angle * RadiansToDegrees);
}

// For angles from 0 to 90 degrees this gives the half extents of the upright rectangle around the
// turned one: (10, 12) becomes (12, 10) at 90.
Vector2 CameraZoneCtrl::GetAxialRotation(Vector2 axial, float angle) {
  const float cosine = std::cos(angle), sine = std::sin(angle);
  return {axial.x * cosine + axial.y * sine, axial.y * cosine + axial.x * sine};
}

// The aspect scales the tangent and not the angle: 20 degrees at 16:9 gives about 32.9.
float CameraZoneCtrl::GetHorizontalFovHalf(float vhfov, float aspect) { return std::atan(std::tan(vhfov) * aspect); }

float CameraZoneCtrl::GetSizeOffse(float fbangle, float distance, float wh, float followy) {
  const float opposite = fbangle + Pi / 2;
  const float ray = distance / std::sin(opposite);
  // The clamp keeps the arcsine defined when the height difference exceeds the ray; without it the
  // NaN would reach the box, and GenZone would reject it.
  const float toWallTop = std::asin(Clamp((wh - followy) / ray, -1.0f, 1.0f));
  return std::cos(fbangle) * ray * (Pi - toWallTop - opposite);
}

DESCRIBE(CameraZoneCtrl) {
  using T = CameraZoneCtrl;
  type.Inherits<Component>()
      .Fields<&T::type, &T::CenterPoint, &T::WidthHeight, &T::ScreenX, &T::ScreenY, &T::WallHeight, &T::UnitLength,
              &T::CameraHeight, &T::CameraFOV, &T::BeforeOffse, &T::AfterOffse>()
      .State<&T::bSmoothMove, &T::Camera, &T::zone, &T::CC, &T::CVC>()
      .Methods<&T::GenZone, &T::GenDif, &T::DisableZone, &T::RotateYByPos, &T::GetAxialRotation,
               &T::GetHorizontalFovHalf, &T::GetSizeOffse>();
}
