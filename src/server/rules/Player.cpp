// The record as a whole: how it begins, what time does to it, and what its level opens.
#include <ranges>

#include "data/design/chapters/ChallengeTables.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/progress/SystemTables.h"
#include "data/design/properties/PropertyTables.h"
#include "server/rules/Rules.h"

using namespace std::chrono_literals;

namespace Server {
namespace {

constexpr auto TimePerStamina = 6min;
constexpr auto ClockInaccuracy = 1h;
constexpr size_t LongestNickname = 8;
constexpr BUSINESS_MOD ClosedForGood[] = {BUSINESS_MOD::MAIL, BUSINESS_MOD::RECHARGE, BUSINESS_MOD::TECH,
                                          BUSINESS_MOD::STORE};

// Enough to try everything in the hub once.
constexpr std::string_view StartingGoods =
    "60:202002:1|70:300003:1|80:1:20000|80:3:50|80:4:2000|80:122001:100|80:222001:100|80:310003:100|"
    "80:110001:30|80:110002:30|80:310002:30|80:5:1|80:9:1|80:10:1|80:320001:40|80:500001:1";
constexpr auto StartingIdleTime = 2h;
constexpr int StartingOverflow = 10;

DateTime NextDay(DateTime now) { return (now - DayBegins).Date() + 24h + DayBegins; }

DateTime NextMonday(DateTime now) {
  const DateTime day = NextDay(now);
  return day + (8 - day.DayOfWeek()) % 7 * 24h;
}

void BeginEquipment(const Turn& turn) {
  auto worn = Blank<ItemAddInfo>();
  for (const auto& row : *turn.Tables.WeaponConfig) turn.AddGoods(GOODS::WEAPON, row->Id, row->InitEquipped, worn);
  for (const auto& row : *turn.Tables.ArmorConfig) turn.AddGoods(GOODS::ARMOR, row->Id, row->IsInitEquipped, worn);
  turn.Give(worn);
  for (const int64_t id : turn.Bag().Weapons->Keys()) Wear(turn, id);
  for (const auto& [id, armor] : *turn.Bag().Armors) {
    Wear(turn, id);
    ArmorSlotStat& slot = (*turn.Slots().ArmorSlotStats)[armor->ArmorType].Ensure();
    slot.ArmorSlotType = armor->ArmorType;
    slot.SlotLevel = 1;
  }
  turn.Slots().WeaponSlotStat->SlotLevel = turn.Slots().MaxArmorSlotLevel = 1;
}

template <class T>
void BoundNumber(void* value) {
  constexpr T None = -1, Reserve = 1'000'000;  // more than is counted until the next start
  T& number = *static_cast<T*>(value);
  number = std::clamp(number, None, std::numeric_limits<T>::max() - Reserve);
}

void BoundNumbers(const engine::TypeInfo& type, void* value) {
  using engine::Kind;
  if (type.Kind == Kind::Int32) {
    BoundNumber<int32_t>(value);
  } else if (type.Kind == Kind::Int64) {
    BoundNumber<int64_t>(value);
  } else if (type.Kind == Kind::Record) {
    for (const engine::FieldInfo& field : type.Fields) BoundNumbers(*field.Type, field.At(value));
  } else if (type.Kind == Kind::Shared) {
    if (void* const held = type.Holder->Get(value)) BoundNumbers(*type.Element, held);
  } else if (type.Kind == Kind::List && type.List->At) {
    for (size_t i = 0; i < type.List->Size(value); ++i) BoundNumbers(*type.Element, type.List->At(value, i));
  } else if (type.Kind == Kind::Map) {
    const auto boundItem = [](void* itemType, const void*, void* item) {
      BoundNumbers(*static_cast<const engine::TypeInfo*>(itemType), item);
    };
    type.Map->Visit(value, boundItem, const_cast<engine::TypeInfo*>(type.Element));
  }
}

// By a clock that was set back, what has begun goes on for as long as it had left, and until the next end by this
// clock. A week always ends on a Monday.
void SetBack(const Turn& turn, std::chrono::seconds by) {
  PlayerTime& time = *turn.Player().PlayerTime;
  FormerClock& latest = turn.Saved;
  if (latest.SecondsBehind > 0) turn.Saved.EarlierClocks.push_back(latest);
  latest = {time.NextDayUpdate, time.NextWeekUpdate, static_cast<int>(by / 1s)};
  time.NextDayUpdate = std::max(time.NextDayUpdate - by, NextDay(turn.Now));
  time.NextWeekUpdate = NextMonday(std::max(time.NextWeekUpdate - by - ClockInaccuracy, turn.Now));
}

void ReturnToFormer(const Turn& turn) {
  std::vector<FormerClock>& earlier = turn.Saved.EarlierClocks;
  FormerClock& latest = turn.Saved;
  turn.Player().PlayerTime->NextDayUpdate = latest.DayBegun;
  turn.Player().PlayerTime->NextWeekUpdate = latest.WeekBegun;
  latest = earlier.empty() ? FormerClock() : earlier.back();
  if (!earlier.empty()) earlier.pop_back();
}

// A clock that goes back was ahead before or is behind now, and only later can one tell: once it leaps to where a
// former one would be, it was behind that, and all is as before. An absence of that length or more is taken for such a
// leap.
void FollowClock(const Turn& turn) {
  constexpr std::chrono::seconds Furthest(std::numeric_limits<int>::max());  // somebody may have edited the file
  const FormerClock& latest = turn.Saved;
  DateTime& lastSeen = turn.Player().PlayerTime->LastStaminaUpdate;
  const auto passed = std::max(std::chrono::floor<std::chrono::seconds>(turn.Now - lastSeen), -Furthest);
  std::chrono::seconds leap = 0s;
  if (passed < -ClockInaccuracy) {
    leap = passed;
    SetBack(turn, -leap);
  }
  while (latest.SecondsBehind > 0 && passed + ClockInaccuracy >= leap + latest.SecondsBehind * 1s) {
    leap += latest.SecondsBehind * 1s;
    ReturnToFormer(turn);
  }
  // What comes with time does not come by a leap.
  for (DateTime* since : {&lastSeen, &turn.Player().YieldStat->PersistOriginTime, &turn.Saved.RunStart}) {
    if (*since != DateTime()) *since = std::min(*since + leap, turn.Now);
  }
}

// Whether the day or the week that runs is over. The next one then has its ends, by the clock and by the former ones.
bool IsOver(const Turn& turn, DateTime& end, DateTime FormerClock::*formerEnd, DateTime (*endAfter)(DateTime)) {
  end = std::min(end, endAfter(endAfter(turn.Now)));  // somebody may have edited the file
  if (turn.Now < end) return false;
  end = endAfter(turn.Now);
  DateTime now = turn.Now + turn.Saved.SecondsBehind * 1s;
  turn.Saved.*formerEnd = endAfter(now);
  for (FormerClock& clock : turn.Saved.EarlierClocks | std::views::reverse) {
    now = now + clock.SecondsBehind * 1s;
    clock.*formerEnd = endAfter(now);
  }
  return true;
}

// That of the player's level, or else the nearest: other tables may have fewer, and an edited file any level.
const Vantrel::Data::Model::InitPropData& LevelRow(const Turn& turn) {
  const auto& levels = *turn.Tables.InitPropConfig;
  return *levels.GetInfo(std::max(std::min(turn.Level(), levels.Count()), 1));
}

// What does not fit under the level's cap gathers as overflow.
void RegainStamina(const Turn& turn) {
  DateTime& since = turn.Player().PlayerTime->LastStaminaUpdate;
  const int64_t points = (turn.Now - since) / TimePerStamina;
  since = since + points * TimePerStamina;

  const auto& caps = LevelRow(turn);
  const int64_t taken = std::clamp<int64_t>(caps.StaminaAmount - turn.Held(ITEM_TYPE::STAMINA), 0, points);
  turn.Give(ITEM_TYPE::STAMINA, static_cast<int>(taken));
  int& overflow = turn.Player().YieldStat->OverFlowedRecoverStaminaPoints;
  overflow = static_cast<int>(std::min<int64_t>(overflow + points - taken, caps.AccumulativeStamina));
}

void OpenSystems(const Turn& turn) {
  for (const auto& row : *turn.Tables.SystemOpenConfig) {
    const BUSINESS_MOD system{row->Id};
    const bool closed = turn.Level() < row->PlayerLevel || std::ranges::count(ClosedForGood, system) > 0;
    turn.Player().BusinessModControl->BusinessModNotFlag->Set(system, closed);
  }
  turn.Player().YieldStat->IsUnLock =
      !turn.Player().BusinessModControl->BusinessModNotFlag->ValueOr(BUSINESS_MOD::YIELD);
}

void OpenChipSlots(const Turn& turn) {
  constexpr int MainSlot = 1;
  std::vector<int64_t>& slots = *turn.Slots().MainBioChipSlots;
  size_t open = 0;
  for (const auto& row : *turn.Tables.ChipSlotDatas)
    open += row->BioChipSlotType == MainSlot && row->AccountLV <= turn.Level();
  if (open <= slots.size()) return;
  slots.resize(open, -1);
  turn.Player().HintState->BioChipMainSlotHintState->Data->resize(open, true);
}

// The nightmare's card has no way to take its mark away, so it gets none.
void MarkNewChallenges(const Turn& turn, int level) {
  auto& isNew = *turn.Player().HintState->ChallengeHintState->Data;
  for (const auto& row : *turn.Tables.ChallengeConfig) {
    if (row->InstanceType == static_cast<int>(INSTANCE_TYPE::NIGHTMARE_BOSS)) {
      isNew.Remove(row->InstanceID);
    } else if (level >= row->LV) {
      isNew.TryAdd(row->InstanceID, true);
    }
  }
}

}  // namespace

void BeginAccount(const Turn& turn) {
  PlayerInfo& player = turn.Player() = Blank<PlayerInfo>();
  // The client keeps an account's settings by this, also those of one that was deleted.
  player.Id = turn.Now.ToUnixSeconds();
  player.IdB64 = engine::ToString(player.Id);
  player.ServerId = 1;
  player.PlayerBase->Nickname = "驾驶员";
  player.PlayerBase->Level = 1;
  player.PlayerTime->CreatedAt = player.PlayerTime->LastStaminaUpdate = turn.Now;
  player.YieldStat->PersistOriginTime = turn.Now - StartingIdleTime;
  player.YieldStat->OverFlowedRecoverStaminaPoints = StartingOverflow;
  turn.Bag().Items->Set(static_cast<int>(ITEM_TYPE::EXP), 0);
  BeginEquipment(turn);
  turn.Give(turn.Gifts(StartingGoods));
  BeginChapters(turn);
}

void TakeInNewContent(const Turn& turn) {
  OpenChapters(turn);
  RenewMissions(turn, MISSION_TYPE::MAIN);
  turn.Give(ITEM_TYPE::EXP, std::max(LevelRow(turn).Exp - turn.Held(ITEM_TYPE::EXP), 0));
}

void BoundNumbers(Account& account) { BoundNumbers(Account::StaticType(), &account); }

void SettleTime(const Turn& turn) {
  FollowClock(turn);
  RegainStamina(turn);
  PlayerTime& time = *turn.Player().PlayerTime;
  if (IsOver(turn, time.NextWeekUpdate, &FormerClock::WeekBegun, &NextMonday)) {
    RenewMissions(turn, MISSION_TYPE::WEEKLY);
    CloseBoards(turn);
  }
  if (IsOver(turn, time.NextDayUpdate, &FormerClock::DayBegun, &NextDay)) {
    RenewMissions(turn, MISSION_TYPE::DAILY);
    RenewDailyRewards(turn);
    turn.Chapters().InstanceCount->Clear();
    turn.Count(EVENT_TYPE::LOGIN_COUNT);
  }
  time.NightmareBossRewardUpdate = time.NextWeekUpdate;
  time.InstanceCntUpdate = time.NextDayUpdate;
}

void Derive(const Turn& turn) {
  int& level = turn.Player().PlayerBase->Level;
  for (const auto& row : *turn.Tables.InitPropConfig) {
    if (turn.Held(ITEM_TYPE::EXP) >= row->Exp) level = std::max(level, row->Level);
  }
  OpenSystems(turn);
  OpenChipSlots(turn);
  MarkNewChallenges(turn, level);
  DeriveResonances(turn);
}

PlayerInfo Serve(const Turn& turn, const GetPlayerInfo&) {
  turn.Player().PlayerTime->LastLogin = turn.Now;
  return turn.Player();
}

PlayerBase Serve(const Turn& turn, const ChangeNickname& request) {
  const size_t length = engine::Text::Length(request.Nickname.value_or(""));
  Require(length >= 1 && length <= LongestNickname, Data::ERR_NAME_ILLEGAL);
  turn.Player().PlayerBase->Nickname = request.Nickname;
  return *turn.Player().PlayerBase;
}

CommonResp Serve(const Turn& turn, const SaveData& request) {
  Require(request.Key && request.Value, Data::ERR_INVALID_PARAMS);
  turn.Saved.Flags.Set(*request.Key, *request.Value);
  return Done();
}

GetSaveData Serve(const Turn& turn, const LoadData& request) {
  auto answer = Blank<GetSaveData>();
  for (const Text& key : OrEmpty(request.Key)) {
    const std::string* const value = turn.Saved.Flags.Find(key.value_or(""));
    if (!value) continue;
    SaveData& saved = answer.Values->emplace_back().Ensure();
    saved.Key = key;
    saved.Value = *value;
  }
  return answer;
}

ChallengeHintState Serve(const Turn& turn, const SetChallengeHintState& request) {
  ChallengeHintState& marks = *turn.Player().HintState->ChallengeHintState;
  Require(marks.Data->Contains(request.Key), Data::ERR_INVALID_PARAMS);
  marks.Data->Set(request.Key, false);
  return marks;
}

BioChipMainSlotHintState Serve(const Turn& turn, const SetBioChipMainSlotHintState&) {
  BioChipMainSlotHintState& marks = *turn.Player().HintState->BioChipMainSlotHintState;
  marks.Data->assign(marks.Data->size(), false);
  return marks;
}

DESCRIBE(FormerClock) { type.Fields<&FormerClock::DayBegun, &FormerClock::WeekBegun, &FormerClock::SecondsBehind>(); }

DESCRIBE(Account) {
  using A = Account;
  type.Inherits<FormerClock>()
      .Fields<&A::Record, &A::Flags, &A::LastBagId, &A::Tuning, &A::EndlessSeconds, &A::EarlierClocks, &A::IsRunning,
              &A::HasFought, &A::RunStart, &A::RunSeconds, &A::Room, &A::Earned, &A::Result>();
}

}  // namespace Server
