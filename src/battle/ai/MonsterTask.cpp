#include "battle/ai/MonsterTask.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "framework/game/motion/NavOperations.h"

using namespace engine;

PTRoomCtrl& MonsterTask::Room() { return *BattleUtils::BattleMgr->CurRoomCtrl; }

Vector3 MonsterTask::PlayerPosition() const {
  const Ref<PlayerActor> player = GameHelper::Player();
  return player ? player->GetTransform().Position() : Position();
}

float MonsterTask::PlayerRadius() {
  const Ref<PlayerActor> player = GameHelper::Player();
  return player ? player->Radius() : 0;
}

Vector3 MonsterTask::SpawnPosition() const { return Monster() ? Monster()->creatPos : Position(); }

std::optional<float> MonsterTask::SizeRadius() const {
  if (!Monster()) return std::nullopt;
  const Optional<float> radius = GameHelper::GetAIActorSizeRadius(Monster());
  return radius ? std::optional(*radius) : std::nullopt;
}

std::optional<float> MonsterTask::RateFor(float speed) const {
  const float own = OwnActor()->BattleProperty.MoveSpeed();
  return own > 0 && speed > 0 ? std::optional(speed / own) : std::nullopt;
}

void MonsterTask::HaltAgent() const {
  if (const Ref<NavAgent> agent = GetComponent<NavAgent>()) ExtensionMethods::StopAgent(agent);
}

SceneObject& MonsterTask::FillWithOwner(SharedObject& object) const {
  if (!*object) object.Set(Owner());
  return **object;
}

DESCRIBE(MonsterTask) { type.Inherits<ActorTask>(); }
