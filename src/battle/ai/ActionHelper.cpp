/*
 * Draws two kinds of attack warning: a stripe that grows along the floor, and a line that bounces
 * off walls. Both stripe forms check the template, obtain an object, reset it, lay it flat and
 * start its growth; they differ in where the object comes from and who parks it. The growth tween
 * is kept in a component on the stripe, so that disabling the object ends it. The line is extended
 * point by point in a renderer that the caller has already begun.
 */
#include "battle/ai/ActionHelper.h"

#include "battle/flow/queries/Probes.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/LineRenderer.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/Tweens.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

constexpr float StripeHeight = 0.1f;
constexpr float GrowingShare = 0.7f;
constexpr ObjectType EndsOfLines[] = {ObjectType::Player, ObjectType::Collider, ObjectType::GroundBox};

// Ends a stripe's growth with its flight.
class GrowingStripe : public Component {
 public:
  Tween Growth;

 protected:
  // A parked stripe can be handed out again, and an old tween would go on writing its length over
  // the new one.
  void OnDisable() override { Growth.Kill(); }

  DESCRIBED(GrowingStripe)
};

DESCRIBE(GrowingStripe) { type.Inherits<Component>(); }

// Both forms call this before they obtain a stripe, so a throw leaves none behind.
void RequireSprite(const SceneObject& prefab) {
  if (!prefab.GetComponent<SpriteRenderer>()) throw std::runtime_error("轨迹预警未挂载精灵渲染器，请检查！");
}

// The sprite hangs from its top edge, so it reaches along its down axis.
void LayAlong(Transform& stripe, Vector3 direction) {
  // The pitch of 90 degrees lays the sprite flat and turns its down axis to the back. The look
  // rotation faces against the direction, so that back points along it.
  stripe.SetRotation(Quaternion::LookRotation(-direction.WithY(0)) * Quaternion::Euler(90, 0, 0));
  ExtensionMethods::SetPositionY(stripe, StripeHeight);
}

Tween Grow(SceneObject& stripe, float width, float length, float time) {
  const Ref<SpriteRenderer> sprite = stripe.GetComponent<SpriteRenderer>();
  // The length starts at zero, or a reused stripe would show its last one until the tween first
  // writes.
  sprite->Size = {width, 0};
  const auto resize = [sprite](float grown) { sprite->Size.y = grown; };
  // With a time of 1 the full length is reached at 0.7 seconds. The sprite is also passed as the
  // tween's target.
  return stripe.GetOrAddComponent<GrowingStripe>()->Growth =
             Tweens::Between(0, length, GrowingShare * time, resize, sprite);
}

}  // namespace

namespace ActionHelper {

Ref<SceneObject> CreatTrajectoryWarning(Ref<SceneObject> prefab, Vector3 start, Vector3 end, float width, float time,
                                        Callback<>) {
  RequireSprite(*prefab);
  const Ref<SceneObject> stripe = ObjectPool::Instance().GetObj(prefab);
  ExtensionMethods::ResetLocal(stripe->GetTransform(), true);
  // Height is dropped before measuring, so the length is that along the floor: from (0, 0, 0) to
  // (3, 2, 4) it is 5.
  const Vector3 way = (end - start).WithY(0);
  stripe->GetTransform().SetPosition(start);
  LayAlong(stripe->GetTransform(), way);
  Grow(*stripe, width, way.Magnitude(), time);
  return stripe;
}

Ref<SceneObject> CreatTrajectoryWarning(Ref<SceneObject> prefab, Ref<Transform> parent, float width, float length,
                                        Vector3 dir, float time, Callback<> onFinished) {
  RequireSprite(*prefab);
  const Ref<SceneObject> stripe = Instantiate(prefab, parent);
  ExtensionMethods::ResetLocal(stripe->GetTransform(), true);
  LayAlong(stripe->GetTransform(), dir);
  // The callback runs first and may destroy the stripe, hence the test before it is recycled.
  Grow(*stripe, width, length, time).OnComplete([stripe, onFinished] {
    onFinished();
    if (stripe) ObjectPool::Instance().RecycleObj(stripe);
  });
  return stripe;
}

void AICheckReflx(Ref<LineRenderer> lineRenderer, RaycastHit hit, Vector3 dir, int count, int idx) {
  // The hit passed in is tested as well, so a line that already ends at the player gets no bounce.
  for (; count >= 1 && !GameHelper::HitPlayer(hit); --count) {
    dir = Reflect(dir, hit.Normal);
    const std::optional<RaycastHit> next =
        Physics::Raycast({hit.Point, dir}, Physics::Unlimited, GameHelper::LayersOf(EndsOfLines));
    // A ray that meets nothing, or something that is neither a collider nor the player, ends the
    // line without a new point.
    if (!next || !(GameHelper::HitCollider(*next) || GameHelper::HitPlayer(*next))) return;
    hit = *next;
    // The count grows first, so that the new index exists. `idx` must be the last point: from
    // index 1 of 2 points, the next is index 2 of 3.
    lineRenderer->SetPointCount(lineRenderer->PointCount() + 1);
    lineRenderer->SetPoint(++idx, hit.Point);
  }
}

}  // namespace ActionHelper
