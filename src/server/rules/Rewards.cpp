// Where goods come from outside a battle: items, the supply, missions, the sign-in and idle time.
#include "data/design/chapters/ChapterTables.h"
#include "data/design/chips/FragmentTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/items/SupplyTables.h"
#include "data/design/progress/TaskTables.h"
#include "engine/base/text/Parse.h"
#include "server/rules/Rules.h"

using namespace std::chrono_literals;
using engine::Share;
using ItemTag = Vantrel::Data::Table::ItemTable::ItemTag;

namespace Server {
namespace {

constexpr int MostUsesAtOnce = 999;
constexpr int DrawsOfMany = 5;
constexpr auto ShortestIdleTime = 1h, LongestIdleTime = 72h;

// Each use takes one of the item, or as many as its exchange asks, and gives a draw of its group.
ItemAddInfo Use(const Turn& turn, ItemTag kind, int item, int count) {
  const auto row = turn.Tables.ItemConfig->GetInfo(item);
  Require(row && row->DropGroupId != 0 && turn.Tables.ItemConfig->GetItemTag(item) == kind, Data::ERR_INVALID_ITEM);
  Require(count >= 1 && count <= MostUsesAtOnce, Data::ERR_INVALID_PARAMS);
  turn.Pay({item, count * std::max(turn.Tables.ChipExchangeConfig->GetExchangeCount(item), 1)});
  auto goods = Blank<ItemAddInfo>();
  for (int i = 0; i < count; ++i) turn.AddDraw(row->DropGroupId, goods);
  return turn.Give(goods);
}

ItemAddInfo Assemble(const Turn& turn, ItemCost fragments, GOODS kind, int code) {
  turn.Pay(fragments);
  auto goods = Blank<ItemAddInfo>();
  turn.AddGoods(kind, code, 1, goods);
  return turn.Give(goods);
}

void PayForDraws(const Turn& turn, const Vantrel::Data::Model::VoucherCostData& pool, int draws, bool withDiamonds) {
  int& free = (*turn.Player().PlayerGacha->ValidFreeGachaSpinCount)[GACHA_POOL_TYPE{pool.GachaPoolType}];
  if (draws == 1 && free > 0) return void(--free);
  const int vouchers = pool.VoucherNum * draws;
  const int missing = std::max(vouchers - turn.Bag().Items->ValueOr(pool.VoucherId), 0);
  Require(missing == 0 || withDiamonds, Data::ERR_VOUCHER_NOT_ENOUGH);
  turn.Pay({pool.VoucherId, vouchers - missing});
  turn.Pay({static_cast<int>(ITEM_TYPE::DIAMOND), missing * pool.VoucherPriceDiamond});
}

MapOf<int32_t, int64_t>& MissionsOf(MissionState& state, MISSION_TYPE type) {
  return type == MISSION_TYPE::MAIN    ? state.MainMissions
         : type == MISSION_TYPE::DAILY ? state.DailyMissions
                                       : state.WeeklyMissions;
}

// "event_target" or "event_subject_target". A part that is no number is 0, which no event has.
std::vector<int> ConditionOf(const Turn& turn, int missionKey) {
  std::vector<int> numbers;
  for (const std::string& part : engine::Text::Split(turn.Tables.TaskConfig->GetInfo(missionKey)->FinCondition, "_"))
    numbers.push_back(engine::TryParse<int>(part).value_or(0));
  return numbers;
}

void Advance(Mission& mission, int times) {
  int& value = mission.Targets->front()->Value;
  value = std::min(value + times, mission.TargetNum);
  mission.Finish = value == mission.TargetNum;
}

const Vantrel::Data::Model::SignRewardData& SignDay(const Turn& turn, int day) {
  const int cycle = turn.Player().SignState->CycleSeq;
  const auto isThatDay = [&](const auto& row) { return row.Group == cycle && row.day == day; };
  return Found(turn.Tables.signRewardConfig->FindFirst(isThatDay), Data::ERR_CAN_NOT_SIGN);
}

// The furthest normal chapter sets what idle time is worth.
const Vantrel::Data::Model::ChapterData& IdleChapter(const Turn& turn) {
  Require(turn.Player().YieldStat->IsUnLock, Data::ERR_YIELD_IS_NOT_UNLOCK);
  return *turn.Tables.ChapterConfig->GetMainChapterUpTo(turn.Chapters().CurrentMaxMainChapterId->At(1));
}

template <class Answer>
Answer Collected(const Turn& turn, ITEM_TYPE item, int count) {
  Answer answer;
  answer.ItemAddInfo = Share(turn.Give(item, count));
  answer.YieldStat = turn.Player().YieldStat;
  return answer;
}

}  // namespace

Weapon Serve(const Turn& turn, const UsingWeaponFragment& request) {
  const auto& row =
      Found(turn.Tables.WeaponFragmentsConfig->FindByFragment(request.FragmentId), Data::ERR_INVALID_ITEM);
  return *Assemble(turn, {row.FragmentId, row.Quantity}, GOODS::WEAPON, row.WeaponId).Weapons->front();
}

BioChip Serve(const Turn& turn, const UsingBioChipFragment& request) {
  const auto& table = *turn.Tables.ChipFragmentsConfig;
  const int item = request.FragmentId, code = table.GetChipIdByFragid(item);
  Require(code != 0, Data::ERR_INVALID_ITEM);
  return *Assemble(turn, {item, table.GetFragCountByFragid(item)}, GOODS::BIO_CHIP, code).BioChips->front();
}

CommonResp Serve(const Turn& turn, const DigestStaminaDrug& request) {
  Use(turn, ItemTag::StaminaDrug, request.Id, request.Count);
  return Done();
}

CommonResp Serve(const Turn& turn, const UseLevelUpItem& request) {
  Use(turn, ItemTag::LevelItem, request.Id, request.Count);
  return Done();
}

ItemAddInfo Serve(const Turn& turn, const UnwrapChest& request) {
  return Use(turn, ItemTag::Chest, request.Id, request.Count);
}

ItemAddInfo Serve(const Turn& turn, const BioChipDebrisExchange& request) {
  return Use(turn, ItemTag::ChipCoin, request.Id, request.Count);
}

ItemAddInfo Serve(const Turn& turn, const UseBioChipExchangeCard& request) {
  return Use(turn, ItemTag::ChipExchange, request.Id, request.Count);
}

GachaSpinResp Serve(const Turn& turn, const GachaSpin& request) {
  turn.Need(BUSINESS_MOD::SUPPLY);
  const auto band = turn.Tables.VoucherCostConfig->FindFirst(
      [&](const auto& row) { return row.Applies(static_cast<int>(request.GachaPool), turn.Level()); });
  const auto& pool = Found(band, Data::ERR_INVALID_PARAMS);
  const int draws = request.GachaPattern == GACHA_PATTERN::MUTIL ? DrawsOfMany : 1;
  PayForDraws(turn, pool, draws, request.TryDiamondPay);

  auto answer = Blank<GachaSpinResp>();
  answer.GachaPool = request.GachaPool;
  answer.GachaPattern = request.GachaPattern;
  for (int i = 0; i < draws; ++i) {
    auto goods = Blank<ItemAddInfo>();
    turn.AddDraw(pool.RandomID, goods);
    answer.Product->push_back(Share(turn.Give(goods)));
  }
  (*turn.Player().PlayerGacha->GachaSpinCount)[request.GachaPool] += draws;
  turn.Count(EVENT_TYPE::GACHA_SPIN_COUNT, draws);
  return answer;
}

// A mission's id is its key. Those of the day and the week begin anew. A main one follows its row until it is finished.
// One that the tables lack, or a box, may come back with a newer version, and then is as it was.
void RenewMissions(const Turn& turn, MISSION_TYPE type) {
  MissionState& state = *turn.Player().MissionState;
  auto& ids = *MissionsOf(state, type);
  const bool isLasting = type == MISSION_TYPE::MAIN;
  for (const int id : ids.Keys()) {
    if (!isLasting) state.Missions->Remove(id);
  }
  ids.Clear();
  for (const auto& row : *turn.Tables.TaskConfig) {
    if (MISSION_TYPE{row->Type} != type) continue;
    ids.Set(row->Id, row->Id);
    Shared<Mission>& mission = (*state.Missions)[row->Id];
    if (!mission) {
      mission = Share(Blank<Mission>());
      mission->Id = mission->Key = row->Id;
      mission->MissionType = type;
      mission->Targets->emplace_back().Ensure();
    }
    const std::vector<int> condition = ConditionOf(turn, row->Id);
    if (condition.size() < 2 || condition.front() == 0 || condition.back() <= 0) {
      engine::Log::Error("The mission {0} cannot be finished: its condition is \"{1}\"", row->Id, row->FinCondition);
    } else if (!mission->Finish) {
      const EVENT_TYPE event{condition.front()};
      MissionTarget& target = *mission->Targets->front();
      if (std::exchange(target.EventType, event) != event) target.Value = 0;
      mission->TargetNum = condition.back();
      Advance(*mission, 0);
    }
  }
  Shared<MissionIntegral>& kept = (*state.MissionIntegrals)[type];
  if (!isLasting || !kept) kept = Share(Blank<MissionIntegral>());
  MissionIntegral& points = *kept;
  points.RewardIntegrals->clear();
  for (const auto& box : *turn.Tables.taskPointRewardConfig) {
    if (MISSION_TYPE{box->MissionType} == type) points.RewardIntegrals->push_back(box->Point);
  }
  points.Rewarded->resize(std::max(points.Rewarded->size(), points.RewardIntegrals->size()));
}

void Turn::Count(EVENT_TYPE event, int times, int subject) const {
  for (const auto& [id, mission] : *Player().MissionState->Missions) {
    if (mission->Targets->front()->EventType != event || !Tables.TaskConfig->CheckKey(mission->Key)) continue;
    if (const auto condition = ConditionOf(*this, mission->Key); condition.size() > 2 && condition[1] != subject)
      continue;
    Advance(*mission, times);
  }
}

ItemAddInfo Serve(const Turn& turn, const GetMissionReward& request) {
  turn.Need(BUSINESS_MOD::MISSION);
  MissionState& state = *turn.Player().MissionState;
  Mission& mission = Found(state.Missions->ValueOr(request.MissionId), Data::ERR_MISSION_NOT_FOUND);
  Require(mission.Finish, Data::ERR_MISSION_NOT_FINISH);
  Require(!std::exchange(mission.Rewarded, true), Data::ERR_MISSION_REWARDED);
  state.MissionIntegrals->At(mission.MissionType)->CurIntegral += turn.Tables.TaskConfig->GetTaskPoint(mission.Key);
  return turn.Give(turn.Goods(turn.Tables.TaskConfig->GetRewardItemsString(mission.Key)));
}

ItemAddInfo Serve(const Turn& turn, const GetMissionIntegralReward& request) {
  turn.Need(BUSINESS_MOD::MISSION);
  MissionIntegral& points =
      Found(turn.Player().MissionState->MissionIntegrals->ValueOr(request.MissionType), Data::ERR_INVALID_PARAMS);
  const int box = request.RewardIdx;
  Require(box >= 0 && box < std::ssize(*points.RewardIntegrals), Data::ERR_INVALID_PARAMS);
  const int needed = (*points.RewardIntegrals)[box];
  Require(points.CurIntegral >= needed, Data::ERR_MISSION_INTEGRAL_NOT_SATISFIED);
  Require(!(*points.Rewarded)[box], Data::ERR_MISSION_INTEGRAL_REWARDED);
  (*points.Rewarded)[box] = true;
  const int type = static_cast<int>(request.MissionType);
  return turn.Give(turn.Goods(turn.Tables.taskPointRewardConfig->GetRewardItemsString(type, needed)));
}

void RenewDailyRewards(const Turn& turn) {
  for (const auto& pool : *turn.Tables.VoucherCostConfig)
    turn.Player().PlayerGacha->ValidFreeGachaSpinCount->Set(GACHA_POOL_TYPE{pool->GachaPoolType}, 1);

  SignState& sign = *turn.Player().SignState;
  sign.Signed = false;
  if (sign.DayCount < sign.MaxDayCount) return;
  for (const auto& box : turn.Tables.signRewardConfig->GetSignRewardBoxData(sign.CycleSeq)) {
    if (!sign.StageRewardState->ValueOr(box->day, true)) turn.Give(turn.Goods(box->DaysReward));
  }
  sign.CycleSeq = 1;
  sign.DayCount = 0;
  sign.MaxDayCount = static_cast<int>(turn.Tables.signRewardConfig->GetSignRewardData(sign.CycleSeq).size());
  sign.StageRewardState->Clear();
  for (const auto& box : turn.Tables.signRewardConfig->GetSignRewardBoxData(sign.CycleSeq))
    sign.StageRewardState->Set(box->day, false);
}

SignAndGetRewardResp Serve(const Turn& turn, const SignAndGetReward&) {
  turn.Need(BUSINESS_MOD::SIGN);
  SignState& sign = *turn.Player().SignState;
  Require(!std::exchange(sign.Signed, true), Data::ERR_CAN_NOT_SIGN);
  auto answer = Blank<SignAndGetRewardResp>();
  *answer.DailyBonus = turn.Give(turn.Goods(SignDay(turn, ++sign.DayCount).DayReward));
  answer.SignState = turn.Player().SignState;
  return answer;
}

GetSignStageRewardResp Serve(const Turn& turn, const GetSignStageReward& request) {
  SignState& sign = *turn.Player().SignState;
  const bool taken = sign.StageRewardState->ValueOr(request.StageDay, true);
  Require(!taken && request.StageDay <= sign.DayCount, Data::ERR_CAN_NOT_SIGN);
  sign.StageRewardState->Set(request.StageDay, true);
  GetSignStageRewardResp answer;
  answer.ItemAddInfo = Share(turn.Give(turn.Goods(SignDay(turn, request.StageDay).DaysReward)));
  answer.SignState = turn.Player().SignState;
  return answer;
}

YieldStat Serve(const Turn& turn, const GetYieldStat&) { return *turn.Player().YieldStat; }

SettleTimePersistYieldResp Serve(const Turn& turn, const SettleTimePersistYield&) {
  const ItemCost perMinute = ItemCost::Parse(IdleChapter(turn).HangEarnings);
  const engine::TimeSpan idle = turn.Now - std::exchange(turn.Player().YieldStat->PersistOriginTime, turn.Now);
  Require(idle >= ShortestIdleTime, Data::ERR_TIME_PERSIST_YIELD_NOT_VALID);
  const int minutes = static_cast<int>(std::min<engine::TimeSpan>(idle, LongestIdleTime) / 1min);
  return Collected<SettleTimePersistYieldResp>(turn, ITEM_TYPE{perMinute.ItemId}, perMinute.Count * minutes);
}

SettleOverFlowedRecoverStaminaYieldResp Serve(const Turn& turn, const SettleOverFlowedRecoverStaminaYield&) {
  const int points = std::exchange(turn.Player().YieldStat->OverFlowedRecoverStaminaPoints, 0);
  Require(points >= IdleChapter(turn).StaminaCost, Data::ERR_OVER_FLOWED_RECOVER_STAMINA_YIELD_NOT_VALID);
  return Collected<SettleOverFlowedRecoverStaminaYieldResp>(turn, ITEM_TYPE::STAMINA, points);
}

}  // namespace Server
