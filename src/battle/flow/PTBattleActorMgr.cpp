// Making the room's actors. Their waves, their removal and the searches have files of their own.
#include "battle/flow/PTBattleActorMgr.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/actors/gauges/PopupStateSystem.h"
#include "battle/actors/gauges/UIRollBarCtrl.h"
#include "battle/actors/gauges/ValueDemo.h"
#include "battle/buffs/NPCActor.h"
#include "battle/flow/BattlePreCacheSystem.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/drops/HoleComponent.h"
#include "battle/flow/drops/ItemObjectEmitter.h"
#include "battle/flow/rooms/PTBattleMapMgr.h"
#include "battle/objects/parts/Mark.h"
#include "battle/weapons/Weapon.h"
#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/equipment/BagMessages.h"

using namespace engine;
using Morrowgate::Battle::BattlePreCacheSystem;

namespace {

constexpr int FramesPerCheck = 5;
constexpr float HpBarHeight = 2.8f;

void PlaySpawnEffect(Ref<SceneObject> prefab, Vector3 position) {
  const Ref<SceneObject> effect = GameHelper::CreatEffect(prefab, nullptr);
  effect->GetTransform().SetPosition(position.WithY(0.2f));
  const Ref<EffectCtrl> ctrl = effect->GetOrAddComponent<EffectCtrl>();
  ctrl->StartRoutine(ctrl->AutoRecycle(2));
}

// None, with an error, when the table or the content lacks the monster.
template <class Inhabitant>
Ref<Inhabitant> InstantiateMonster(int resId, Vector3 position) {
  const MonsterResData* monster = ChapterSystem::MapMonsterIdToData.Find(resId);
  if (!monster) {
    Log::Error("召唤/生成的怪物ID {0}在怪物配置表中不存在，请检查！", resId);
    return nullptr;
  }
  const Ref<Inhabitant> prefab = monster->aiPrefab ? monster->aiPrefab->GetComponent<Inhabitant>() : nullptr;
  if (!prefab) {
    Log::Error("The monster {0} has no template with the component {1}", resId, TypeOf<Inhabitant>().Name);
    return nullptr;
  }
  return Instantiate(prefab, position, prefab->GetTransform().Rotation());
}

}  // namespace

void PTBattleActorMgr::OnWake() {
  BattleUtils::ActorMgr = this;
  dropEmitter = GetComponent<ItemObjectEmitter>();
  holeManager = GetComponent<HoleComponent>();
  PopManager = GetComponent<PopupStateSystem>();
}

void PTBattleActorMgr::OnFrame() {
  if (!BattleUtils::BattleMgr || !BattleUtils::BattleMgr->CurRoomCtrl || ++framesSinceCheck_ < FramesPerCheck) return;
  framesSinceCheck_ = 0;
  Check();
}

void PTBattleActorMgr::OnDestroy() {
  ResetData(true);
  BattleUtils::ActorMgr = nullptr;
}

LevelType PTBattleActorMgr::GetLevelType() const {
  return BattleUtils::BattleMgr->LevelTypeOf(BattleUtils::BattleMgr->CurRoundNum);
}

Ref<SceneObject> PTBattleActorMgr::SpawnPlayer(bool firstTime) {
  if (firstTime) {
    if (!PlayerActorPrefab) {
      Log::Error("Player prefab is null!");
      return nullptr;
    }
    PlayerActor = Instantiate(PlayerActorPrefab)->GetComponent<::PlayerActor>();
    PlayerActor->ID = PlayerActor->Owner().InstanceId();
    PlayerActor->Init();
    const Ref<ActorHpBar> bar = CreatActorHpBar(PlayerActor);
    if (PlayerActor->RollBar) bar->SetRollBar(PlayerActor->RollBar->GetComponent<RectTransform>());
  }
  PlayerActor->GetTransform().SetPosition(BattleUtils::MapMgr->GetPlayerSpawnPos());
  PlayerActor->GetTransform().SetEulerAngles(Vector3::Zero);
  ProductSystem::Instance().InitPlayerProduct(PlayerActor->ID);
  return PlayerActor->Owner();
}

void PTBattleActorMgr::SpawnAI() {
  isLevelPassed = false;
  GetLevelType() == LevelType::Event ? SpawnNPC() : SpawnEnemy();
}

void PTBattleActorMgr::SpawnNPC() {
  const LevelResData& level = *ChapterSystem::MapLevelIdToData.At(ChapterSystem::Instance().currentLevelId);
  if (level.monsterCreatId.size() > 1) throw std::runtime_error("暂不支持多波NPC！ 请检查表格！");
  for (size_t i = 0; i < level.monsterCreatId.at(0).size(); ++i) {
    const int resId = level.monsterCreatId[0][i];
    const Vector2 point = level.monsterCreatPos.at(0).at(i);
    const Vector3 position{point.x, 0, point.y};
    if (CheckCreatItem(resId, position)) continue;
    const Ref<NPCActor> npc = InstantiateMonster<NPCActor>(resId, position);
    if (!npc) continue;
    npc->ResId = resId;
    npc->InsId = npc->Owner().InstanceId();
    npc->Setup();
    MapIDtoNPCActor.Add(npc->InsId, npc);
    npc->Owner().SetActive(false);
    PlayAiOneCreatEffect(npc->GetTransform());
  }
  reveals_.push_back(GameHelper::Wait(AILiveDelay, {this, [this] {
                                                      for (const Ref<NPCActor>& npc : MapIDtoNPCActor.Values()) {
                                                        if (npc) npc->Owner().SetActive(true);
                                                      }
                                                    }}));
}

Ref<Actor> PTBattleActorMgr::CallEnemyOne(int resId, Vector3 position, float hpFactor, float atkFactor, bool isCreat,
                                          bool isBattle) {
  const Ref<Actor> monster = resId == 0 ? nullptr : InstantiateMonster<Actor>(resId, position.WithY(0));
  if (!monster) return nullptr;
  if (!monster->isFreezeForward && PlayerActor) {
    monster->GetTransform().SetForward(PlayerActor->GetTransform().Position() - monster->GetTransform().Position());
  }
  Register(*monster, resId);
  monster->isActiveBattle = isBattle;
  monster->Setup(hpFactor, atkFactor, isBattle);
  if (isBattle) CreatActorHpBar(monster);
  if (!isCreat) {
    monster->DropItem = RandSummonMosterDrop();
    CallEnemyIns.push_back(monster);
    AddMarker(*monster, true);
  }
  return monster;
}

void PTBattleActorMgr::Register(Actor& monster, int resId) {
  monster.ResId = resId;
  monster.ID = monster.Owner().InstanceId();
  MapIDtoEnemyActor.Add(monster.ID, &monster);
  InitEnemyActorID.push_back(monster.ID);
  const Ref<Mark> mark = monster.GetComponent<Mark>();
  if (mark && mark->type == MarkType::TriggerMonster) triggerMonsters.push_back(&monster);
  ProductSystem::Instance().InitAIProduct(monster.ID);
}

void PTBattleActorMgr::AddMarker(Actor& monster, bool isActive) {
  const Ref<AIActor> marked = Ref<Actor>(&monster).As<AIActor>();
  if (!marked || !AIImgPerfab || !BattleUtils::ValueDemoMgr) return;
  marked->AIImage = Instantiate(AIImgPerfab, BattleUtils::ValueDemoMgr->GetTransform())->GetComponent<RectTransform>();
  if (!isActive) marked->AIImage->Owner().SetActive(false);
}

Ref<ActorHpBar> PTBattleActorMgr::CreatActorHpBar(Ref<Actor> actor) {
  if (actor->isBoss) {
    EventManager::QueueEvent(ActiveBossHpBarEvent(actor->name, actor));
    return nullptr;
  }
  actor->HpBar = Instantiate(ActorHpBarPerfab, actor->GetTransform())->GetComponent<ActorHpBar>();
  ExtensionMethods::SetPositionY(actor->HpBar->GetTransform(), HpBarHeight);
  actor->InitHpBar();
  return actor->HpBar;
}

void PTBattleActorMgr::SetSummonMonsterDrops(Drops drops) {
  summonDrops_ = std::move(drops);
  SummonMonsterDropIndexer = 0;
}

Shared<Internet::Data::ItemAddInfo> PTBattleActorMgr::RandSummonMosterDrop() {
  if (SummonMonsterDropIndexer + 1 >= std::ssize(summonDrops_)) return nullptr;
  return summonDrops_.at(SummonMonsterDropIndexer++);
}

bool PTBattleActorMgr::CheckCreatItem(int id, Vector3 position) {
  const auto& items = *Vantrel::Data::LocalData().ItemConfig;
  if (!items.CheckKey(id)) return false;
  dropEmitter->Emitter(items.GetInfo(id), position, 1, true);
  return true;
}

Task<> PTBattleActorMgr::CheckPreCacheRes() {
  std::vector<std::string> packs;
  const Ref<::PlayerActor> player = PlayerActor;
  if (player && !player->bWeaponPreCache) {
    for (const Ref<Weapon>& weapon : player->CurWeapons) std::ranges::copy(weapon->ResourcePacks, back_inserter(packs));
    player->bWeaponPreCache = true;
  }
  for (const auto& [id, enemy] : MapIDtoEnemyActor) {
    const std::string& names = ChapterSystem::MapMonsterIdToData.At(enemy->ResId).PreCacheRes;
    std::ranges::copy(BattlePreCacheSystem::PackNames(names), back_inserter(packs));
  }
  return BattlePreCacheSystem::Instance().PreCacheResList(std::move(packs));
}

void PTBattleActorMgr::PlayAiOneCreatEffect(Ref<Transform> at) { PlaySpawnEffect(AIOneCreatEffect, at->Position()); }
void PTBattleActorMgr::PlayAISpawnEffect(Ref<Transform> at) { PlaySpawnEffect(AICreatEffect, at->Position()); }
void PTBattleActorMgr::PlayAiCallCreatEffect(Vector3 position) { PlaySpawnEffect(AICallCreatEffect, position); }

DESCRIBE(PTBattleActorMgr) {
  using T = PTBattleActorMgr;
  type.Inherits<Component>()
      .Fields<&T::PlayerActorPrefab, &T::ActorHpBarPerfab, &T::AIImgPerfab, &T::ShootRangePerfab, &T::AILookonEffct,
              &T::ExplodeEffect, &T::AIOneCreatEffect, &T::AICreatEffect, &T::AICallCreatEffect, &T::AIShowDelay,
              &T::AICallDelay>()
      .State<&T::AILiveDelay, &T::dropEmitter, &T::holeManager, &T::PopManager, &T::PlayerActor, &T::MapIDtoEnemyActor,
             &T::MapIDtoNPCActor, &T::InitEnemyActorID, &T::WaveEnemyIns, &T::CallEnemyIns, &T::CurrentWave,
             &T::bEnemyBirthing, &T::CurrentLookedOnEnemy, &T::isLevelPassed, &T::IsWait, &T::lastDeadEnemyPos,
             &T::MonsterDropItem, &T::SummonMonsterDropIndexer, &T::perDeadList, &T::triggerMonsters,
             &T::hasTriggerMonster, &T::leData, &T::minDistanceObj, &T::EnemyWaveAction, &T::EnemyTimeWait>()
      .Property<&T::GetLevelType>("LevelType")
      .Property<&T::SummonMonsterDrops, &T::SetSummonMonsterDrops>()
      .Methods<&T::RandSummonMosterDrop, &T::SpawnPlayer, &T::SpawnAI, &T::CallEnemyOne, &T::CreatActorHpBar,
               &T::CheckCreatItem, &T::CheckPreCacheRes, &T::PlayAiOneCreatEffect, &T::PlayAISpawnEffect,
               &T::PlayAiCallCreatEffect, &T::ResetData, &T::ResetWaveDecline, &T::CheckBattleWaveView,
               &T::EnemyTimeWaitAction, &T::ShowWaveEnemyAction, &T::InitEnemyImage>()
      .Methods<&T::Check, &T::EnemyStateCheck, &T::NPCStateCheck, &T::CheckDeadClear, &T::PassLevel, &T::DestroyEnemy,
               &T::DestroyAllEnemy, &T::DestroyAllEnemyWithClear, &T::DestroyAllNPC, &T::DestroyPlayer,
               &T::DestroyPlayerWithClear>()
      .Methods<&T::GetActorWithResId, &T::GetActirWithId, &T::GetCurrentActiveEnemy, &T::FindRangeEnemysFromPlayer,
               &T::FindRangeEnemysFromPoint, &T::FindHpMaxEnemy, &T::FindEnemysToLink, &T::LinkEnemysWithRange,
               &T::IsEnemyOcclused, &T::IsPlayerThroughWeapon, &T::SetLookedTargetAI, &T::RemoveLookedTargetAI>()
      .Methods<&T::GetWaveTargets>()
      .Defaults({TheCurrentWave})
      .Methods<&T::FindLatestEnemyFromPlayer>()
      .Defaults({nullptr, false})
      .Methods<&T::FindLatestEnemyFromPoint>()
      .Defaults({nullptr, nullptr});
}
