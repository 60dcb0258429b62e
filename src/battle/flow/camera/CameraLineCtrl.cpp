#include "battle/flow/camera/CameraLineCtrl.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/camera/CameraZoneCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/rig/CameraConfiner.h"
#include "engine/render/rig/CameraFraming.h"
#include "engine/scene/loop/Rhythm.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/state/GameState.h"
#include "framework/game/values/Geometry.h"

using namespace engine;

namespace {

constexpr float AimReach = 10;  // along x; a target that is farther does not pull
constexpr float ZoneHeight = 7, LineLength = 255;

Ref<PlayerActor> BattlePlayer() { return BattleUtils::ActorMgr ? BattleUtils::ActorMgr->PlayerActor : nullptr; }

std::optional<Vector3> CenterOfFocus() {
  std::vector<Ref<Transform>> points;
  for (const Ref<SceneObject>& object : GameHelper::CameraFocus) {
    if (object) points.push_back(object->GetTransform());
  }
  if (points.empty()) return std::nullopt;
  return GameHelper::CalculateCenterByPoints(points, true);
}

// The middle of a span that its margins use up.
float WithinSpan(float value, float start, float length, float startMargin, float endMargin) {
  if (length <= startMargin + endMargin) return start + length / 2;
  return Clamp(value, start + startMargin, start + length - endMargin);
}

bool IsPlayer(Collider& collider) { return ExtensionMethods::GetTagType(collider.Owner()) == ObjectType::Player; }

}  // namespace

void CameraLineCtrl::OnWake() {
  CC = GetComponent<CameraConfiner>();
  CVC = GetComponent<VirtualCamera>();
  cft = GetComponent<CameraFraming>();
  held_.Listen(On<&CameraLineCtrl::UpdateCameraEventHandler>(this));
  tempTarget = SceneObject::Create("TempTarget");
}

void CameraLineCtrl::InitTarget() {
  tempTarget->GetTransform().SetPosition(BattlePlayer()->GetTransform().Position());
  CVC->Follow = tempTarget->GetTransform();
}

void CameraLineCtrl::SetData(Vector2 roomStartXZ, float roomLength, float roomWidth) {
  UpdateZone(roomStartXZ, roomLength, roomWidth);
  RoomWidth = roomWidth;
}

void CameraLineCtrl::UpdateZone(Vector2 roomStartXZ, float roomLength, float) {
  RoomStartXZ = roomStartXZ;
  RoomLength = roomLength;
}

void CameraLineCtrl::SetCameraDistance(float distance) {
  mCameraDistance = distance;
  GameHelper::CamZDepth = std::cos(CameraRx * DegreesToRadians) * distance;
  Log::Info("摄像机z深度{0}", GameHelper::CamZDepth);
}

void CameraLineCtrl::InitData() {
  Camera = engine::Camera::Main();
  ExtensionMethods::SetEulerAnglesX(Camera->GetTransform(), CameraRx);
  Camera->Orthographic = ProjectionType == CameraProjectionType::Orthographic;
  if (const Ref<engine::Camera> overlay = Camera->Stack.empty() ? nullptr : Camera->Stack.front()) {
    overlay->Orthographic = Camera->Orthographic;
    overlay->FieldOfView = CameraFOV;
    overlay->OrthographicSize = OrthographicSize;
    overlay->NearClipPlane = NearClipPlane;
    overlay->FarClipPlane = FarClipPlane;
  }
  cft->ScreenX = 0.5f;
  cft->ScreenY = ScreenY;
  cft->CameraDistance = mCameraDistance;
  CVC->Lens = {CameraFOV, OrthographicSize, NearClipPlane, FarClipPlane};
}

void CameraLineCtrl::UpdateConfig() {
  InitData();
  SetCameraDistance(mCameraDistance);
}

void CameraLineCtrl::SetTempTargetPos() {
  if (!BattlePlayer()) return;
  Transform& target = tempTarget->GetTransform();
  const Vector3 way = (WithinRoom(AimPoint()) - target.Position()).WithY(0);
  target.SetPosition(target.Position() + way * Rhythm::ShareIn(Time::RealDelta(), 1 / std::max(damp, 1.0f)));
}

Vector3 CameraLineCtrl::AimPoint() const {
  if (const std::optional<Vector3> focus = CenterOfFocus()) return *focus;
  const Ref<PlayerActor> player = BattlePlayer();
  const Vector3 position = player->GetTransform().Position();
  const Vector3 ahead = position + Scale(player->GetTransform().Forward() * frontDistance, {XAxisNerf, 1, ZAxisNerf});
  const Ref<SceneObject> attacked = player->GetCurrentAttackTarget();
  if (!attacked) return ahead;
  const Vector3 beyond = attacked->GetTransform().Position() - ahead;
  return std::abs(beyond.x) < AimReach ? position + beyond * aimTargetWeight : ahead;
}

Vector3 CameraLineCtrl::WithinRoom(Vector3 point) const {
  return {WithinSpan(point.x, RoomStartXZ.x - RoomWidth / 2, RoomWidth, LeftOffse, RightOffse), point.y,
          WithinSpan(point.z, RoomStartXZ.y, RoomLength, AfterOffse, BeforeOffse)};
}

void CameraLineCtrl::GenCameraLine() {
  CameraLine = ConfineToNewZone(*CC, {{RoomStartXZ.x, mCameraDistance, RoomStartXZ.y}, {0, ZoneHeight, LineLength}});
}

void CameraLineCtrl::GenActorMoveZone() {
  ActorMoveZone = SceneObject::Create("ActorMoveZone");
  ActorMoveZone->SetTag("ItemObj");
  ActorMoveZone->GetTransform().SetPosition(
      {RoomStartXZ.x, 0, RoomStartXZ.y + (AfterOffse + RoomLength - BeforeOffse) / 2});
  ActorMoveZone->AddComponent<BoxCollider>([&](BoxCollider& box) {
    box.SetTrigger(true);
    box.SetSize(
        {std::abs(RoomWidth - LeftOffse - RightOffse), ZoneHeight, std::abs(RoomLength - BeforeOffse - AfterOffse)});
  });
  ActorMoveZone->AddComponent<ActorMoveTrigger>();
  tempTarget->GetTransform().SetPosition({RoomStartXZ.x, 0, RoomStartXZ.y + AfterOffse});
}

void CameraLineCtrl::EnterPlayerZoneEventHandler(const EnterPlayerZoneEvent&) {
  CVC->Follow = BattlePlayer()->GetTransform();
}

void CameraLineCtrl::ExitPlayerZoneEventHandler(const ExitPlayerZoneEvent&) {
  tempTarget->GetTransform().SetPosition({RoomStartXZ.x, 0, CVC->Follow->Position().z});
  CVC->Follow = tempTarget->GetTransform();
}

void CameraLineCtrl::UpdateCameraEventHandler(const UpdateCameraEvent& event) {
  CameraRx = event.rotation;
  SetCameraDistance(event.distance);
  InitData();
}

void ActorMoveTrigger::OnTriggerEnter(Collider& other) {
  if (IsPlayer(other)) EventManager::QueueEvent(EnterPlayerZoneEvent());
}

void ActorMoveTrigger::OnTriggerExit(Collider& other) {
  if (IsPlayer(other)) EventManager::QueueEvent(ExitPlayerZoneEvent());
}

DESCRIBE(CameraLineCtrl) {
  using T = CameraLineCtrl;
  type.Inherits<Component>()
      .Fields<&T::ProjectionType, &T::RoomStartXZ, &T::RoomLength, &T::RoomWidth, &T::NearClipPlane, &T::FarClipPlane,
              &T::OrthographicSize, &T::ScreenY, &T::mCameraDistance, &T::damp, &T::frontDistance, &T::XAxisNerf,
              &T::ZAxisNerf, &T::aimTargetWeight, &T::CameraFOV, &T::CameraRx, &T::BeforeOffse, &T::AfterOffse,
              &T::LeftOffse, &T::RightOffse>()
      .State<&T::Camera, &T::CC, &T::CVC, &T::cft, &T::tempTarget, &T::CameraLine, &T::ActorMoveZone>()
      .Property<&T::CameraDistance, &T::SetCameraDistance>()
      .Methods<&T::InitData, &T::InitTarget, &T::SetData, &T::UpdateZone, &T::UpdateConfig, &T::InitAction,
               &T::SetTempTargetPos, &T::GenCameraLine, &T::GenActorMoveZone, &T::EnterPlayerZoneEventHandler,
               &T::ExitPlayerZoneEventHandler, &T::UpdateCameraEventHandler>();
}

DESCRIBE(ActorMoveTrigger) { type.Inherits<Component>(); }
