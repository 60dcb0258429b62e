#pragma once
// Who is in the battle, and where. Distances are along the floor unless said otherwise.
#include "battle/core/BattleEnums.h"
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

class AIActor;
class Actor;
class PlayerActor;
struct SkillTimeLable;

namespace GameHelper {

// A test scene's mecha, or else the battle's, or none.
engine::Ref<PlayerActor> Player();
// Calls it only while there is a player.
void PlayerLiveAction(engine::Callback<> call);
void PlayerToTarget(engine::Ref<engine::SceneObject> target);
// Of the main weapon; infinite without one, or when its range is not positive.
float GetCurrentAttackRange();
// No value without a player. A weapon that is no bullet emitter claims every name.
engine::Optional<bool> IsBulletFromNormalAttack(const std::string& hitBulletName);
// None when the player has no such skill, or it is written in code or has no timing.
engine::Optional<SkillTimeLable> GetCurSkillTIme(SkillType type);

// The monsters that can be hit now; none outside a battle.
std::vector<engine::Ref<Actor>> ActiveEnemies();
// The player or one of those; otherwise none, with a warning.
engine::Ref<Actor> GetActiveActorByID(int insID);
// The nearest other one within that distance in space; of equally near ones the first.
engine::Ref<engine::SceneObject> FindNextEnemy(engine::Ref<engine::SceneObject> currentAI, float nextTargetRange);
// The same from a point. Finding none, it queues BattleFindActiveEnemyEvent.
engine::Ref<engine::SceneObject> FindNextEnemy(engine::Vector3 pos, SkillType type, float nextTargetRange);
// Those whose capsule reaches into the circle; with `cutStatic` only those that can be pushed.
std::vector<engine::Ref<AIActor>> GetAIWithInRange(engine::Vector3 center, float range, bool cutStatic);
// Without a capsule there is an error, and no value.
engine::Optional<float> GetAIActorSizeRadius(engine::Ref<AIActor> actor);
// Also of a monster that has died in this room.
bool IsIdFromEnemy(int insID);
bool IsBoss(int id);
// The template that marks where a shot of the actor with that id will land. A boss's circle moves.
engine::Ref<engine::SceneObject> GetPointDownEffectPrefab(int id, WarningEffectType type);

engine::Vector3 GetMapCenterPoint(float height);
engine::Optional<int> GetAgenTypeIDByName(const std::string& agentTypeName);

// Both ignore an object without a tree.
void SetBehaviorTreeProp(engine::Ref<engine::SceneObject> target, const std::string& propName, const engine::Value& v);
engine::Value GetBehaviorTreeProp(engine::Ref<engine::SceneObject> target, const std::string& propName);

}  // namespace GameHelper

namespace ExtensionMethods {

// A place on the ground `range` away, at which the current room has space for a circle of that radius. False and zero
// after 30 draws in vain.
bool RandomPointOnXZCircle(engine::Vector3 center, float range, engine::Vector3& result, float circle);

}  // namespace ExtensionMethods
