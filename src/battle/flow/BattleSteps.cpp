#include "battle/flow/BattleSteps.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/actors/gauges/UIRollBarCtrl.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/DamageSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattleStatAccess.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/DamageManager.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/camera/CameraLineCtrl.h"
#include "battle/flow/rooms/LocalNavMeshBuilder.h"
#include "battle/flow/rooms/PTBattleMapMgr.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/objects/traps/TrapSystem.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/render/cameras/Camera.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/account/SaveFlags.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/time/GameSpeed.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/GamePropSystem.h"
#include "net/game/messages/battle/ChapterMessages.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using BattleUtils::ActorMgr;
using BattleUtils::BattleMgr;

namespace {

constexpr int MostStacksRestored = 100;  // of one buff, whatever the server says
constexpr int GuideWonPoint = 801;

bool IsChange(const FSMBattleLoadAniStateChangeEvent& change, BattleAniState from, BattleAniState to) {
  return change.lastState == from && change.latestState == to;
}

void BindCamera(const PTRoomCtrl& room) {
  const Ref<CameraLineCtrl> line = Camera::Main()->GetComponentInChildren<CameraLineCtrl>();
  line->InitTarget();
  line->SetData(line->RoomStartXZ, room.roomLength, room.roomWidth);
  line->InitAction();
}

void ReadyPowerGauge(PlayerActor& player, bool isFirstRoom) {
  if (!BattleMgr->isGuideChapter) {
    EventManager::QueueEvent(SetPlayerPowerFillEvent());
  } else if (isFirstRoom) {
    player.UIPowerBarCtrl->Owner().SetActive(false);
  }
}

// pPassRecLostlife is a share, where the other properties with a leading "p" are percent numbers.
void HealBetweenRooms(PlayerActor& player) {
  const float lost = player.MaxHp() - player.HP();
  player.SetHP(player.HP() + lost * GamePropSystem::ValueOf(PropNameType::pPassRecLostlife) +
               GamePropSystem::ValueOf(PropNameType::PassLevelHpCure));
}

void RefillDashes(PlayerActor& player) {
  player.SetRollPoint(static_cast<float>(player.MaxRollPoint()));
  if (player.RollBar) player.RollBar->InitBar();
}

const Internet::Data::ChapterState& ServerChapterState() {
  return OrEmpty(OrEmpty(PlayerModel::ServerRecord()).ChapterState);
}

bool ResumeInterruptedRun() {
  if (!ChapterSystem::Instance().HasAccessReconnectBattle) return false;
  FSMSpawnAIAction::LoadBattleArchive(ServerChapterState().BuffsOwned, ServerChapterState().CurrentClientBattleStats);
  BattleMgr->SaveEndlessRunAfter(BattleMgr->CurRoundNum - 1);  // it may have been broken off before that room's door
  return true;
}

bool RestoreEndlessRun() {
  if (BattleMgr->GetChapterBattleType() != ChapterBattleType::EndlessDungeon) return false;
  const auto archive = OrEmpty(ServerChapterState().BattleArchives).ValueOr(ChapterSystem::Instance().currentChapterId);
  if (!archive) return false;
  FSMSpawnAIAction::LoadBattleArchive(archive->BuffsOwned, archive->ClientBattleStats);
  return true;
}

// The boss comes once the player has spent the experience that the dungeon begins with.
void GrowBeforeBoss() {
  ActorMgr->IsWait = true;
  PlayerInsideGrowCtrl& growth = PlayerInsideGrowCtrl::Instance();
  growth.LvUpEndEvent.Add({ActorMgr.Get(), [] {
                             ActorMgr->IsWait = false;
                             ActorMgr->SpawnAI();
                             PTBattleActorMgr::AnnounceBosses(ActorMgr->BossesOfWave(0));  // the room began without it
                           }});
  growth.AddGrowExp(Vantrel::Data::LocalData().NightmareBossBattleBeforeExpConfig->GetInfo(1)->InsideExp);
}

// The room can be played without its cache.
Task<> PreCacheRoom(Ref<PTBattleMgr> battle) {
  try {
    const Task<> caching = ActorMgr->CheckPreCacheRes();
    co_await caching;
  } catch (const std::exception& error) {
    Log::Error("The room's resources were not pre-cached: {0}", error.what());
  }
  if (battle) battle->SetFsmState(FSMBattleState::LevelLoadEnd);
}

void AnnounceGameEnd(bool won) {
  EventManager::QueueEvent(GameEndEvent(won));
  if (won && BattleMgr->isGuideChapter) EventManager::QueueEvent(BehaviorPointEvent(GuideWonPoint));
}

void RecordWin() {
  EventManager::QueueEvent(NetworkEvent::SaveData(GameHelper::PassedBattle, GameHelper::Pass));
  PlayerData& record = *PlayerModel::LocalRecord();
  record.MapMissionToPass[record.CurMissionIdx] = true;
}

// The music for after the battle follows it.
void PlayJingle(BGMNode node) {
  AudioSystem& audio = *AudioSystem::Instance();
  audio.StopBGM();
  const Callback<> next(&audio, [&audio] { audio.PlayPiece(BGMNode::脱离战斗); });
  const AudioBGMData* piece = audio.MapBGMNodeToData().Find(node);
  if (!piece || !audio.PlaySE(AudioType::Bonus, piece->clipName, {}, next)) next();
}

}  // namespace

void BattleStep::OnEnter() {
  try {
    Run();
  } catch (...) {
    if (BattleMgr) BattleMgr->Abandon();
    throw;
  }
}

void FSMLevelLoadBeginAction::Run() {
  held_.Listen(On<&FSMLevelLoadBeginAction::OnLoadingView>(this));
  BattleMgr->SetLoadAniState(BattleAniState::Play);
  if (BattleMgr->FSM_STATE() != FSMBattleState::BattlePreload) BattleMgr->SetFsmState(FSMBattleState::LevelLoadBegin);
}

void FSMLevelLoadBeginAction::OnLoadingView(const FSMBattleLoadAniStateChangeEvent& change) {
  if (!IsChange(change, BattleAniState::Play, BattleAniState::Playing)) return;
  if (BattleMgr->FSM_STATE() == FSMBattleState::BattlePreload) {
    return BattleMgr->BattleFSMEvent(PTBattleMgr::FSM_EVENT_GAMESTART);
  }
  Finish();
  BattleMgr->SetFsmState(FSMBattleState::LevelLoading);
}

void FSMBattleStart::Run() {
  BattleMgr->SetFsmState(FSMBattleState::BattleInit);
  BattleMgr->BattleInit();
  ActorMgr->ResetData(true);
  Scenes::FindFirst<LocalNavMeshBuilder>()->BattleInit();
  Finish();
}

void FSMGenMap::Run() {
  if (PlayerModel::IsNet()) return BattleMgr->RequestLevel(std::max(std::exchange(BattleMgr->GM_TargetIdx, -1), 0));
  const LevelOrderResData room = ChapterSystem::Instance().GetCurrentChapterLevelOrderData(BattleMgr->CurRoundNum);
  const std::vector<int>& levels = *room.randomLevelId;
  BattleUtils::MapMgr->GenMap(levels.at(Random::Range(0, static_cast<int>(levels.size()))));
  Finish();
}

void FSMSpawnPlayerAction::Run() {
  BattleMgr->Init();
  TrapSystem::Instance().LoadTraps();
  if (ActorMgr->SpawnPlayer(bFirstTimeSpawnPlayer)) {
    PlayerActor& player = *ActorMgr->PlayerActor;
    BindCamera(*BattleMgr->CurRoomCtrl);
    ReadyPowerGauge(player, bFirstTimeSpawnPlayer);
    if (!bFirstTimeSpawnPlayer) HealBetweenRooms(player);
    RefillDashes(player);
    bFirstTimeSpawnPlayer = false;
  }
  Finish();
}

void FSMSpawnAIAction::Run() {
  const bool isFirstRoom = std::exchange(isFirstLoad, false);
  const bool mayBeSaved = isFirstRoom && PlayerModel::IsNet();
  const bool isResumed = mayBeSaved && ResumeInterruptedRun();
  const bool isRestored = mayBeSaved && !isResumed && RestoreEndlessRun();
  EventManager::QueueEvent(EnemyAISpawnEvent());
  if (isRestored) {
    BattleMgr->isEndlessLoaded = true;
  } else if (!isResumed && BattleMgr->GetChapterBattleType() == ChapterBattleType::BossDungeon) {
    GrowBeforeBoss();
    return Finish();
  } else if (!(isFirstRoom && ChapterSystem::Instance().IsAllowSkipLevel)) {
    ActorMgr->SpawnAI();
  }
  Finish();
  GameHelper::GamePause();
}

void FSMSpawnAIAction::LoadBattleArchive(const Internet::Data::MapOf<int32_t, int32_t>& buffsOwned,
                                         BattleStatMap stats) {
  stats.Ensure();
  PlayerActor& player = *ActorMgr->PlayerActor;
  PlayerInsideGrowCtrl& growth = PlayerInsideGrowCtrl::Instance();
  growth.iCoin = GameHelper::GetIntFromBattleStat(stats, "InsideCoin");
  growth.iGrowExp = GameHelper::GetIntFromBattleStat(stats, "InsideExp");
  if (BattleUtils::DamageMgr)
    BattleUtils::DamageMgr->AllDamage = GameHelper::GetIntFromBattleStat(stats, "InsideDamage");
  player.SpCtrl->AddSp(FloatType::value, GameHelper::GetFloatFromBattleStat(stats, "InsideSp"));
  growth.iGrowLv = Vantrel::Data::LocalData().InsideGrowExps->GetLv(growth.iGrowExp);
  for (const UIEventType type : {UIEventType::iExpUp, UIEventType::iCoinUp}) growth.UIUpdateBuff(type);
  BattleMgr->CurrentBattleStatus = stats;
  player.isBeingRestored = true;
  for (const auto& [buffId, count] : OrEmpty(buffsOwned)) {
    const auto restore = [id = buffId, stacks = std::min(count, MostStacksRestored)] {
      for (int i = 0; i < stacks; ++i) BuffSystem::Instance().AddBuff(id);
    };
    Guard(restore, "AddBuff");
  }
  player.SetPlayerHpRate();
  player.isBeingRestored = false;
}

void FSMLevelLoadEndAction::Run() {
  held_.Listen<FSMBattleLoadAniStateChangeEvent>([this](const FSMBattleLoadAniStateChangeEvent& change) {
    if (IsChange(change, BattleAniState::Playing, BattleAniState::Stop)) Finish();
  });
  if (BattleMgr) PreCacheRoom(BattleMgr).Detach();
}

void FSMLevelStart::Run() {
  GameHelper::GameResume();
  // The player tells of a death once, and no state of the loading takes it.
  if (ActorMgr && ActorMgr->PlayerActor && ActorMgr->PlayerActor->HP() <= 0) {
    return BattleMgr->BattleFSMEvent(PTBattleMgr::FSM_EVENT_END);
  }
  if (ActorMgr && !ActorMgr->WaveEnemyIns.empty()) {
    bossIdList.clear();
    for (const int resId : ActorMgr->BossesOfWave(0)) {
      if (std::ranges::count(bossIdList, resId) == 0) bossIdList.push_back(resId);
    }
    PTBattleActorMgr::AnnounceBosses(bossIdList);
  }
  EventManager::QueueEvent(FSMLevelStartEvent());
  Finish();
}

void FSMShowGrow::Run() {
  TrapSystem::Instance().CloseTraps();
  EventManager::QueueEvent(InsideGrowEvent());
}

void FSMLastLook::OnFrame() {
  left_ -= Time::Delta();
  if (left_ <= 0) Finish();
}

void FSMBattleEnd::OnEnter() {
  Finish();  // first, so that a fault in the clearing does not keep the result from the player
  BattleMgr->BattleEnd();
}

void FSMBattleResult::OnEnter() {
  Log::Info("发送网络事件！ battle end from fsmbattleresult");
  BattleMgr->BattleResult(BattleMgr->Report(bWin), [won = bWin] { AnnounceGameEnd(won); });
  if (bWin) RecordWin();
  PlayJingle(bWin ? BGMNode::关卡胜利 : BGMNode::关卡失败);
  DamageSystem::Instance().ClearAllFormPlayer();
  Finish();
}

void BattleFSMEventTrigger::OnTriggerEnter(Collider& other) {
  if (BattleMgr && other.Owner().HasTag("Player")) BattleMgr->BattleFSMEvent(FSMEvent);
}

DESCRIBE(BattleStep) { type.Inherits<StateAction>(); }
DESCRIBE(FSMLevelLoadBeginAction) { type.Inherits<BattleStep>(); }
DESCRIBE(FSMBattleStart) { type.Inherits<BattleStep>(); }
DESCRIBE(FSMGenMap) { type.Inherits<BattleStep>(); }
DESCRIBE(FSMSpawnPlayerAction) { type.Inherits<BattleStep>().Fields<&FSMSpawnPlayerAction::bFirstTimeSpawnPlayer>(); }
DESCRIBE(FSMSpawnAIAction) {
  type.Inherits<BattleStep>().Fields<&FSMSpawnAIAction::isFirstLoad>().Methods<&FSMSpawnAIAction::LoadBattleArchive>();
}
DESCRIBE(FSMLevelLoadEndAction) { type.Inherits<BattleStep>(); }
DESCRIBE(FSMLevelStart) { type.Inherits<BattleStep>().Fields<&FSMLevelStart::bossIdList>(); }
DESCRIBE(FSMShowGrow) { type.Inherits<BattleStep>(); }
DESCRIBE(FSMLastLook) { type.Inherits<StateAction>().Fields<&FSMLastLook::Seconds>(); }
DESCRIBE(FSMBattleEnd) { type.Inherits<StateAction>(); }
DESCRIBE(FSMBattleResult) { type.Inherits<StateAction>().Fields<&FSMBattleResult::bWin, &FSMBattleResult::bGiveUp>(); }
DESCRIBE(BattleFSMEventTrigger) { type.Inherits<Component>().Fields<&BattleFSMEventTrigger::FSMEvent>(); }
