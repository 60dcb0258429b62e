#include "battle/ai/attacks/AimingLines.h"

#include "battle/actors/AIActor.h"
#include "battle/ai/ActionHelper.h"
#include "battle/flow/queries/Probes.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/LineRenderer.h"
#include "engine/render/materials/Material.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tweens.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

// Makes the texture repeat along the stripe, which begins at a length of 1, instead of stretching.
void TileAlong(SceneObject& stripe, float length, float width, float time) {
  static constexpr const char* Tiling = "_Tiling_Offset";
  const Ref<Renderer> renderer = stripe.GetComponentInChildren<Renderer>();
  if (!renderer || width == 0) return;
  const Ref<Material> material = renderer->OwnMaterial();
  const Vector4 first = material->GetVector(Tiling);
  const auto tile = [=](float grown) { material->SetVector(Tiling, {first.x, grown / width, first.z, first.w}); };
  Tweens::Between(1, length, time, tile, material);
}

}  // namespace

void AimingTask::ShowLines(const std::vector<Ref<SceneObject>>& muzzles, float aimingTime) {
  FillWithOwner(RotationObj);
  if (Monster() && Monster()->ActorProperty.AIAttackLineTime != 0) Time = Monster()->ActorProperty.AIAttackLineTime;
  if (aimingTime != 0) Time = aimingTime;
  const Ref<SceneObject> look = StaticDataUtils::Instance()->EffectConfigData->AIWarningLine;
  if (!look || Time <= 0) return;
  for (const Ref<SceneObject>& muzzle : muzzles) {
    const Ref<SceneObject> line = EffectSystem::Instance().PlayFromPrefab(look, GetTransform(), Time);
    const Ref<LineRenderer> renderer = line->GetComponentInChildren<LineRenderer>();
    // Until its ray hits something, it must not end where a pooled line ended before.
    if (muzzle && renderer) renderer->SetPoints(std::vector(2, muzzle->GetTransform().Position()));
    lines_.push_back({muzzle, renderer});
  }
}

TaskStatus AimingTask::Step() {
  if (Elapsed() > Time) return TaskStatus::Success;
  if (turns) OrOwner(RotationObj).GetTransform().SetForward(FlatDirectionTo(PlayerPosition()));
  for (const Line& line : lines_) {
    // A paused task outlasts its line, which may be another monster's by now.
    if (line.Muzzle && line.Renderer && line.Renderer->GetTransform().IsChildOf(GetTransform())) Draw(line);
  }
  return TaskStatus::Running;
}

void AimingTask::Draw(const Line& line) const {
  const Transform& muzzle = line.Muzzle->GetTransform();
  line.Renderer->SetPointCount(2);
  line.Renderer->SetPoint(0, muzzle.Position());
  const std::optional<RaycastHit> hit = Cast({muzzle.Position(), muzzle.Forward()});
  if (!hit || !(GameHelper::HitCollider(*hit) || GameHelper::HitPlayer(*hit))) return;
  line.Renderer->SetPoint(1, hit->Point);
  if (isShowReflex) ActionHelper::AICheckReflx(line.Renderer, *hit, muzzle.Forward(), *ReflexCount, 1);
}

std::optional<RaycastHit> AIAttackLine::Cast(const Ray& ray) const {
  return GameHelper::CheckRaycast(ray.Origin, ray.Direction, blockers, 1, 1);
}

void AIAttackLineList::Begin() {
  if (FirePos->empty()) FirePos.Edit().push_back(Owner());
  ShowLines(*FirePos, 0);
  if (*effect) EffectSystem::Instance().PlayFromInstance(*effect, 2);
}

std::optional<RaycastHit> AIAttackLineList::Cast(const Ray& ray) const {
  return GameHelper::CheckRaycast(ray.Origin, ray.Direction,
                                  {ObjectType::Player, ObjectType::Collider, ObjectType::GroundBox}, 1, 1);
}

void AISetAttackLine::Begin() {
  if (!*Prefab) return;
  const Ref<SceneObject> stripe = ObjectPool::Instance().GetObj(*Prefab);
  Transform& pose = stripe->GetTransform();
  const Vector3 way = (*EndPos - *StartPos).WithY(0);
  ExtensionMethods::ResetLocal(pose, true);
  pose.SetPosition(StartPos->WithY(0.1f));
  pose.SetForward(way);
  ExtensionMethods::SetLocalScaleX(pose, *Width);
  TileAlong(*stripe, way.Magnitude(), *Width, Time);
  Tweens::ScaleZ(pose, way.Magnitude(), Time).OnComplete([stripe] { ObjectPool::Instance().RecycleObj(stripe); });
}

void AIGetAttackLine::Begin() {
  Direction.Set((*TargetPos - *StartPos).WithY(0).Normalized());
  EndPos.Set(FindEnd());
  Distance.Set((*EndPos - *StartPos).WithY(0).Magnitude());
}

Vector3 AIGetAttackLine::FindEnd() const {
  for (const RaycastHit& hit : GameHelper::RaycastAll({StartPos->WithY(0.5f), *Direction}, true, Width, 1)) {
    if (hit.Distance > Length) return *StartPos + *Direction * Length;
    if (!IsPierce) break;
    if (!std::ranges::count(IgnoreTypes, ExtensionMethods::GetTagType(hit.Owner()))) return hit.Point;
  }
  return *TargetPos;
}

void AISetAttackSpirit::Begin() {
  if (!*FirePos || !*Prefab) return;
  const Transform& muzzle = (*FirePos)->GetTransform();
  const GameHelper::OptionalHit wall = GameHelper::CheckCollider(muzzle.Position(), muzzle.Forward(), 1, false, 1);
  if (!wall) return;
  EffectCtrl::ParkAfter(*ActionHelper::CreatTrajectoryWarning(*Prefab, muzzle.Position(), wall->Point, *Width, Time),
                        Delay);
}

DESCRIBE(AimingTask) {
  using T = AimingTask;
  type.Inherits<MonsterTask>().Fields<&T::RotationObj, &T::Time, &T::isShowReflex, &T::ReflexCount>();
}

DESCRIBE(AIAttackLine) {
  using T = AIAttackLine;
  type.Inherits<AimingTask>()
      .Fields<&T::FirePos>()
      .Field<&T::turns>("需要转向")
      .Field<&T::aimingTime>("瞄准时间")
      .Field<&T::blockers>("哪些东西会阻挡射线");
}

DESCRIBE(AIAttackLineList) {
  using T = AIAttackLineList;
  type.Inherits<AimingTask>().Fields<&T::FirePos, &T::effect>().Field<&T::turns>("需要旋转");
}

DESCRIBE(AISetAttackLine) {
  using T = AISetAttackLine;
  type.Inherits<MonsterTask>().Fields<&T::StartPos, &T::EndPos, &T::Width, &T::Prefab, &T::Time>();
}

DESCRIBE(AIGetAttackLine) {
  using T = AIGetAttackLine;
  type.Inherits<MonsterTask>()
      .Fields<&T::StartPos, &T::TargetPos, &T::Distance, &T::Direction, &T::EndPos, &T::Length, &T::Width,
              &T::IgnoreTypes, &T::IsPierce>();
}

DESCRIBE(AISetAttackSpirit) {
  using T = AISetAttackSpirit;
  type.Inherits<MonsterTask>().Fields<&T::FirePos, &T::Width, &T::Prefab, &T::Time, &T::Delay>();
}
