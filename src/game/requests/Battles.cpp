// The requests of one battle, and its offers of buffs.
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/rooms/PTBattleMapMgr.h"
#include "engine/scene/Application.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "game/requests/LostAnswer.h"

using namespace Requests;
using BattleUtils::BattleMgr;
using engine::Share;
using engine::Task;
namespace Log = engine::Log;

namespace {

auto CurrentStats() {
  decltype(BattleEnd::ClientBattleStats) stats;
  if (BattleMgr) stats = BattleMgr->CurrentBattleStatus;
  stats.Ensure();
  return stats;
}

// `step` comes first, whatever the failure is.
Failure After(engine::Callback<> step, Failure failure) {
  failure.Refused = [step, refused = failure.Refused](const Refusal& refusal) {
    step();
    refused(refusal);
  };
  failure.Broken = step;
  return failure;
}

// Of a report that has counted although its answer was lost. The rooms are paid when the run ends, with which the
// record's room is 0 again.
Shared<BattleResult> ResultOf(const Aftermath& after) {
  if (!after.Gain) return nullptr;
  BattleResult result;
  result.ChapterState = after.Record->ChapterState;
  result.ChapterFinished = OrEmpty(result.ChapterState).CurrentLevelIdx == 0;
  result.Drops = after.Gain;
  result.PlayerLevel = RecordView(*after.Record).Level();
  return Share(result);
}

const engine::Dictionary<int, int>& CountedBuffs(const RecordView& record) {
  return OrEmpty(OrEmpty(record->ChapterState).BuffsOwned);
}

Shared<BuffList> TheDrawnBuff(const Aftermath& after) {
  const auto before = engine::Json::Read<engine::Dictionary<int, int>>(after.Before);
  for (const auto& [id, count] : CountedBuffs(*after.Record)) {
    if (count > before.ValueOr(id)) return Share(With<&BuffList::Buffs>(Share(std::vector{id})));
  }
  return nullptr;
}

// Set while HasUnfinishedStart. As a setting, it outlasts a new login and the program, also one that crashes.
constexpr const char* UnfinishedStart = "UnfinishedStart";
constexpr int SoughtInVain = 2;  // its value once the server could not say whether there is such a run

void SetUnfinishedStart(int value) {
  PlayerPrefsMgr::SetInt(UnfinishedStart, value);
  PlayerPrefsMgr::Save();
}

// The run that such a start has begun. The record does not tell it from one that has ended, but only a run has a room
// to enter.
Task<Shared<ChapterInfo>> FindBegunRun() {
  ChapterSystem& chapters = ChapterSystem::Instance();
  const int chosen = chapters.currentChapterId;
  if (!GameData::HasUnfinishedStart() || Record().ChapterState->CurrentChapterId != chosen) co_return nullptr;
  const auto entering = Data::Request(EnterLevel());
  try {
    co_await entering;
  } catch (...) {
    const Shared<Refusal> refusal = RefusalIn(std::current_exception());
    if (!refusal) throw;
    // The second time it counts as none, or a server with no other answer would let the player start nothing any more.
    if (*refusal == Data::ERR_SYSTEM_INTERNAL && PlayerPrefsMgr::GetInt(UnfinishedStart) != SoughtInVain) {
      SetUnfinishedStart(SoughtInVain);
      throw;
    }
    SetUnfinishedStart(false);
    co_return nullptr;
  }
  chapters.SetCurrentChapterId(chosen);
  chapters.CheckAccessReconnectBattle();
  co_return Share(With<&ChapterInfo::ChapterState>(Record().ChapterState));
}

// Or else it would later be taken for the run that is about to begin. That one begins also when the server refuses.
Task<> EndLostRun() {
  if (!ChapterSystem::Instance().HasLostRun()) co_return;
  const auto clearing = Data::Request(BattleClear());
  try {
    const Shared<ChapterState> state = co_await clearing;
    Record().ChapterState = state;
  } catch (...) {
    const Shared<Refusal> refusal = RefusalIn(std::current_exception());
    if (!refusal) throw;
    Warned().Refused(*refusal);
  }
}

// It is entered and won without a battle.
Task<> PassRoom0() {
  const auto report = With<&BattleEnd::Succeed, &BattleEnd::ClientBattleStats>(true, CurrentStats());
  const auto entering = Data::Request(EnterLevel());
  co_await entering;
  const auto winning = Data::Request(report);
  co_await winning;
}

Task<bool> latestStart;
int startsBegun = 0;

}  // namespace

AT_STAGE(ForgetLatestStart, engine::Stage::Shutdown) { latestStart = {}; }

bool GameData::HasUnfinishedStart() { return PlayerPrefsMgr::GetInt(UnfinishedStart) != 0; }

Task<Shared<ChapterInfo>> GameData::OnBattleTypeStart() {
  ChapterSystem& chapters = ChapterSystem::Instance();
  const ChapterBattleType kind = chapters.CurChapBattleType();
  if (kind < ChapterBattleType::Main || kind > ChapterBattleType::BossDungeon)
    throw std::runtime_error(engine::Format("不存在{0}关卡类型对应的协议战斗请求！", kind));
  chapters.CheckAccessReconnectBattle();

  EnterChapter request;
  request.ChapterId = chapters.currentChapterId;
  request.ContinueProgress = chapters.HasAccessReconnectBattle;
  if (kind == ChapterBattleType::EndlessDungeon && !request.ContinueProgress) {
    request.OverLevel = chapters.IsAllowSkipLevel;
    request.ReadArchive = !request.OverLevel && HasBattleArchive(request.ChapterId);
    if (request.OverLevel) request.Score = engine::Truncate(GameDataHelper::CalcPlayerCE());
  }
  const auto entering = Data::Request(request);
  co_return co_await entering;
}

// Another chapter may be picked while the server answers.
Task<bool> GameData::StartBattle() {
  ChapterSystem& chapters = ChapterSystem::Instance();
  const int chosen = chapters.currentChapterId;
  Shared<ChapterInfo> info = co_await FindBegunRun();
  if (!info) {
    const bool wasUnfinished = HasUnfinishedStart();
    if (!wasUnfinished) co_await EndLostRun();
    SetUnfinishedStart(true);
    chapters.SetCurrentChapterId(chosen);
    try {
      info = co_await OnBattleTypeStart();
    } catch (...) {
      if (RefusalIn(std::current_exception())) SetUnfinishedStart(wasUnfinished);
      throw;
    }
  }
  const int started = info->ChapterState->CurrentChapterId;
  Record().ChapterState = info->ChapterState;
  chapters.SetCurrentChapterId(started);
  chapters.SkipChapterInfo = info;
  if (info->ChapterState->CurrentLevelIdx == 0) co_await PassRoom0();
  chapters.SetCurrentChapterId(started);
  SetUnfinishedStart(false);
  co_return true;
}

// Two at a time would both be paid, and a click may come while the game repeats a start by itself.
void GameData::OnBattleStart(const NetworkEvent& e) {
  if (latestStart.IsValid() && !latestStart.IsDone()) return Follow<bool>({e, {}}, latestStart, [](bool) {}).Detach();
  const auto announce = [](bool success) { EventManager::QueueEvent(RequestBattleStartCallBackEvent(success)); };
  ++startsBegun;
  latestStart = StartBattle();
  Follow<bool>({e, After([announce] { announce(false); }, Shown(e))}, latestStart, announce).Detach();
}

// The answer starts the boss's battle, unless the player has gone into another one meanwhile.
void GameData::OnGetNightmareBossInfo(const NetworkEvent& e) {
  Ask(e, GetNightmareBossInfo(), Shown(e, Warned()), [before = startsBegun](auto info) {
    if (before == startsBegun) ChapterSystem::Instance().EnterBossDungeonLevel(*info);
  });
}

void GameData::OnEnterLevel(const NetworkEvent& e) {
  Log::Info("进入关卡！ 请求发出！");
  const auto tellBattle = [] {
    if (BattleMgr) BattleMgr->EnterLevelFailed();
  };
  Failure failure = Shown(e, After(tellBattle, Logged()));
  failure.IsFinal = true;
  Ask(e, With<&EnterLevel::LevelIdx>(e.intParam1), failure, [](auto level) {
    Record().ChapterState->CurrentLevelIdx = level->LevelIdx;  // which tells a lost report's fate
    Local().ChapterDropInfo.ChapterNodeDropInfo = OrEmpty(level->MonsterDrops);
    Log::Info("进入关卡！ 请求收到！");
    BattleMgr->CurRoundNum = BattleMgr->CurProgress = level->LevelIdx;
    BattleUtils::MapMgr->GenMap(level->LevelId);
    BattleMgr->CurLevelDropInfo = level->LevelDrop;
    BattleUtils::ActorMgr->MonsterDropItem = OrEmpty(level->MonsterDrops);
    BattleUtils::ActorMgr->SetSummonMonsterDrops(OrEmpty(level->SummonMonsterDrops));
    BattleMgr->BattleFSMEvent(PTBattleMgr::FSM_EVENT_FINISHED);
  });
}

void GameData::OnBattleEnd(const NetworkEvent& e) {
  Log::Info("发送网络请求！ battle end");
  const auto showTimeLimit = [] { EventManager::QueueEvent(ShowBattleOverTimeLimitEvent()); };
  const auto room = [](const RecordView& record) { return OrEmpty(record->ChapterState).CurrentLevelIdx; };
  // The battle has counted the room as won already, which may have opened the next chapter.
  const Failure takenBack{[](const Refusal& refusal) {
    Logged().Refused(refusal);
    if (const auto record = PlayerModel::ServerRecord()) ChapterSystem::Instance().UpdateNetInfo(*record);
  }};
  AskOnce(e, *e.battleEnd, After(showTimeLimit, takenBack), room, ResultOf, [done = e.afterNetWait](auto result) {
    ChapterSystem::Instance().IsInfinityUpdate = result->InfinityUpdate;
    Update(&PlayerInfo::ChapterState, result->ChapterState);
    if (!result->ChapterFinished) return;
    Local().ChapterDropInfo.BattleEndDrop = result->Drops;
    if (result->PlayerLevel > 0) Local().lv = result->PlayerLevel;
    Local().ChapterChallengeTimer = result->InfinityCurTimeSpendSec;
    Local().nightMarePhaseUpdate = result->PhaseUpdate;
    OnRequestChapterState(NetworkEvent(NetworkEventType::GetChapterState));
    if (ChapterSystem::Instance().currentChapterId == ChapterSystem::Instance().endlessChapterId)
      OnEndlessGetRank(NetworkEvent(NetworkEventType::EndlessGetRank));
    done();
  });
}

void GameData::OnBattleClear(const NetworkEvent& e) {
  Ask(e, BattleClear(), Shown(e, Warned()), [](auto state) {
    Record().ChapterState = state;
    ChapterSystem::Instance().CheckAccessReconnectBattle();
    Tell(UIEventType::OnBattleClear);
  });
}

void GameData::OnEndlessSave(const NetworkEvent& e) {
  const EndlessPropArchive counts = BattleMgr ? BattleMgr->EndlessPropArchive : EndlessPropArchive();
  // One that is sent again from the hub belongs to the run that was left.
  auto stats = BattleMgr ? BattleMgr->CurrentBattleStatus : OrEmpty(Record().ChapterState).CurrentClientBattleStats;
  stats.Ensure();
  Ask(e, With<&SetBattleArchive::ClientBattleStats>(stats), Warned(), [counts](auto archive) {
    Log::Info("无尽模式属性存档：实战开发{0},遗传因子{1},死里逃生{2},应急治疗{3},多次回血{4}",
              counts.WeaponMeasurementCount, counts.CyberGeneCount, counts.EscapeDeathCount,
              counts.EmergencyTreatmentCount, counts.MobileWarfareCount);
    Record().ChapterState->BattleArchives.Ensure().Set(ChapterSystem::Instance().currentChapterId, archive);
    Log::Info("无尽模式存档成功！");
  });
}

void GameData::OnEndlessResetSave(const NetworkEvent& e) {
  Ask(e, With<&ClearBattleArchive::CourseId>(ChapterSystem::Instance().endlessChapterId), Shown(e, Warned()),
      [](auto answer) {
        if (!answer->OK) return;
        Record().ChapterState->BattleArchives.Ensure().Clear();
        Log::Info("无尽模式重置存档成功！");
        Tell(UIEventType::OnEndlessResetSave);
      });
}

// The door stays locked until the player has picked, so without the server's offer the local draw takes its place.
void GameData::OnGetBuffList(const NetworkEvent& e) {
  Log::Info("执行网络请求 【获取buff】 Buff类型【{0}】 Buff 数量 【{1}】", e.buffType, e.buffCount);
  auto request =
      With<&GetBuffList::Trigger, &GetBuffList::BuffListLen, &GetBuffList::NPCId>(e.buffType, e.buffCount, e.npcResId);
  request.BuffTypeSetTrait.Ensure();
  const auto drawLocally = [show = e.afterNetWait] {
    engine::Guard([] { PlayerInsideGrowCtrl::Instance().GetGrowBuffDecision(); });
    show();
  };
  Failure failure = After(drawLocally, Warned());
  failure.IsFinal = true;
  Ask(e, request, failure, [show = e.afterNetWait](auto offer) {
    PlayerInsideGrowCtrl::Instance().SelectableBuffs = OrEmpty(offer->Buffs);
    show();
  });
}

void GameData::OnPushSelectBuff(const NetworkEvent& e) {
  Log::Info("选择Buff Id【{0}】Buff 类型【{1}】", e.buffId, e.buffType);
  const auto count = [id = e.buffId](const RecordView& record) { return CountedBuffs(record).ValueOr(id); };
  const auto withoutDrop = [](const Aftermath&) { return Share(RespPushBuff()); };  // the bag has what there was
  AskOnce(e, With<&PushBuff::BuffId>(e.buffId), Warned(), count, withoutDrop, [](auto answer) {
    if (answer->HasDrop) EventManager::QueueEvent(BuffOnPushRecieveEvent(answer->Drop));
  });
}

void GameData::OnGetRandomBuff(const NetworkEvent& e) {
  const auto request = With<&PickPushBuff::BuffTypeSetTrait>(e.randomBuffs);
  AskOnce(e, request, Warned(), &CountedBuffs, TheDrawnBuff, [](auto drawn) {
    if (OrEmpty(drawn->Buffs).empty()) throw std::runtime_error("The server has no buff of the kinds asked for");
    const int id = drawn->Buffs->front();
    EventManager::QueueEvent(GetInsideRandomBuffEvent(id));
    Log::Info("获得buff id：{0}", id);
    BuffSystem::Instance().AddBuff(id);
  });
}
