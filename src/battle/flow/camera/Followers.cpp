/*
 * Keeps objects in place relative to the main camera, the player or a target. FollowPlayer and
 * FollowTarget work in frame hooks, MiniCameraCtrl in a routine that Init starts, while
 * AttachToCamera and DollyTrack act only when they themselves come and go. Those that trail
 * something over the floor take x and z from it and keep their own height.
 */
#include "battle/flow/camera/Followers.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/rig/TrackCart.h"
#include "engine/scene/loop/Waits.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

// The square of 0.2 units, compared with a squared length to spare the root. Within it
// FollowTarget rests instead of trembling around its target.
constexpr float NearEnoughSquared = 0.04f;

void MoveAbove(Transform& moved, const Transform& target) {
  moved.SetPosition(target.Position().WithY(moved.Position().y));
}

void SwitchCart(bool on) {
  const Ref<Camera> main = Camera::Main();
  // Without a main camera, or without a cart on it, nothing happens.
  if (const auto cart = main ? main->GetComponent<TrackCart>() : nullptr) cart->SetEnabled(on);
}

}  // namespace

void AttachToCamera::OnWake() {
  root = Camera::Main()->GetTransform();
  mTargetIns = ObjectPool::Instance().GetObj(mTargetPrefab, root);
  ExtensionMethods::ResetLocal(mTargetIns->GetTransform(), true);
  mTargetIns->SetActive(true);
}

void AttachToCamera::OnDestroy() {
  // Gives the object back only while it still hangs where OnWake put it; one that is gone or has
  // been moved elsewhere is left alone.
  if (mTargetIns && mTargetIns->GetTransform().Parent() == root) ObjectPool::Instance().RecycleObj(mTargetIns);
}

void FollowPlayer::OnFrame() {
  if (const Ref<PlayerActor> player = GameHelper::Player()) MoveAbove(GetTransform(), player->GetTransform());
}

// The target may be null only if isSetToTargetPos is false, since it is read at once in the other
// case.
void FollowTarget::Init(Ref<SceneObject> target, float speed, bool isSetToTargetPos) {
  followTarget = target;
  followSpeed = speed;
  if (isSetToTargetPos) MoveAbove(GetTransform(), target->GetTransform());
}

void FollowTarget::OnLateFrame() {
  if (!followTarget) return;
  const Vector3 way = (followTarget->GetTransform().Position() - GetTransform().Position()).WithY(0);
  // The pace is constant whatever the distance: a speed of 5 and a delta of 0.02 make a step of
  // 0.1.
  if (way.SqrMagnitude() > NearEnoughSquared)
    GetTransform().Translate(way.Normalized() * Time::SmoothDelta() * followSpeed, Space::World);
}

void DollyTrack::OnEnable() { SwitchCart(true); }
void DollyTrack::OnDisable() { SwitchCart(false); }

void MiniCameraCtrl::Init() {
  // The player's actor must exist by now. Place below reads the transform taken here.
  Player = BattleUtils::ActorMgr->PlayerActor->GetTransform();
  Camera = GetComponent<engine::Camera>();
  Place();
  GetTransform().SetEulerAngles({90, 45, 0});
  Camera->Orthographic = true;
  Camera->OrthographicSize = Size;
  // Stops the routine of an earlier Init, or two of them would move the camera.
  StopRoutines();
  StartRoutine(Follow());
}

Routine MiniCameraCtrl::Follow() {
  // Init has already placed the camera for this frame. Later on, Player is checked after each wait
  // and before Place reads it, so the routine ends once the player is gone.
  co_await NextFrame();
  while (Player) {
    Place();
    co_await NextFrame();
    co_await NextFrame();
  }
}

void MiniCameraCtrl::Place() { GetTransform().SetPosition(Player->Position() + Vector3::Up * Height); }

DESCRIBE(AttachToCamera) {
  using T = AttachToCamera;
  type.Inherits<Component>().Fields<&T::mTargetPrefab>().State<&T::root, &T::mTargetIns>();
}

DESCRIBE(FollowPlayer) { type.Inherits<Component>(); }

DESCRIBE(FollowTarget) {
  using T = FollowTarget;
  type.Inherits<Component>().Fields<&T::followSpeed, &T::followTarget>().Methods<&T::Init, &T::_Reset>();
}

DESCRIBE(DollyTrack) { type.Inherits<Component>(); }

DESCRIBE(MiniCameraCtrl) {
  using T = MiniCameraCtrl;
  type.Inherits<Component>().Fields<&T::Size, &T::Height>().State<&T::Player, &T::Camera>().Methods<&T::Init>();
}
