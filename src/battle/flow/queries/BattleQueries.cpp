/*
 * Answers questions about the running battle from the actor manager, the player's components, the
 * skill system and the static configuration, and keeps no state of its own. Enemy searches start
 * from ActiveEnemies, which drops empty entries so that the loops can dereference each actor
 * unchecked; both FindNextEnemy overloads then share NearestOf and differ in whom they leave out.
 * Functions that have a result for "no battle" or "no player" check for it, while PlayerToTarget
 * and GetMapCenterPoint need the player or the room to exist. The describe blocks at the end of
 * each namespace register the functions by address.
 */
#include "battle/flow/queries/BattleQueries.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/ActorTest.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/skills/SkillConfig.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "battle/weapons/skills/Skills.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/NavSettings.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/motion/NavOperations.h"

using namespace engine;
using BattleUtils::ActorMgr;

namespace GameHelper {
namespace {

// Compares squared distances, which spares the root. The range is inclusive, and an infinite one
// admits everybody, since no finite square exceeds infinity. With range 5 and enemies at 3 and 4,
// the first sets `least` to 9 and the second is skipped because 16 >= 9.
template <class Predicate>
Ref<SceneObject> NearestOf(const std::vector<Ref<Actor>>& enemies, Vector3 from, float range, Predicate isExcluded) {
  Ref<SceneObject> nearest;
  float least = INFINITY;
  for (const Ref<Actor>& enemy : enemies) {
    if (isExcluded(enemy->Owner())) continue;
    const float squared = (enemy->GetTransform().Position() - from).SqrMagnitude();
    if (squared > range * range || squared >= least) continue;
    least = squared;
    nearest = enemy->Owner();
  }
  return nearest;
}

// Goes by InitAIState alone: these two values rule a monster out, every other value lets it be
// pushed.
bool CanBePushed(const AIActor& enemy) {
  return enemy.InitAIState != ActorState::CanHitRecoverCannotRepel && enemy.InitAIState != ActorState::SuperArmor;
}

}  // namespace

// While ActorTest has an instance its answer is final: if that object carries no PlayerActor the
// result is none, and the battle's player is not tried.
Ref<PlayerActor> Player() {
  if (ActorTest::Instance) return ActorTest::Instance->GetComponent<PlayerActor>();
  return ActorMgr ? ActorMgr->PlayerActor : nullptr;
}

void PlayerLiveAction(Callback<> call) {
  if (Player()) call();
}

// Player() is dereferenced unchecked, so call this only while there is a player, for example
// through PlayerLiveAction.
void PlayerToTarget(Ref<SceneObject> target) {
  Transform& player = Player()->GetTransform();
  player.SetForward(ExtensionMethods::GetOffsetXZ(player, target->GetTransform()));
}

// Asks the actor manager directly and not Player(), so a test scene's mecha does not count here.
float GetCurrentAttackRange() {
  const Ref<PlayerActor> player = ActorMgr ? ActorMgr->PlayerActor : nullptr;
  const Ref<Weapon> weapon = player ? player->MainWeapon() : nullptr;
  return weapon && weapon->Property.attackRange() > 0 ? weapon->Property.attackRange() : INFINITY;
}

Optional<bool> IsBulletFromNormalAttack(const std::string& hitBulletName) {
  const Ref<PlayerActor> player = Player();
  if (!player) return std::nullopt;
  // With a player but no weapons this is false, not empty. An emitter without a prefab matches no
  // name.
  return std::ranges::any_of(player->CurWeapons, [&](const Ref<Weapon>& weapon) {
    const Ref<ShooterSystem> emitter = weapon->Shooter.As<ShooterSystem>();
    return !emitter || (emitter->BulletPrefab && emitter->BulletPrefab->Name() == hitBulletName);
  });
}

Optional<SkillTimeLable> GetCurSkillTIme(SkillType type) {
  // An absent skill and one that is no SkillInfoBase both come out of the cast as null. Otherwise
  // its skillIndexID is the key to the timing.
  const Ref<SkillInfoBase> skill = SkillSystem::Instance().PlayerSkillGroup.ValueOr(type).As<SkillInfoBase>();
  if (!skill) return std::nullopt;
  return StaticDataUtils::Instance()->SkillConfig->GetSkillTime(skill->skillIndexID);
}

std::vector<Ref<Actor>> ActiveEnemies() {
  if (!ActorMgr) return {};
  std::vector<Ref<Actor>> enemies = ActorMgr->GetCurrentActiveEnemy();
  // This erases from a local copy, so the manager's list keeps its entries.
  std::erase(enemies, nullptr);
  return enemies;
}

Ref<Actor> GetActiveActorByID(int insID) {
  if (const Ref<PlayerActor> player = Player(); player && player->ID == insID) return player;
  for (const Ref<Actor>& enemy : ActiveEnemies()) {
    if (enemy->ID == insID) return enemy;
  }
  Log::Warning("当前场上不存在ID为{0}角色", insID);
  return nullptr;
}

// The searcher is excluded by identity; at distance 0 from itself it would otherwise win every
// search.
Ref<SceneObject> FindNextEnemy(Ref<SceneObject> currentAI, float nextTargetRange) {
  return NearestOf(ActiveEnemies(), currentAI->GetTransform().Position(), nextTargetRange,
                   [&](const SceneObject& enemy) { return currentAI == &enemy; });
}

Ref<SceneObject> FindNextEnemy(Vector3 pos, SkillType type, float nextTargetRange) {
  const std::vector<Ref<Actor>> enemies = ActiveEnemies();
  // There is no object to exclude here, so whoever stands at the starting point is left out by
  // position. Otherwise the enemy just hit would be found again at distance 0.
  const Ref<SceneObject> next = NearestOf(enemies, pos, nextTargetRange, [&](const SceneObject& enemy) {
    return Approximately(enemy.GetTransform().Position(), pos);
  });
  if (next) return next;
  // True only when nobody is active while the manager still maps enemies. With two active enemies
  // out of range it is false; with none active and three mapped it is true.
  const bool someAreToCome = enemies.empty() && ActorMgr && !ActorMgr->MapIDtoEnemyActor.empty();
  EventManager::QueueEvent(BattleFindActiveEnemyEvent(someAreToCome, type));
  return nullptr;
}

std::vector<Ref<AIActor>> GetAIWithInRange(Vector3 center, float range, bool cutStatic) {
  std::vector<Ref<AIActor>> within;
  for (const Ref<Actor>& actor : ActiveEnemies()) {
    const Ref<AIActor> enemy = actor.As<AIActor>();
    // The push test comes before the capsule lookup, so an excluded monster causes no error about
    // a missing capsule.
    if (!enemy || (cutStatic && !CanBePushed(*enemy))) continue;
    const Optional<float> radius = GetAIActorSizeRadius(enemy);
    // Touching from outside is not enough. With radius 0.5 and range 3, a monster 3.4 away on the
    // floor is in, and one at 3.5 is out. One without a capsule is left out after the error.
    if (radius && Distance(enemy->GetTransform().Position().XZ(), center.XZ()) < *radius + range)
      within.push_back(enemy);
  }
  return within;
}

Optional<float> GetAIActorSizeRadius(Ref<AIActor> actor) {
  if (const auto capsule = actor->GetComponentInChildren<CapsuleCollider>()) return capsule->Radius();
  Log::Error("角色{0}未找到胶囊碰撞体！", actor->Owner().Name());
  return std::nullopt;
}

bool IsIdFromEnemy(int insID) { return ActorMgr && std::ranges::count(ActorMgr->InitEnemyActorID, insID) > 0; }

// An id the manager does not map counts as no boss.
bool IsBoss(int id) {
  const Ref<Actor> enemy = ActorMgr ? ActorMgr->MapIDtoEnemyActor.ValueOr(id) : nullptr;
  return enemy && enemy->isBoss;
}

Ref<SceneObject> GetPointDownEffectPrefab(int id, WarningEffectType type) {
  const EffectConfig& effects = *StaticDataUtils::Instance()->EffectConfigData;
  // The cross takes precedence, so for that type the id is not looked up.
  if (type == WarningEffectType::CrossEffect) return effects.rangeCrossEffect;
  return IsBoss(id) ? effects.moveCircleEffect : effects.rangeCircleEffect;
}

// Takes the room to be centred on x = 0 and to start at z = 0: a length of 20 gives z = 10. The
// battle manager and its current room must exist.
Vector3 GetMapCenterPoint(float height) { return {0, height, BattleUtils::BattleMgr->CurRoomCtrl->roomLength * 0.5f}; }

Optional<int> GetAgenTypeIDByName(const std::string& agentTypeName) {
  for (const NavSettings& agent : NavSettings::AgentTypes()) {
    if (agent.Name == agentTypeName) return agent.AgentTypeId;
  }
  return std::nullopt;
}

void SetBehaviorTreeProp(Ref<SceneObject> target, const std::string& propName, const Value& v) {
  if (const auto tree = target->GetComponent<BehaviorTree>()) tree->SetVariable(propName, v);
}

Value GetBehaviorTreeProp(Ref<SceneObject> target, const std::string& propName) {
  const auto tree = target->GetComponent<BehaviorTree>();
  return tree ? tree->GetVariable(propName) : Value();
}

// FindNextEnemy is overloaded, so its bare address would be ambiguous; each overload is picked by
// its signature.
DESCRIBE_NAMESPACE(GameHelper) {
  type.Properties<&Player>()
      .Methods<&PlayerLiveAction, &PlayerToTarget, &GetCurrentAttackRange, &IsBulletFromNormalAttack, &GetCurSkillTIme,
               &GetActiveActorByID, Overload<Ref<SceneObject>(Ref<SceneObject>, float)>(&FindNextEnemy),
               Overload<Ref<SceneObject>(Vector3, SkillType, float)>(&FindNextEnemy), &GetAIWithInRange,
               &GetAIActorSizeRadius, &IsIdFromEnemy, &IsBoss, &GetPointDownEffectPrefab, &GetMapCenterPoint,
               &GetAgenTypeIDByName, &SetBehaviorTreeProp, &GetBehaviorTreeProp>();
}

}  // namespace GameHelper

namespace ExtensionMethods {

bool RandomPointOnXZCircle(Vector3 center, float range, Vector3& result, float circle) {
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  return DrawPlace(result, [&] {
    // The draw comes from a square and is then normalized, so the place lies exactly `range` away,
    // though diagonal directions come up somewhat more often. From centre (1, 2, 1) with range 5,
    // the direction (0.6, 0, 0.8) gives (4, 0, 5).
    const Vector3 direction{Random::Range(-1.0f, 1.0f), 0, Random::Range(-1.0f, 1.0f)};
    const Vector3 place = center.WithY(0) + direction.Normalized() * range;
    // Vector3::Infinite marks a failed draw for DrawPlace. Without a current room every draw
    // fails.
    return room && room->CheckPointIsOnMap(place.x, place.z, circle) ? place : Vector3::Infinite;
  });
}

DESCRIBE_NAMESPACE(ExtensionMethods) { type.Extensions<&RandomPointOnXZCircle>(); }

}  // namespace ExtensionMethods
