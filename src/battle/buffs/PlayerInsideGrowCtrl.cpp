#include "battle/buffs/PlayerInsideGrowCtrl.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/buffs/BuffConfig.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/flow/BattleStatAccess.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/DamageManager.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/drops/ItemCollector.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/buffs/BuffWeightTables.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/values/Chance.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;
using BattleUtils::BattleMgr;
using Internet::Data::NPC_TYPE;
using Internet::Data::TRIGGER;
using Vantrel::Data::LocalData;
using Growth = PlayerInsideGrowState;

namespace {

constexpr int OfferSize = 3;

struct NpcOffer {
  NPC_TYPE Npc;
  int Count;
  UIEventType Page;
};

constexpr NpcOffer NpcOfferKinds[] = {
    {NPC_TYPE::WEAPON, 3, UIEventType::npcWeapon},
    {NPC_TYPE::SPRINT, 3, UIEventType::npcSprint},
    {NPC_TYPE::LIFE_DEVICE, 2, UIEventType::npc2Pool1},
    {NPC_TYPE::TOOL_BENCH, 3, UIEventType::npcWorkBench},
    {NPC_TYPE::RELAY_STATION, 2, UIEventType::npcBuffrepeater},
};

bool IsTutorial() { return BattleMgr && BattleMgr->isGuideChapter; }

void Record(const std::string& stat, int amount) {
  if (BattleMgr) GameHelper::SetIntFromBattleStat(BattleMgr->CurrentBattleStatus, stat, amount);
}

// Empty beyond the levels that the tutorial has.
std::vector<int> GetGuideLevelUpIds(int level) {
  const std::vector<GuideBuffConfig>& offers = StaticDataUtils::Instance()->BuffConfigData->guideBuffIds;
  const size_t index = level - 2;
  return index < offers.size() ? offers[index].guideBuffIds : std::vector<int>();
}

void HealForLevel() {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player) return;
  const float cure = GamePropSystem::ValueOf(PropNameType::LevelUpHpCure);
  const float share = cure > 0 ? StaticDataUtils::Instance()->GameBaseData->BattleConfig.UpLevelRecover : 0;
  player->SetHP(player->HP() + (cure + share * player->MaxHp()));
}

// What lets the server resume the run from the next room. The drops that still fly to the player count already.
void ReportProgress() {
  if (const Ref<PlayerActor> player = GameHelper::Player()) {
    if (const auto collector = player->GetComponentInChildren<ItemCollector>()) collector->UseAll();
    player->RecordPlayerHpRate();
    GameHelper::SetFloatFromBattleStat(BattleMgr->CurrentBattleStatus, "InsideSp", player->SpCtrl->CurSp());
  }
  if (BattleUtils::DamageMgr) {
    constexpr int64_t Most = std::numeric_limits<int>::max();
    Record("InsideDamage", static_cast<int>(std::min(BattleUtils::DamageMgr->AllDamage, Most)));
  }
  Record("ClientFilePush", 1);
  BattleMgr->BattleResult(BattleMgr->Report(true), nullptr);
  Log::Info("发送网络事件！ battle end from FSMShowGrow");
}

}  // namespace

void PlayerInsideGrowCtrl::Init() {
  iCoin = iGrowExp = 0;
  iGrowLv = 1;
  SetGrowState(Growth::Idle);
  iNpcDetectIdMaps.clear();
  InitBuffWeight();
  ForgetLastPick();
  // A fault in the chips' script costs their effects, not the battle.
  if (BattleMgr) Guard([] { BattleMgr->FlushChipData(); }, "FlushChipData");
  EventManager::QueueEvent(EnterChapterEvent());
  held_.Listen(On<&PlayerInsideGrowCtrl::InsideGrowEventHandler>(this));
  held_.Listen(On<&PlayerInsideGrowCtrl::UISelectBuffEventHandler>(this));
  held_.Listen(On<&PlayerInsideGrowCtrl::OnGrowStateChangeHandler>(this));
  // A step that ends after the run was lost must not report a won room behind its result.
  held_.Listen<BattleClearEvent>([this](const BattleClearEvent&) {
    if (BattleMgr && BattleMgr->CurRoundNum < BattleMgr->LevelLength) IsEnterGrowFSM = false;
  });
  IsPlayerInBuffGet = IsLvUpBusinessed = IsLvAniPlaying = IsEnterGrowFSM = false;
}

void PlayerInsideGrowCtrl::End() {
  ForgetLastPick();
  held_.Release();
  LvUpEndEvent.Clear();
  IsLvUpBusinessed = false;
}

void PlayerInsideGrowCtrl::ForgetLastPick() {
  curSelectedBuffid = 0;
  curSelectBuffType = UIEventType::npc3In1;
}

void PlayerInsideGrowCtrl::SetGrowState(Growth state) {
  if (state != state_) EventManager::QueueEvent(FSMPlayerInsideGrowStateChangeEvent(state_, state));
  state_ = state;
}

void PlayerInsideGrowCtrl::AddGrowExp(int value) {
  Record("InsideExp", iGrowExp += value);
  UIUpdateBuff(UIEventType::iExpUp);
}

void PlayerInsideGrowCtrl::AddGrowCoin(int value) {
  Record("InsideCoin", iCoin += value);
  UIUpdateBuff(UIEventType::iCoinUp);
}

void PlayerInsideGrowCtrl::UIUpdateBuff(UIEventType type) const { EventManager::QueueEvent(UIUpdateEvent(type)); }

void PlayerInsideGrowCtrl::InsideGrowEventHandler(const InsideGrowEvent& event) {
  int experience = 0;
  if (!BattleMgr->isEndlessLoaded) {
    Log::Info("Show Add Exp UI");
    experience = ChapterSystem::Instance().GetCurrentChapterLevelOrderData(BattleMgr->CurRoundNum).insideExp;
  }
  AddGrowExp(experience);
  IsEnterGrowFSM = true;
  EventManager::QueueEvent(RoomClearEvent());
  std::exchange(event.AfterEventAction, nullptr)();
}

void PlayerInsideGrowCtrl::OnGrowStateChangeHandler(const FSMPlayerInsideGrowStateChangeEvent& event) {
  switch (event.latestState) {
    case Growth::ExpAniStop:
      CurLvUpSum = CurLvUpIndex = 0;
      if (CheckLv()) return PlayLvUpAni();
      CheckNpc();
      break;
    case Growth::LvUpAniStop:
      return InsideLvUpAction();
    case Growth::LvUpChoosingUpdateUIEnd:
      return CheckContinuousBuff();
    case Growth::LvUpChooseEnd:
      if (event.lastState != Growth::Idle && event.lastState != Growth::LvUpChooseEnd) ShowGrowAction();
      break;
    default:
      break;
  }
}

bool PlayerInsideGrowCtrl::CheckLv() {
  const bool isGained = CheckInsideLvUp();
  if (!isGained) SetGrowState(Growth::LvUpChooseEnd);
  return isGained;
}

bool PlayerInsideGrowCtrl::CheckInsideLvUp() {
  Log::Info("Inside Buff  CheckLV {0}", iGrowLv);
  const Vantrel::Data::Table::InsideGrowExpTable& levels = *LocalData().InsideGrowExps;
  if (CurLvUpSum == 0 && CurLvUpIndex == 0) {
    CurLvUpSum = levels.GetLv(iGrowExp) - iGrowLv;
  } else if (CurLvUpIndex >= CurLvUpSum) {
    CurLvUpSum = CurLvUpIndex = 0;
  }
  if (iGrowExp < levels.GetTotalExp(iGrowLv) || !levels.CheckKey(iGrowLv + 1)) return false;
  ++iGrowLv;
  ++CurLvUpIndex;
  return true;
}

void PlayerInsideGrowCtrl::PlayLvUpAni() {
  SetGrowState(Growth::LvUpAniPlaying);
  const Callback<> stop = [this] { SetGrowState(Growth::LvUpAniStop); };
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player) Log::Warning("[PlayerInsideGrowCtrl]  Error : 尝试播放升级特效时Player为空!");
  const bool plays = player && StaticDataUtils::Instance()->EffectConfigData->playerInsideLvUpEffect &&
                     Guard([&] { player->PlayInsideLvUpEffect(stop); });
  if (!plays) stop();
}

void PlayerInsideGrowCtrl::InsideLvUpAction() {
  SetGrowState(Growth::LvUpChoosing);
  Log::Info("Inside Buff Show 3 in 1 UI");
  IsLvUpBusinessed = true;
  if (!Guard([this] { MakeLevelOffer(); })) EndWithoutOffer();
  HealForLevel();
}

void PlayerInsideGrowCtrl::MakeLevelOffer() {
  if (IsTutorial()) {
    SelectableBuffs = GetGuideLevelUpIds(iGrowLv);
    ShowLevelOffer();
  } else if (PlayerModel::IsNet()) {
    Log::Info("执行网络请求 【获取buff】 【局内升级】");
    Log::Info("【获取buff】 打开面板");
    // Whoever takes the request calls back after a failure too, with a draw of ours.
    const Callback<> show = On<&PlayerInsideGrowCtrl::ShowLevelOffer>(this);
    if (!EventManager::QueueEvent(NetworkEvent::GetBuffList(TRIGGER::INTRA_UPGRADE, OfferSize, 0, show)))
      EndWithoutOffer();
  } else {
    GetGrowBuffDecision();
    for (const int id : SelectableBuffs) Log::Info("GetGrowBuffDecision {0}", id);
    ShowLevelOffer();
  }
}

void PlayerInsideGrowCtrl::ShowLevelOffer() {
  if (!IsLvUpBusinessed) return;  // the answer to a battle that is over
  SelectableBuffs.empty() ? EndWithoutOffer() : UIUpdateBuff(UIEventType::iLvUp);
}

void PlayerInsideGrowCtrl::EndWithoutOffer() {
  IsLvUpBusinessed = false;
  SetGrowState(Growth::LvUpChooseEnd);
}

void PlayerInsideGrowCtrl::UISelectBuffEventHandler(const UISelectBuffEvent& event) {
  Log::Info("You choose {0} in 3 in 1 UI", event.idx);
  if (event.idx < 0 || event.idx >= std::ssize(SelectableBuffs)) {
    return Log::Warning("The offer has no buff at {0}.", event.idx);
  }
  IsLvUpBusinessed = false;
  const int id = SelectableBuffs[event.idx];
  Guard([id] { BuffSystem::Instance().AddBuff(id); }, "AddBuff");

  if (IsTutorial()) {
    EventManager::QueueEvent(GuideBuffSelectEvent(id));
    EventManager::QueueEvent(BuffSelectEvent(id));
    return SetGrowState(Growth::LvUpChooseEnd);
  }
  if (PlayerModel::IsNet()) {
    NetworkEvent report(NetworkEventType::PushSelectBuff);
    report.buffId = id;
    report.buffType = event.type == UIEventType::iLvUp ? TRIGGER::INTRA_UPGRADE : TRIGGER::NPC;
    EventManager::QueueEvent(std::move(report));
  }
  SetGrowState(Growth::LvUpChoosingUpdateUIBegin);
  UIUpdateBuff(UIEventType::iExpUp);
  curSelectedBuffid = id;
  curSelectBuffType = event.type;
}

void PlayerInsideGrowCtrl::CheckContinuousBuff() {
  if (state_ != Growth::LvUpChoosingUpdateUIEnd) return;
  if (CheckLv()) return SetGrowState(Growth::LvUpAniStop);
  if (curSelectBuffType == UIEventType::iLvUp || !CheckInsideNpcDetect()) {
    EventManager::QueueEvent(BuffSelectEvent(curSelectedBuffid));
  }
  CheckNpc();
}

void PlayerInsideGrowCtrl::ShowGrowAction() {
  if (!std::exchange(IsEnterGrowFSM, false)) return;
  ChapterSystem& chapters = ChapterSystem::Instance();
  const int room = BattleMgr->CurRoundNum;
  BattleUtils::ActorMgr->CurrentWave = -1;
  if (chapters.currentCompleteLevel() < room) chapters.SetCurrentCompleteLevel(chapters.currentCompleteLevel() + 1);
  ++BattleMgr->CurProgress;
  if (room < BattleMgr->LevelLength) ReportProgress();
  Log::Info("结束升级判定！-level idx{0} -completelevel {1} -levelLength {2} ", room, chapters.currentCompleteLevel(),
            BattleMgr->LevelLength);
}

void PlayerInsideGrowCtrl::InvokeLvUpEndEvent() { std::exchange(LvUpEndEvent, {})(); }

bool PlayerInsideGrowCtrl::CheckNpc() {
  if (!CheckInsideNpcDetect()) return false;
  InsideNpcDetectAction();
  return true;
}

void PlayerInsideGrowCtrl::InsideNpcDetectAction() {
  if (iNpcDetectIdMaps.empty()) return;
  NpcOffers& waiting = iNpcDetectIdMaps.front().Ensure();
  if (!waiting.empty()) {
    const auto [npcId, npcType] = *waiting.begin();
    const NpcOffer* offer = std::ranges::find(NpcOfferKinds, npcType, &NpcOffer::Npc);
    if (offer != std::end(NpcOfferKinds)) {
      const Callback<> show = [this, offer] {
        if (!SelectableBuffs.empty()) UIUpdateBuff(offer->Page);
      };
      EventManager::QueueEvent(NetworkEvent::GetBuffList(TRIGGER::NPC, offer->Count, npcId, show));
    }
    waiting.Remove(npcId);
  }
  if (waiting.empty()) iNpcDetectIdMaps.erase(iNpcDetectIdMaps.begin());
}

void PlayerInsideGrowCtrl::InitBuffWeight() {
  DicBuffIdToWeight.Clear();
  for (const auto& row : *LocalData().BuffBaseConfig) DicBuffIdToWeight.Add(row->Id, row->BaseWeight);
}

void PlayerInsideGrowCtrl::GetGrowBuffDecision() {
  Dictionary<int, float> left;
  for (const auto& [id, weight] : DicBuffIdToWeight) {
    if (weight > 0 && BuffSystem::Instance().MayBeTaken(id)) left.Add(id, weight);
  }
  SelectableBuffs.clear();
  if (left.empty()) throw std::runtime_error("随机Buff权重为 0，请检查！！");
  while (SelectableBuffs.size() < OfferSize && !left.empty()) {
    left.Remove(SelectableBuffs.emplace_back(GameHelper::MapWeightSelectOne(left)));
  }
}

float PlayerInsideGrowCtrl::GetTotalWeight() const {
  float total = 0;
  for (const auto& [id, weight] : DicBuffIdToWeight) total += weight;
  return total;
}

int PlayerInsideGrowCtrl::GetBuffIdByWeight(float weight) const {
  float sum = 0;
  for (const auto& [id, share] : DicBuffIdToWeight) {
    if ((sum += share) >= weight) return id;
  }
  Log::Error("Can not find BuffId by Weight {0}", weight);
  return 0;
}

void PlayerInsideGrowCtrl::ReCalWeight(int buffId) {
  Vantrel::Data::VantrelData& tables = LocalData();
  tables.BuffWeightAConfig->Init();
  tables.BuffWeightTableWPChallenge->Init();
  float* weight = DicBuffIdToWeight.Find(buffId);
  if (!weight) return;
  if (!tables.BuffBaseConfig->IsRepeatBuff(buffId)) {
    *weight = 0;
    return;
  }
  const auto& inChapters = tables.BuffWeightAConfig->MapIDToData();
  const auto here = inChapters.find({ChapterSystem::Instance().currentChapterId, buffId});
  if (here == inChapters.end()) return;
  *weight += *weight * tables.BuffBaseConfig->GetInfo(buffId)->SelectedWeightAddPercent * here->second->WeightRate;
}

std::string PlayerInsideGrowCtrl::GetGrowBuffName(int buffId) const {
  return LocalData().BuffBaseConfig->GetInfo(buffId)->Name;
}

std::string PlayerInsideGrowCtrl::GetGrowBuffDescribe(int buffId) const {
  return LocalData().BuffBaseConfig->GetSimpleDescription(buffId);
}

std::string PlayerInsideGrowCtrl::GetGrowBuffDescribeDetail(int buffId) const {
  return LocalData().BuffBaseConfig->GetDetailDescription(buffId);
}

DESCRIBE(PlayerInsideGrowCtrl) {
  using T = PlayerInsideGrowCtrl;
  type.State<&T::iGrowLv, &T::iGrowExp, &T::iCoin, &T::iNpcDetectIdMaps, &T::IsPlayerInBuffGet, &T::IsLvUpBusinessed,
             &T::IsLvAniPlaying, &T::IsEnterGrowFSM, &T::LvUpEndEvent, &T::DicBuffIdToWeight, &T::SelectableBuffs,
             &T::CurLvUpSum, &T::CurLvUpIndex, &T::curSelectedBuffid, &T::curSelectBuffType>()
      .Property<&T::GrowState, &T::SetGrowState>()
      .Methods<&T::Init, &T::End, &T::AddGrowExp, &T::AddGrowCoin, &T::CheckLv, &T::InvokeLvUpEndEvent,
               &T::CheckInsideNpcDetect, &T::CheckNpc, &T::InsideNpcDetectAction, &T::InitBuffWeight,
               &T::GetGrowBuffDecision, &T::GetTotalWeight, &T::GetBuffIdByWeight, &T::ReCalWeight, &T::SetBuffWeight,
               &T::GetBuffWeight, &T::GetGrowBuffName, &T::GetGrowBuffDescribe, &T::GetGrowBuffDescribeDetail,
               &T::UIUpdateBuff, &T::InsideGrowEventHandler, &T::UISelectBuffEventHandler,
               &T::OnGrowStateChangeHandler>();
}
