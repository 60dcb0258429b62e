#pragma once
// Teaches nlohmann-json and Boost.JSON the player record, with the same JSON as ours.
#include <boost/describe.hpp>
#include <boost/json.hpp>
#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/base/types/TypeOf.h"
#include "net/game/messages/Messages.h"

namespace engine {

template <class K>
std::string KeyText(const K& key) {
  if constexpr (std::is_integral_v<K>) {
    return std::to_string(key);
  } else {
    return TypeOf<K>().Print(&key);
  }
}

template <class K>
K KeyOf(std::string_view text) {
  K key{};
  if constexpr (std::is_integral_v<K>) {
    std::from_chars(text.begin(), text.end(), key);
  } else {
    TypeOf<K>().Parse(text, &key);
  }
  return key;
}

template <class T>
void tag_invoke(boost::json::value_from_tag, boost::json::value& json, const Shared<T>& held) {
  if (held) json = boost::json::value_from(*held);
}
template <class T>
Shared<T> tag_invoke(boost::json::value_to_tag<Shared<T>>, const boost::json::value& json) {
  return json.is_null() ? nullptr : Share(boost::json::value_to<T>(json));
}
inline void tag_invoke(boost::json::value_from_tag, boost::json::value& json, const Optional<std::string>& text) {
  if (text) json = *text;
}
inline Optional<std::string> tag_invoke(boost::json::value_to_tag<Optional<std::string>>,
                                        const boost::json::value& json) {
  return json.is_null() ? Optional<std::string>() : Optional<std::string>(std::string(json.as_string()));
}
template <class K, class V>
void tag_invoke(boost::json::value_from_tag, boost::json::value& json, const Dictionary<K, V>& map) {
  boost::json::object& object = json.emplace_object();
  object.reserve(map.size());
  for (const auto& [key, value] : map) object.emplace(KeyText(key), boost::json::value_from(value));
}
template <class K, class V>
Dictionary<K, V> tag_invoke(boost::json::value_to_tag<Dictionary<K, V>>, const boost::json::value& json) {
  Dictionary<K, V> map;
  for (const auto& entry : json.as_object()) map.Set(KeyOf<K>(entry.key()), boost::json::value_to<V>(entry.value()));
  return map;
}

}  // namespace engine

namespace nlohmann {

template <class T>
struct adl_serializer<engine::Shared<T>> {
  static void to_json(json& out, const engine::Shared<T>& held) {
    if (held) out = *held;
  }
  static void from_json(const json& in, engine::Shared<T>& held) {
    if (!in.is_null()) in.get_to(held.Ensure());
  }
};

template <>
struct adl_serializer<engine::Optional<std::string>> {
  static void to_json(json& out, const engine::Optional<std::string>& text) {
    if (text) out = *text;
  }
  static void from_json(const json& in, engine::Optional<std::string>& text) {
    if (!in.is_null()) text = in.get<std::string>();
  }
};

template <>
struct adl_serializer<engine::DateTime> {
  static void to_json(json& out, engine::DateTime time) { out = time.ToIso(); }
  static void from_json(const json& in, engine::DateTime& time) {
    time = engine::DateTime::TryParse(in.get_ref<const std::string&>()).value();
  }
};

template <class K, class V>
struct adl_serializer<engine::Dictionary<K, V>> {
  static void to_json(json& out, const engine::Dictionary<K, V>& map) {
    out = json::object();
    for (const auto& [key, value] : map) out[engine::KeyText(key)] = value;
  }
  static void from_json(const json& in, engine::Dictionary<K, V>& map) {
    for (const auto& [key, value] : in.get_ref<const json::object_t&>()) value.get_to(map[engine::KeyOf<K>(key)]);
  }
};

}  // namespace nlohmann

namespace Internet::Data {

#define RECORD(Type, ...)                        \
  BOOST_DESCRIBE_STRUCT(Type, (), (__VA_ARGS__)) \
  NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Type, __VA_ARGS__)
RECORD(KeyIntValBool, Map)
RECORD(MultiplexClientBattleStat, Id, Count, CustomStr, CustomFloat)
RECORD(BattleArchive, CourseId, LevelIdx, LevelId, BuffsOwned, WeaponId, IntraUpgradeWeaponBuffRate, TimeSpendSec,
       ClientBattleStats)
RECORD(PropInfo, PropType, BaseValue, UpgradeValue, BreakthroughValue)
RECORD(Skill, Id, SkillType, SkillLevel, Activated)
RECORD(Weapon, Id, Code, WeaponType, StarLevel, Quality, Name, MainProps, CharProps, Skills, InnerProps,
       DebrisTransform, DebrisId, DebrisTransformNum, IsEquiped)
RECORD(ChapterState, CurrentMaxMainChapterId, CurrentMainChapterId, CurrentMainChapterDifficulty, CurrentChapterId,
       CurrentLevelId, CurrentLevelIdx, UnlockChapterIds, CompleteChapterIds, ChapterProgress, InstanceCount,
       InstancePurchaseCount, ChapterRewardLevelNode, BattleArchives, CurrentClientBattleStats, BuffsOwned,
       SpecifiedWeapon)
RECORD(BioChip, Id, Name, Code, Quality, StarNum, Props, OnSlot, OnSlotIdx, DebrisTransform, DebrisId,
       DebrisTransformNum)
RECORD(ArmorChrome, Id, Quality, PropType, PropVal, Num)
RECORD(Armor, Id, Code, Grade, InitialQuality, Quality, QualityLevel, RemoldItems, Name, ReqLv, ViceAmount, ArmorType,
       MainProps, SubProps, SlotNum, Chromes, SuitId, IsEquiped)
RECORD(PlayerBag, BioChips, Weapons, Armors, Items, Acquired)
RECORD(WeaponSlotStat, SlotLevel, SlotBreakthroughLevel, Potential, PotentialLevel, NextRequiredPotentialPoints,
       CorePotential, CorePotentialLevel, CurPotentialPoints)
RECORD(ArmorSlotStat, ArmorSlotType, SlotLevel, SlotBreakthroughLevel, MainPropGainRate, ChargeLevel, ChargeFailedExp,
       ChargeFailedExpCap)
RECORD(EquipSlotLevelResonance, CurResonanceEquipSlotLevel, CurResonanceEquipSlotNum, NextResonanceEquipSlotLevel,
       NextResonanceEquipSlotNum)
RECORD(ArmorEquipResonance, CurResonanceOnArmorMinGrade, CurResonanceOnArmorMinQuality, CurResonanceOnArmorSlotNum,
       NextResonanceOnArmorMinGrade, NextResonanceOnArmorMinQuality, NextResonanceOnArmorSlotNum)
RECORD(PlayerSlots, EquipSlots, WeaponSlotStat, ArmorSlotStats, MaxArmorSlotLevel, EquipSlotLevelResonance,
       ArmorEquipResonance, MainBioChipSlots, SubBioChipSlots)
RECORD(PlayerBase, Nickname, Level, Props, TotalProps, PowerPt)
RECORD(PlayerGacha, ValidFreeGachaSpinCount, GachaSpinCount, GachaRefreshTime)
RECORD(ActivityTime, On, Off, Reward, NextOn)
RECORD(PlayerTime, CreatedAt, LastLogin, LastLogout, LastStaminaUpdate, NextDayUpdate, NextWeekUpdate, FakeTimeUpdate,
       ActivityTime, InstanceCntUpdate, NightmareBossRewardUpdate)
RECORD(YieldStat, IsUnLock, OverFlowedRecoverStaminaPoints, PersistOriginTime)
RECORD(MissionIntegral, CurIntegral, RewardIntegrals, Rewarded)
RECORD(ConditionParam, ConditionType, ParamType, ParamValue)
RECORD(MissionTarget, EventType, EventParams, Hash, Value)
RECORD(Mission, Id, Key, MissionType, MissionTargetType, Targets, TargetNum, Value, Finish, Rewarded)
RECORD(MissionState, MissionIntegrals, MainMissions, WeeklyMissions, DailyMissions, Missions)
RECORD(SignState, Signed, CycleSeq, ContinueSignBefore, ContinueDayCount, DayCount, MaxDayCount, StageRewardState)
RECORD(EventTarget, Done, Target)
RECORD(ItemNotInBagControl, NotInBag, Condition)
RECORD(BusinessModControl, BusinessModNotFlag, Condition)
RECORD(ChallengeHintState, Data, IsSet)
RECORD(BioChipMainSlotHintState, Data)
RECORD(NewWeaponHintState, Data)
RECORD(UnlockTechHintState, Data, Tips)
RECORD(NewBioChipHintState, Data)
RECORD(HintState, ChallengeHintState, BioChipMainSlotHintState, NewWeaponHintState, UnlockTechHintState,
       NewBioChipHintState)
RECORD(PlayerGift, Gifts)
RECORD(PlayerRecharge, Level, CurExp)
RECORD(Mail, Id, Source, Title, Reward, Rewarded, CreatedAt, ExpireAt)
RECORD(MailState, Mails, LastSearchAt)
RECORD(Transaction, Id, StoreId, Count)
RECORD(StoreState, Id, NextAutoRefreshTime, SelfRefreshCount, Transactions, TransactionIds)
RECORD(Store, StoreStates)
RECORD(BossFightInfo, Period, Difficulty, Phase, Damage, LastPhase, LastDamage)
RECORD(PlayerCount, ArmorDecomposeLimit, ArmorResetTime)
RECORD(PlayerInfo, Id, IdB64, GameId, ServerId, ChapterState, PlayerBag, PlayerSlots, PlayerBase, PlayerGacha,
       PlayerTime, YieldStat, MissionState, SignState, ItemNotInBagControl, BusinessModControl, HintState, PlayerGift,
       PlayerRecharge, MailState, Store, BossFightInfo, PlayerCount)
#undef RECORD

// Enumerations travel as numbers.
template <class E>
requires std::is_enum_v<E>
void tag_invoke(boost::json::value_from_tag, boost::json::value& json, E value) { json = static_cast<int32_t>(value); }
template <class E>
requires std::is_enum_v<E> E tag_invoke(boost::json::value_to_tag<E>, const boost::json::value& json) {
  return E{json.to_number<int32_t>()};
}

}  // namespace Internet::Data
