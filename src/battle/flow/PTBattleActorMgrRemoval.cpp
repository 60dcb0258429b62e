// Taking the dead out of the room, and telling when it is clear.
#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/attacks/DeathActions.h"
#include "battle/buffs/NPCActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/objects/traps/TrapSystem.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr float DyingHp = 0.01f;       // below it a monster only plays its death
constexpr float DestroyDelay = 0.05f;  // in which the listeners of its death still find it

// One that something else has destroyed counts as dead.
float HpOf(const Ref<Actor>& actor) { return actor ? actor->BattleProperty.HP : 0; }

// Rounding can leave any monster a trace of HP, and without a dying action nothing would end it.
bool PlaysItsDeath(const Ref<Actor>& monster) {
  const Ref<AIActor> fighter = monster.As<AIActor>();
  return HpOf(monster) > 0 && fighter && fighter->hasDeadAction;
}

// Once its dying action is over.
bool WillCallMinions(const Ref<Actor>& dying) { return dying && dying->GetComponent<CallMinionComponent>(); }

}  // namespace

void PTBattleActorMgr::Check() {
  const LevelType type = GetLevelType();
  if (type == LevelType::Normal || type == LevelType::Boss) EnemyStateCheck();
  if (type == LevelType::Event) NPCStateCheck();
}

void PTBattleActorMgr::EnemyStateCheck() {
  RemoveThoseDoneDying();
  TakeOutTheDead();
  if (hasTriggerMonster && triggerMonsters.empty()) {
    EventManager::QueueEvent(MonsterGroupDeadTriggerEvent());
    hasTriggerMonster = false;
  }
  if (MapIDtoEnemyActor.empty() && perDeadList.empty() && !IsWait) return PassLevel();
  if (CurrentWave >= 0 && CurrentWave + 1 < std::ssize(WaveEnemyIns) && GetWaveTargets().empty()) StartNextWaveEarly();
}

void PTBattleActorMgr::RemoveThoseDoneDying() {
  for (const Ref<Actor>& monster : Actors(perDeadList)) {
    if (HpOf(monster) > 0) continue;
    std::erase(perDeadList, monster);
    DestroyEnemy(monster);
  }
}

// A death may call new monsters, so the room is judged only after all have died.
void PTBattleActorMgr::TakeOutTheDead() {
  std::vector<std::pair<int, Ref<Actor>>> fallen;
  for (const auto& [id, monster] : MapIDtoEnemyActor) {
    if (HpOf(monster) < DyingHp) fallen.emplace_back(id, monster);
  }
  if (fallen.empty()) return;
  for (const auto& [id, monster] : fallen)
    PlaysItsDeath(monster) ? perDeadList.push_back(monster) : DestroyEnemy(monster);
  for (const auto& [id, monster] : fallen) MapIDtoEnemyActor.Remove(id);

  const auto hasFallen = [this](const Ref<Actor>& monster) {
    return !monster || !MapIDtoEnemyActor.Contains(monster->ID);
  };
  for (Actors& wave : WaveEnemyIns) std::erase_if(wave, hasFallen);
  std::erase_if(CallEnemyIns, hasFallen);
  std::erase_if(triggerMonsters, hasFallen);
  CheckDeadClear();
}

void PTBattleActorMgr::CheckDeadClear() {
  if (!MapIDtoEnemyActor.empty() || IsWait || std::ranges::any_of(perDeadList, WillCallMinions)) return;
  TrapSystem::Instance().CloseTraps();
  ProductSystem::Instance().RemoveAllBullets();
  if (PlayerActor) PlayerActor->bClearRoom = true;
}

// A room with nobody to visit is clear at once, or its door would stay shut.
void PTBattleActorMgr::NPCStateCheck() {
  if (isLevelPassed) return;
  for (const auto& [id, npc] : MapIDtoNPCActor) {
    if (npc && !npc->IsChated) return;
  }
  PassLevel();
}

void PTBattleActorMgr::PassLevel() {
  if (BattleUtils::BattleMgr->GetCurrentFsmState() != "CheckResult") return;
  isLevelPassed = true;
  BattleUtils::BattleMgr->BattleFSMEvent(PTBattleMgr::FSM_EVENT_ROOMCLEAR);
  ProductSystem::Instance().RemoveAllProducts();
}

void PTBattleActorMgr::DestroyEnemy(Ref<Actor> actor) {
  if (!actor) return;
  // A fault in its death must not keep it in the room.
  Guard([&] { actor->Dead(); }, "DestroyEnemy");
  DestroySoon(actor);
}

void PTBattleActorMgr::DestroySoon(Ref<Actor> enemy) {
  if (!enemy) return;
  lastDeadEnemyPos = enemy->GetTransform().Position();
  GameHelper::WaitSingle(DestroyDelay, {this, [this, enemy] {
                                          if (!enemy) return;
                                          Log::Info("Monster {0} removed", enemy->ID);
                                          enemy->Owner().Destroy();
                                        }});
}

void PTBattleActorMgr::DestroyAllEnemy() {
  for (const Ref<Actor>& enemy : MapIDtoEnemyActor.Values()) DestroyEnemy(enemy);
  ForgetEnemies();
}

void PTBattleActorMgr::DestroyAllEnemyWithClear() {
  Actors enemies = MapIDtoEnemyActor.Values();
  std::ranges::copy(std::exchange(perDeadList, {}), back_inserter(enemies));
  for (const Ref<Actor>& enemy : enemies) {
    if (!enemy) continue;
    enemy->Clear();
    EventManager::QueueEvent(AIActorDeadEvent(enemy.As<AIActor>(), true));
    DestroySoon(enemy);
  }
  ForgetEnemies();
}

void PTBattleActorMgr::ForgetEnemies() {
  MapIDtoEnemyActor.Clear();
  InitEnemyActorID.clear();
  WaveEnemyIns.clear();
  CallEnemyIns.clear();
  triggerMonsters.clear();
}

void PTBattleActorMgr::DestroyAllNPC() {
  for (const auto& [id, npc] : std::exchange(MapIDtoNPCActor, {})) {
    if (npc) npc->Owner().Destroy();
  }
}

void PTBattleActorMgr::DestroyPlayer() {
  if (!PlayerActor) return;
  PlayerActor->Dead();
  DestroyPlayerSoon();
}

void PTBattleActorMgr::DestroyPlayerWithClear() {
  if (!PlayerActor) return;
  PlayerActor->Clear();
  EventManager::QueueEvent(PlayerDeadEvent());
  DestroyPlayerSoon();
}

void PTBattleActorMgr::DestroyPlayerSoon() {
  GameHelper::WaitSingle(DestroyDelay, {this, [this] {
                                          if (PlayerActor) PlayerActor->Owner().Destroy();
                                          PlayerActor = nullptr;
                                        }});
}
