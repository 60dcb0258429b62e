/*
 * Lets a monster call others, either placed in the room after a delay or thrown there in an arc.
 * EnemyCallMinionList checks each id against SummonLimit and then repeats EnemyCallMinion until a
 * draw succeeds; that one has the actor manager create the monster, may register it with
 * SummonedSystem, and leaves its appearance to CallEnemy. CallOneSummoned is a separate path that
 * takes its object from the pool. The calls through ActorMgr need a running battle.
 */
#include "battle/flow/queries/Minions.h"

#include "battle/actors/Actor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/Probes.h"
#include "battle/weapons/Summoned.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/Tweens.h"
#include "framework/game/extensions/Numbers.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/motion/NavOperations.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"
#include "framework/game/values/Geometry.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;
using BattleUtils::ActorMgr;

// Applies only to the GiveUpSummoned action. With Most 3, two living summons of that name still
// allow another, and three do not.
bool SummonLimit::GivesUp() const {
  return AtMost == ReachMaxSummonedCountAction::GiveUpSummoned &&
         std::ssize(SummonedSystem::Instance().GetSummonedsByName(MasterId, Kind)) >= Most;
}

void SummonLimit::Add(Ref<Summoned> summoned) const {
  // Registration comes first, so that the check below already finds the new summon in the master's
  // list.
  SummonedSystem::Instance().AddSummoned(MasterId, summoned);
  if (AtMost == ReachMaxSummonedCountAction::TriggerFirstSummoned)
    SummonedSystem::Instance().CheckAutoTrigger(MasterId, Kind, Most);
}

namespace GameHelper {
namespace {

constexpr int MostDraws = 100;
// The height at which drawn places and the ends of throws are set, whatever height the target had.
constexpr float LandingHeight = 0.3f;

}  // namespace

std::optional<Vector3> DrawCallPlace(Vector3 center, float range) {
  const Vector3 point = center + ExtensionMethods::GetV3FromV2(Random::InsideUnitCircle() * range);
  if (!ExtensionMethods::IsPointOnNavMesh(point)) return std::nullopt;
  // A single ray from height 5 straight down. Only an obstacle as the first hit rejects the place;
  // a GroundBox there does not.
  const OptionalHit below = CheckCollider(point.WithY(5), Vector3::Down, 1, false, 1);
  if (below && ExtensionMethods::GetTagType(below->Owner()) == ObjectType::Collider) return std::nullopt;
  Log::Info("随机到的召唤点{0}无障碍物 ，符合召唤条件，即将执行召唤行为！", point);
  return point;
}

void EnemyCallMinionList(const std::vector<int>& monsterIdList, int enemyId, Vector3 pos, float range, float hpFactor,
                         float atkFactor, float height, int maxSummonedCount, float time,
                         ReachMaxSummonedCountAction maxSummonedCountAction) {
  for (const int monsterId : monsterIdList) {
    const MonsterResData* monster = ChapterSystem::MapMonsterIdToData.Find(monsterId);
    if (!monster || !monster->aiPrefab) {
      Log::Error("there is no monster {0} to call", monsterId);
      // An unknown monster costs just its own place in the list, whereas a reached limit below
      // ends the whole call, including later ids of other kinds.
      continue;
    }
    if (SummonLimit{enemyId, monster->aiPrefab->Name(), maxSummonedCount, maxSummonedCountAction}.GivesUp()) return;
    for (int draw = 0; draw < MostDraws; ++draw) {
      // False can mean an unwalkable draw or that the manager created no monster; both lead to
      // another try.
      if (EnemyCallMinion(monsterId, enemyId, pos, range, hpFactor, atkFactor, height, maxSummonedCount, time,
                          maxSummonedCountAction))
        break;
    }
  }
}

bool EnemyCallMinion(int monsterId, int enemyId, Vector3 pos, float range, float hpFactor, float atkFactor,
                     float height, int maxSummonedCount, float time,
                     ReachMaxSummonedCountAction maxSummonedCountAction) {
  // The flat draw is laid onto the floor plane. This place decides whether the call succeeds, even
  // when the minion later appears at `pos`.
  const Vector3 drawn = pos + ExtensionMethods::GetV3FromV2(Random::InsideUnitCircle() * range);
  if (!ExtensionMethods::IsPointOnNavMesh(drawn)) return false;
  Log::Info("随机到的召唤点{0}无障碍物 ，符合召唤条件，即将执行召唤行为！", pos.ToString());

  const Ref<Actor> minion = ActorMgr->CallEnemyOne(monsterId, pos, hpFactor, atkFactor, false, true);
  if (!minion) return false;
  const Ref<Summoned> summoned = minion->Owner().GetOrAddComponent<Summoned>();
  // Either value at zero selects the counted path. This branch returns before the registration, so
  // the limit does not see its minions.
  if (height != 0 && time != 0) {
    CallEnemy(minion->Owner(), drawn.WithY(LandingHeight));
    return true;
  }
  SummonLimit{enemyId, minion->name, maxSummonedCount, maxSummonedCountAction}.Add(summoned);
  CallEnemy(minion->Owner(), minion->GetTransform().Position());
  return true;
}

void CallEnemy(Ref<SceneObject> ins, Vector3 targetPos) {
  ins->SetActive(false);
  ActorMgr->PlayAiCallCreatEffect(targetPos);
  // Captures copies, because it runs after this function has returned. The position is set before
  // the object is activated, so it does not show up at its old place first.
  const auto appear = [ins, targetPos] {
    ins->GetTransform().SetPosition(targetPos);
    ins->SetActive(true);
  };
  Wait(ActorMgr->AICallDelay, {ins.Get(), appear});
}

Ref<SceneObject> CallOneSummoned(Ref<SceneObject> prefab, Vector3 startPos, Vector3 targetPos, float height, float time,
                                 int monsterId) {
  const Ref<SceneObject> ins = ObjectPool::Instance().GetObj(prefab);
  ins->GetTransform().SetPosition(startPos);
  // The height difference is dropped so that the object stays upright while facing its target.
  ins->GetTransform().SetForward((targetPos - startPos).WithY(0).Normalized());
  // A pooled object may have served another master, so position, facing and master are set on
  // every use.
  ins->GetOrAddComponent<Summoned>()->Init(monsterId);
  const Vector3 end = targetPos.WithY(LandingHeight);
  // The tween runs t from 0 to 1 over `time`, and Parabola turns it into a place between the start
  // and the landing point.
  Tweens::Between(
      0, 1, time, [=](float t) { ins->GetTransform().SetPosition(Parabola(startPos, end, height, t)); }, ins);
  return ins;
}

DESCRIBE_NAMESPACE(GameHelper) { type.Methods<&EnemyCallMinionList, &EnemyCallMinion, &CallEnemy, &CallOneSummoned>(); }

}  // namespace GameHelper
