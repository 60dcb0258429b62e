#include "battle/flow/PTBattleMgr.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/buffs/BuffEffectPool.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/ChipScript.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattlePreCacheSystem.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/BossDungeonRecorder.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/drops/ItemObjectEmitter.h"
#include "battle/flow/rooms/PTBattleMapMgr.h"
#include "battle/flow/rooms/PTDoorCtrl.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/objects/traps/TrapSystem.h"
#include "battle/weapons/bullets/BulletHitManager.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/player/Chip.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Copier.h"
#include "engine/base/types/Describe.h"
#include "engine/machine/StateMachine.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/CoroutineSystem.h"
#include "framework/game/time/GameSpeed.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/ChipSystem.h"
#include "net/game/connection/Client.h"
#include "net/game/connection/ReconnectManager.h"
#include "net/game/messages/battle/BattleMessages.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;
using BattleUtils::ActorMgr;
using Morrowgate::Battle::BattlePreCacheSystem;

namespace {

constexpr int EndlessSaveInterval = 10;  // rooms
constexpr int MostLevelRequests = 3;
constexpr float LevelRetryDelay = 2;  // real seconds

bool IsReconnecting() {
  using enum ReconnectManager::ReconnectStatus;
  const Ref<ReconnectManager> line = ReconnectManager::Existing();
  return line && (line->Status() == Reconnecting || line->Status() == StillReconnecting);
}

bool IsLineDown() {
  const Ref<Net::Client> line = Net::Client::Existing();
  return line && !line->IsConnected();
}

// A report, or the scripts' request to clear the run, would end it as a defeat.
void LeaveToBeResumed(PTBattleMgr& battle) {
  battle.BattleEnd();
  EventManager::QueueEvent(GameEndEvent(false));  // on which a lent weapon returns
  GameHelper::EndAllPauses();
  ChapterSystem& chapters = ChapterSystem::Instance();
  chapters.CheckAccessReconnectBattle();
  const std::string reason = Format("{0}{1}", IsLineDown() ? "连接中断" : "无法进入关卡",
                                    chapters.HasAccessReconnectBattle ? "，本次战斗已保留，可稍后继续" : "");
  const auto tell = [reason] { HudHelper::PopWarnWindow(reason); };  // in the hub, as it would go with this scene
  AsyncSceneLoader::Instance()->AsyncLoadCallBack("S_Main", tell, true, 0.5f);
}

void EndPreCaching() {
  if (BattlePreCacheSystem* preCache = BattlePreCacheSystem::Existing()) preCache->CutShort();
}

}  // namespace

void PTBattleMgr::OnWake() {
  BattleUtils::BattleMgr = this;
  FSM = GetComponent<StateMachine>();
  held_.Listen<RoomClearEvent>([this](const RoomClearEvent&) { RoomClearEventHandler(); });
  held_.Listen<LuaBattleResultEndEvent>([this](const LuaBattleResultEndEvent&) { battleEndAction(); });
}

void PTBattleMgr::OnFrame() {
  if (LevelTimer > 0 && GetChapterBattleType() == ChapterBattleType::BossDungeon && !ActorMgr->IsWait) {
    RunBossDungeonClock();
  }
}

void PTBattleMgr::OnApplicationPause(bool paused) { EventManager::QueueEvent(BattleApplicationPauseEvent(paused)); }

void PTBattleMgr::OnDestroy() {
  Holder::OnDestroy();
  PlayerInsideGrowCtrl::Instance().End();
  EndPreCaching();
  GameHelper::EndAllPauses();
  BattleUtils::BattleMgr = nullptr;
}

void PTBattleMgr::SetFsmState(FSMBattleState state) {
  if (state != state_) EventManager::QueueEvent(FSMBattleStateChangeEvent(state_, state));
  state_ = state;
}

void PTBattleMgr::SetLoadAniState(BattleAniState state) {
  if (state != loadAniState_) EventManager::QueueEvent(FSMBattleLoadAniStateChangeEvent(loadAniState_, state));
  loadAniState_ = state;
}

std::string PTBattleMgr::GetCurrentFsmState() const { return FSM->ActiveStateName(); }

void PTBattleMgr::BattleFSMEvent(const std::string& eventName) { FSM->SendEvent(eventName); }

void PTBattleMgr::AddWait(RoutineHandle wait) {
  if (std::ranges::find(Waits, wait) == Waits.end()) Waits.push_back(std::move(wait));
}

ChapterBattleType PTBattleMgr::GetChapterBattleType() const { return ChapterSystem::Instance().CurChapBattleType(); }

LevelType PTBattleMgr::LevelTypeOf(int room) const {
  if (GetChapterBattleType() == ChapterBattleType::BossDungeon) return LevelType::Boss;
  return ChapterSystem::Instance().GetCurrentChapterLevelOrderData(room).levelType;
}

std::string PTBattleMgr::LevelTimerStr() const { return Format("{0:F0}", LevelTimer); }

bool PTBattleMgr::IsNightMareBossMaxReach() const { return BossDungeonRecorder && BossDungeonRecorder->IsReachMax(); }

int PTBattleMgr::NightmareBossStage() const { return BossDungeonRecorder ? BossDungeonRecorder->CurrentPhase() : 0; }

int PTBattleMgr::NightmareBossDamage() const {
  return BossDungeonRecorder ? RoundHalfEven(BossDungeonRecorder->FinalPoint()) : 0;
}

void PTBattleMgr::RunBossDungeonClock() {
  LevelTimer += Time::RealDelta();
  if (LevelTimer <= LevelSumTime) return;
  Log::Info("Boss 副本 关卡计时结束！");
  BossDungeonRecorder->StopMonsterCreator();
  BattleFSMEvent(FSM_EVENT_WIN);
  LevelTimer = 0;
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::OnCloseBattlePause));
}

void PTBattleMgr::BattleInit() {
  BulletHitManager::Instance()->Init()->Run();
  PlayerInsideGrowCtrl::Instance().Init();
  BuffSystem::Instance().BattleInit();
  InitLevelData();
}

void PTBattleMgr::InitLevelData() {
  const ChapterSystem& chapters = ChapterSystem::Instance();
  const ChapterResData& chapter = *chapters.curChapter();
  LevelLength = chapter.levelLength;
  isGuideChapter = chapter.chapterType == ChapterType::Guide;
  Log::Info("章节数据- id {0} 章节类型{1}", chapters.currentChapterId, chapter.chapterType);
  if (GetChapterBattleType() != ChapterBattleType::BossDungeon) return;
  LevelTimer = 0.02f;
  LevelSumTime = StaticDataUtils::Instance()->GameBaseData->BattleConfig.BossDungeonTime;
  BossDungeonRecorder = SceneObject::Create("BossDungeonRecorder")->AddComponent<::BossDungeonRecorder>();
}

void PTBattleMgr::FlushChipData() {
  BuffEffectPool::Instance().ResetPool();
  InitMainSlotChipEffect(ChipSystem::Instance());
}

void PTBattleMgr::RequestLevel(int levelIdx) {
  requestedLevel_ = levelIdx;
  const bool isHeard =
      EventManager::QueueEvent(NetworkEvent::With<&NetworkEvent::intParam1>(NetworkEventType::EnterLevel, levelIdx));
  if (!isHeard) EnterLevelFailed();
}

void PTBattleMgr::EnterLevelFailed() {
  if (!requestedLevel_) return;
  if (++levelFailures_ >= MostLevelRequests) return PlayerModel::IsNet() ? LeaveToBeResumed(*this) : Abandon();
  levelRetry_.Stop();
  levelRetry_ = StartRoutine(RequestLevelAgain());
}

Routine PTBattleMgr::RequestLevelAgain() {
  co_await RealSeconds(LevelRetryDelay);
  while (IsReconnecting()) co_await NextFrame();
  RequestLevel(*requestedLevel_);
}

void PTBattleMgr::ForgetLevelRequest() {
  requestedLevel_.reset();
  levelFailures_ = 0;
  levelRetry_.Stop();
}

void PTBattleMgr::Abandon() {
  SetFsmState(FSMBattleState::LevelLoadEnd);  // on which the scripts take the loading view away
  BattleFSMEvent(FSM_EVENT_GIVEUP);
  HudHelper::PopWarnWindow("无法进入关卡，本次战斗已结束");
}

void PTBattleMgr::Init() {
  ForgetLevelRequest();
  CurRoomCtrl = Scenes::FindFirst<PTRoomCtrl>();
  CurDoorCtrl = Scenes::FindFirst<PTDoorCtrl>();
  EventManager::QueueEvent(EnterRoomEvent());
  EventManager::QueueEvent(CollectDropItem());
  bRoundLock = false;
  GM_TargetIdx = -1;
  ProductSystem::Instance().RemoveAllBullets();
  if (!CurRoomCtrl) throw std::runtime_error("未找到 PTRoomCtrl 脚本 请挂载！！");
  if (!CurDoorCtrl) throw std::runtime_error("未找到 PTDoorCtrl 脚本 请挂载！！");
}

void PTBattleMgr::RoomClearEventHandler() {
  BattleFSMEvent(FSM_EVENT_FINISHED);
  if (CurRoundNum >= LevelLength) return BattleFSMEvent(FSM_EVENT_WIN);
  Guard([this] { CheckRoomDrop(); }, "CheckRoomDrop");
  CurDoorCtrl->OpenDoor();
}

void PTBattleMgr::CheckRoomDrop() {
  if (!Emitter || !CurLevelDropInfo) {
    return Log::Warning("[BattleMgr] Warn: 当前战斗掉落物发生器为空!无法掉落当前关卡奖励");
  }
  Emitter->EmitterHandle(CurLevelDropInfo, ActorMgr->lastDeadEnemyPos.value_or(Vector3::Zero), 1);
  held_.Keep(GameHelper::Wait(0.1f, [] { EventManager::QueueEvent(CollectDropItem()); }));
}

void PTBattleMgr::BattleNextRoundOrWin() {
  if (std::exchange(bRoundLock, true)) return;
  if (CurRoundNum >= LevelLength) return BattleFSMEvent(FSM_EVENT_WIN);
  CheckEndlessSaveData();
  BattleUtils::MapMgr->DestoryMap();
  ActorMgr->DestroyAllEnemyWithClear();
  ActorMgr->DestroyAllNPC();
  ActorMgr->ResetData(true);
  ProductSystem::Instance().RemoveAllProducts();
  BattleFSMEvent(FSM_EVENT_NEXTROUND);
}

void PTBattleMgr::CheckEndlessSaveData() { SaveEndlessRunAfter(CurRoundNum); }

void PTBattleMgr::SaveEndlessRunAfter(int room) {
  if (GetChapterBattleType() != ChapterBattleType::EndlessDungeon) return;
  if (room < EndlessSaveInterval || room % EndlessSaveInterval != 0) return;
  PlayerActor& player = *ActorMgr->PlayerActor;
  const NetworkEvent::BattlePlayerInfo info{.hp = RoundHalfEven(player.HP()),
                                            .mp = RoundHalfEven(player.SpCtrl->CurSp()),
                                            .insideExp = PlayerInsideGrowCtrl::Instance().iGrowExp};
  EventManager::QueueEvent(NetworkEvent::With<&NetworkEvent::playerInfo>(NetworkEventType::EndlessSave, info));
  EventManager::QueueEvent(EndlessSaveDataEvent());
  Log::Info("无尽模式自动存档，当前hp {0}, 当前 mp {1}, 局内 exp {2}", info.hp, info.mp, info.insideExp);
  isEndlessLoaded = false;
}

void PTBattleMgr::BattleResult(Shared<Internet::Data::BattleEnd> battleEnd, Callback<> callback) {
  battleEndAction = std::move(callback);
  EventManager::QueueEvent(LuaBattleResultStartEvent(std::move(battleEnd)));
}

Shared<Internet::Data::BattleEnd> PTBattleMgr::Report(bool succeeded) {
  Internet::Data::BattleEnd report;
  report.Succeed = succeeded;
  report.NightmareBossStage = IsNightMareBossMaxReach() ? ::BossDungeonRecorder::LastPhase + 1 : NightmareBossStage();
  report.NightmareBossDamage = NightmareBossDamage();
  report.ClientBattleStats = DeepCopy(CurrentBattleStatus);  // it reads the same when it is sent again later
  if (const Shared<PlayerData> record = PlayerModel::LocalRecord()) {
    record->nightMareCurBattleDMG = report.NightmareBossDamage;
    record->nightMareCurBattlePhase = NightmareBossStage();
  }
  return Share(std::move(report));
}

void PTBattleMgr::BattleEnd() {
  BattleClear();
  ActorMgr->EnemyWaveAction = nullptr;
  ActorMgr->EnemyTimeWait = nullptr;
}

void PTBattleMgr::BattleWin() {
  for (const Shared<ActorPart>& part : ActorParts) PlayerModel::LocalRecord()->AddActorPartToBag(part);
  BattleClear();
}

void PTBattleMgr::BattleClear() {
  EventManager::QueueEvent(BattleClearEvent());
  if (const Ref<CoroutineSystem> waits = CoroutineSystem::Existing()) waits->KillAll();
  ForgetLevelRequest();
  EndPreCaching();
  TrapSystem::Instance().CloseTraps();
  ProductSystem::Instance().RemoveAllBullets();
  ActorParts.clear();
  Chips.clear();
  ActorMgr->DestroyAllEnemyWithClear();
  ActorMgr->DestroyPlayerWithClear();
  BulletHitManager::Instance()->Shut();
  ObjectPool::Instance().Clear();
}

DESCRIBE(EndlessPropArchive) {
  using T = EndlessPropArchive;
  type.Fields<&T::WeaponMeasurementCount, &T::CyberGeneCount, &T::EscapeDeathCount, &T::EmergencyTreatmentCount,
              &T::MobileWarfareCount>();
}

DESCRIBE(PTBattleMgr) {
  using T = PTBattleMgr;
  type.Inherits<Component>()
      .Fields<&T::Emitter>()
      .State<&T::FSM_EVENT_FINISHED, &T::FSM_EVENT_END, &T::FSM_EVENT_ROOMCLEAR, &T::FSM_EVENT_NEXTROUND,
             &T::FSM_EVENT_WIN, &T::FSM_EVENT_GIVEUP, &T::FSM_EVENT_GAMESTART>()
      .State<&T::FSM, &T::LevelLength, &T::CurRoundNum, &T::CurProgress, &T::GM_TargetIdx, &T::CurRoomCtrl,
             &T::CurDoorCtrl, &T::CurLevelDropInfo, &T::bRoundLock, &T::isGuideChapter, &T::isEndlessLoaded,
             &T::CurrentBattleStatus, &T::EndlessPropArchive, &T::battleEndAction, &T::ActorParts, &T::Chips,
             &T::ChipsList, &T::Waits, &T::LevelTimer, &T::LevelSumTime, &T::BossDungeonRecorder>()
      .Property<&T::FSM_STATE, &T::SetFsmState>()
      .Property<&T::FSM_LOADANISTATE, &T::SetLoadAniState>()
      .Property<&T::GetChapterBattleType>("ChapterBattleType")
      .Properties<&T::LevelTimerStr, &T::IsNightMareBossMaxReach, &T::NightmareBossStage, &T::NightmareBossDamage>()
      .Methods<&T::GetCurrentFsmState, &T::BattleFSMEvent, &T::AddWait, &T::BattleInit, &T::InitLevelData,
               &T::FlushChipData, &T::Init, &T::CheckRoomDrop, &T::BattleNextRoundOrWin, &T::CheckEndlessSaveData,
               &T::BattleResult, &T::BattleEnd, &T::BattleWin, &T::BattleClear>();
}
