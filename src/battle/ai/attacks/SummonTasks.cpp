#include "battle/ai/attacks/SummonTasks.h"

#include "battle/actors/AIActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/SteleStructure.h"
#include "battle/weapons/bullets/Movers.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tweens.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/values/Geometry.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;

namespace {

constexpr int NearDraws = 7, FarDraws = 100;
constexpr float LandingHeight = 0.3f;
constexpr const char* RingName = "SteleParent";

}  // namespace

void CallMinion::Begin() {
  const MonsterResData* row = ChapterSystem::MapMonsterIdToData.Find(*monsterResId);
  if (!Monster() || !row || !row->aiPrefab) return;
  const SummonLimit limit{Monster()->ID, row->aiPrefab->Name(), *maxSummonedCount, maxSummonedCountAction};
  if (limit.GivesUp()) return;
  KeepRunning();

  const std::optional<Vector3> place = FindPlace();
  const Ref<Actor> minion =
      place ? BattleUtils::ActorMgr->CallEnemyOne(*monsterResId, *place, *hpFactor, *atkFactor, false, true) : nullptr;
  if (!minion) return;
  limit.Add(minion->Owner().GetOrAddComponent<Summoned>());
  const bool drops = *time != 0 && *height != 0;
  GameHelper::CallEnemy(minion->Owner(), drops ? place->WithY(LandingHeight) : minion->GetTransform().Position());
}

std::optional<Vector3> CallMinion::FindPlace() const {
  const Vector3 center = CallCenterOf(callCenter, Position());
  for (int draw = 0; draw < FarDraws; ++draw) {
    if (const auto place = GameHelper::DrawCallPlace(center, *callRadius * (draw < NearDraws ? 1 : 1.5f))) return place;
  }
  return std::nullopt;
}

void ShootSummonedWithPos::Begin() {
  if (!Monster() || !TargetSummonedPrefab) return;
  const SummonLimit limit{Monster()->ID, TargetSummonedPrefab->Name(), *MaxSummonedCount, MaxSummonedCountAction};
  if (limit.GivesUp()) return;

  const Ref<Summoned> summon =
      ObjectPool::Instance().GetObj(TargetSummonedPrefab, nullptr)->GetOrAddComponent<Summoned>();
  const Vector3 start = Position(), end = TargetPos->WithY(LandingHeight);
  summon->GetTransform().SetPosition(start);
  summon->GetTransform().SetForward(FlatDirectionTo(end));
  if (*Time == 0 || *Height == 0) return limit.Add(summon);

  const auto fly = [=, peak = *Height](float t) {
    summon->GetTransform().SetPosition(GameHelper::Parabola(start, end, peak, t));
  };
  Tweens::Between(0, 1, *Time, fly, summon).OnComplete([limit, summon] {
    if (GameHelper::GetActiveActorByID(limit.MasterId) || !summon->OnMasterDead()) limit.Add(summon);
  });
}

void CreatCircleSummoned::Begin() {
  members.Edit().clear();
  const std::optional<float> size = SizeRadius();
  if (!size || !*TargetSummonedPrefab || *SummonedCount < 1) return;

  Ref<SceneObject> ring = Scenes::Find(RingName);
  if (!ring) ring = SceneObject::Create(RingName);
  ExtensionMethods::DestroyChildren(ring->GetTransform());
  ring->GetOrAddComponent<PlanetComponent>()->Set(Owner(), *RotateSpeed);
  const int step = 360 / *SummonedCount;
  for (int index = 0; index < *SummonedCount; ++index) AddMember(ring->GetTransform(), *size + *Radius, index * step);
}

void CreatCircleSummoned::AddMember(Transform& ring, float distance, int degrees) {
  const Ref<SceneObject> member = Instantiate(*TargetSummonedPrefab, ring);
  const Vector3 outward = Quaternion::AngleAxis(static_cast<float>(degrees), Vector3::Up) * ring.Forward();
  member->GetTransform().SetPosition(ring.Position().WithY(*Height) + outward * distance);
  member->GetTransform().SetForward(outward.WithY(0));
  if (const Ref<IDamage> damage = member->GetComponent<IDamage>())
    damage->SetHitDamage(Truncate(Monster()->BattleProperty.Atk()));
  SummonedSystem::Instance().AddSummoned(Monster()->ID, member->GetOrAddComponent<Summoned>());
  members.Edit().push_back(member);
}

void CircleSummonedBreathing::Begin() {
  if (!Monster() || !*TargetSummonedPrefab) return;
  const std::vector<Ref<Summoned>> ring =
      SummonedSystem::Instance().GetSummonedsByName(Monster()->ID, (*TargetSummonedPrefab)->Name());
  const Ref<ICircleUnit> first = ring.empty() ? nullptr : ring.front()->GetComponent<ICircleUnit>();
  if (!first) return;
  KeepRunning();
  PulseSpeed(first->RotateSpeed);
  for (const Ref<Summoned>& member : ring) PulseRadius(*member, first->RotateSpeed);
}

void CircleSummonedBreathing::PulseSpeed(float restingSpeed) {
  const Ref<SceneObject> ring = Scenes::Find(RingName);
  const Ref<PlanetComponent> orbit = ring ? ring->GetComponent<PlanetComponent>() : nullptr;
  if (!orbit) return;
  const auto turn = [orbit](float speed) { orbit->RotateSpeed = speed; };
  const Tween tween = Tweens::Between(orbit->RotateSpeed, restingSpeed * (1 + *rotateSpeedAddFactor),
                                      *BreathingCycle * 0.5f, turn, orbit);
  Pulse(speedCurve ? tween.SetEase(speedCurve->animationCurve) : tween);
}

void CircleSummonedBreathing::PulseRadius(Summoned& member, float restingSpeed) {
  const Vector3 rest = member.GetTransform().LocalPosition();
  ThisRun.OnRelease([member = Ref<Summoned>(member), rest, restingSpeed] {
    if (!member) return;
    member->GetTransform().SetLocalPosition(rest);
    if (const Ref<ICircleUnit> unit = member->GetComponent<ICircleUnit>()) {
      unit->RotateSpeed = restingSpeed;
      unit->RadiusSpeed = 0;
    }
  });
  Pulse(Tweens::LocalMove(member.GetTransform(), rest * (1 + *radiusAddFactor), *BreathingCycle * 0.5f));
}

void CircleSummonedBreathing::Pulse(Tween tween) {
  tween.SetLoops(-1, LoopType::Yoyo);
  ThisRun.OnRelease([tween] { tween.Kill(); });
}

void TriggerSummonedAction::Begin() {
  if (Monster() && *TargetSummonedPrefab)
    SummonedSystem::Instance().TriggerActionWithName(Monster()->ID, (*TargetSummonedPrefab)->Name());
}

DESCRIBE(CallMinion) {
  using T = CallMinion;
  type.Inherits<MonsterTask>()
      .Fields<&T::monsterResId, &T::callCenter, &T::callRadius, &T::atkFactor, &T::hpFactor, &T::height, &T::time,
              &T::maxSummonedCount, &T::maxSummonedCountAction>();
}

DESCRIBE(ShootSummonedWithPos) {
  using T = ShootSummonedWithPos;
  type.Inherits<MonsterTask>()
      .Fields<&T::TargetSummonedPrefab, &T::TargetPos, &T::Height, &T::Time, &T::MaxSummonedCount,
              &T::MaxSummonedCountAction>();
}

DESCRIBE(CreatCircleSummoned) {
  using T = CreatCircleSummoned;
  type.Inherits<MonsterTask>()
      .Fields<&T::TargetSummonedPrefab, &T::Height, &T::RotateSpeed, &T::Radius, &T::Time, &T::SummonedCount>()
      .Field<&T::members>("盾集合_写入");
}

DESCRIBE(CircleSummonedBreathing) {
  using T = CircleSummonedBreathing;
  type.Inherits<MonsterTask>()
      .Fields<&T::TargetSummonedPrefab, &T::BreathingCycle, &T::rotateSpeedAddFactor, &T::radiusAddFactor, &T::Time>()
      .Field<&T::speedCurve>("旋转速度动画曲线");
}

DESCRIBE(TriggerSummonedAction) { type.Inherits<MonsterTask>().Fields<&TriggerSummonedAction::TargetSummonedPrefab>(); }
