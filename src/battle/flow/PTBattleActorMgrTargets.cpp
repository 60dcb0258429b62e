// The searches for targets. Of equally good ones the first counts, except in a chain.
#include "battle/actors/PlayerActor.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/special/FlameSpraySystem.h"

using namespace engine;
using Actors = PTBattleActorMgr::Actors;

namespace {

constexpr float SightHeight = 1.2f;

Vector3 PlaceOf(const Ref<Actor>& actor) { return actor->GetTransform().Position(); }

// The candidates that `accepts(candidate, distance)`, the nearest first.
template <class F>
Actors NearestFirst(const Actors& candidates, Vector3 point, F accepts) {
  std::vector<std::pair<float, Ref<Actor>>> found;
  for (const Ref<Actor>& candidate : candidates) {
    if (!candidate) continue;
    const float distance = Distance(PlaceOf(candidate), point);
    if (accepts(*candidate, distance)) found.emplace_back(distance, candidate);
  }
  std::ranges::stable_sort(found, {}, [](const auto& entry) { return entry.first; });
  Actors ordered;
  for (const auto& [distance, actor] : found) ordered.push_back(actor);
  return ordered;
}

}  // namespace

Ref<Actor> PTBattleActorMgr::GetActorWithResId(int resId) const {
  for (const auto& [id, enemy] : MapIDtoEnemyActor) {
    if (enemy && enemy->ResId == resId) return enemy;
  }
  return nullptr;
}

Ref<Actor> PTBattleActorMgr::GetActirWithId(int id) const { return MapIDtoEnemyActor.ValueOr(id); }

Actors PTBattleActorMgr::GetWaveTargets(int wave) const {
  const int last = wave == TheCurrentWave ? CurrentWave : wave;
  Actors targets;
  const auto add = [&](const Actors& actors) {
    std::ranges::copy_if(actors, back_inserter(targets), [](const Ref<Actor>& actor) { return bool(actor); });
  };
  for (int i = 0; i <= last && i < std::ssize(WaveEnemyIns); ++i) add(WaveEnemyIns[i]);
  add(CallEnemyIns);
  return targets;
}

Actors PTBattleActorMgr::GetCurrentActiveEnemy() const {
  return WaveEnemyIns.empty() ? Actors() : GetWaveTargets(bEnemyBirthing ? CurrentWave - 1 : CurrentWave);
}

Ref<SceneObject> PTBattleActorMgr::FindLatestEnemyFromPlayer(Actors* candidates, bool isIgnoreOcclusion) {
  if (!PlayerActor) return minDistanceObj = nullptr;
  const Vector3 player = PlaceOf(PlayerActor);
  const float range = GameHelper::GetCurrentAttackRange();
  const auto isInReach = [range](Actor& enemy, float distance) {
    return distance <= range + enemy.Radius() && !enemy.Cloaking();
  };
  const Actors inReach = NearestFirst(candidates ? *candidates : GetCurrentActiveEnemy(), player, isInReach);
  if (isIgnoreOcclusion) return minDistanceObj = inReach.empty() ? nullptr : &inReach.front()->Owner();
  return FirstInSight(inReach, player, candidates) ? minDistanceObj : FindLatestEnemyFromPlayer(nullptr, true);
}

Ref<SceneObject> PTBattleActorMgr::FindLatestEnemyFromPoint(Vector3 center, float range, Ref<SceneObject> ignored,
                                                            Actors* candidates) {
  const auto isInReach = [&](Actor& enemy, float distance) {
    return distance <= range && (candidates || &enemy.Owner() != ignored.Get());
  };
  return FirstInSight(NearestFirst(candidates ? *candidates : GetCurrentActiveEnemy(), center.WithY(0), isInReach),
                      center, candidates);
}

Ref<SceneObject> PTBattleActorMgr::FirstInSight(const Actors& enemies, Vector3 eye, Actors* candidates) {
  for (const Ref<Actor>& enemy : enemies) {
    if (!IsEnemyOcclused(enemy->Owner(), eye)) return minDistanceObj = enemy->Owner();
    if (candidates) std::erase(*candidates, enemy);
  }
  return minDistanceObj = nullptr;
}

bool PTBattleActorMgr::IsEnemyOcclused(Ref<SceneObject> enemy, Vector3 center) const {
  if (!enemy) return false;
  const Vector3 direction = (enemy->GetTransform().Position() - center).WithY(0);
  const GameHelper::OptionalHit first = GameHelper::CheckRaycast(
      center.WithY(SightHeight), direction, {ObjectType::Enemy, ObjectType::GroundBox, ObjectType::Collider}, 0, 1);
  return !first || !GameHelper::HitEnemy(*first);
}

Actors PTBattleActorMgr::FindRangeEnemysFromPlayer() const {
  return PlayerActor ? FindRangeEnemysFromPoint(PlaceOf(PlayerActor), GameHelper::GetCurrentAttackRange()) : Actors();
}

Actors PTBattleActorMgr::FindRangeEnemysFromPoint(Vector3 center, float range) const {
  Actors enemies = GetCurrentActiveEnemy();
  std::erase_if(enemies,
                [&](const Ref<Actor>& enemy) { return enemy->Cloaking() || Distance(PlaceOf(enemy), center) > range; });
  return enemies;
}

Ref<Actor> PTBattleActorMgr::FindHpMaxEnemy() const {
  const Actors enemies = GetCurrentActiveEnemy();
  const auto strongest = std::ranges::max_element(enemies, {}, [](auto& enemy) { return enemy->BattleProperty.HP; });
  return strongest == enemies.end() ? nullptr : *strongest;
}

Actors PTBattleActorMgr::FindEnemysToLink(Ref<Actor> start, float range) const {
  Actors chain{start};
  LinkEnemysWithRange(chain, PlaceOf(start), range);
  return chain;
}

void PTBattleActorMgr::LinkEnemysWithRange(Actors& chain, Vector3 center, float range) const {
  Actors free = GetCurrentActiveEnemy();
  std::erase_if(free, [&](const Ref<Actor>& enemy) { return std::ranges::count(chain, enemy) > 0; });
  for (;;) {
    auto next = free.end();
    float least = range;
    for (auto enemy = free.begin(); enemy != free.end(); ++enemy) {
      const float gap = (PlaceOf(*enemy) - center).WithY(0).Magnitude() - (*enemy)->Radius();
      if (gap > least) continue;
      least = gap;
      next = enemy;
    }
    if (next == free.end()) return;
    center = PlaceOf(*next);
    chain.push_back(*next);
    free.erase(next);
  }
}

bool PTBattleActorMgr::IsPlayerThroughWeapon() const {
  const Ref<Weapon> weapon = PlayerActor ? PlayerActor->MainWeapon() : nullptr;
  if (!weapon) return false;
  const Ref<ShooterSystem> emitter = weapon->Shooter.As<ShooterSystem>();
  return emitter ? emitter->TrajectoryType == TrajectoryType::Parabola : bool(weapon->Shooter.As<FlameSpraySystem>());
}

void PTBattleActorMgr::SetLookedTargetAI(int id) {
  if (CurrentLookedOnEnemy.empty()) CurrentLookedOnEnemy.emplace_back();
  CurrentLookedOnEnemy.front() = id;
}

void PTBattleActorMgr::RemoveLookedTargetAI() { CurrentLookedOnEnemy.clear(); }
