/*
 * Builds requests to the game server, for C++ callers through named functions and for scripts
 * through a table of constructor shapes. Both ways end in an event with its kind set and the few
 * fields that kind reads, the rest staying at their defaults. For scripts, the argument types pick
 * the maker, and the maker picks the fields. Helpers cover what types alone cannot settle: 64-bit
 * ids that arrive as text, and script functions that must become the right callback.
 */
#include "framework/core/events/NetworkEvent.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/LuaValues.h"

using namespace engine;
using namespace Internet::Data;
using E = NetworkEvent;
using Type = NetworkEventType;

E E::ChangeNickName(std::string name, Callback<> done, decltype(tipCall) tip) {
  return With<&E::nameStr, &E::afterNetWait, &E::tipCall>(Type::ChangeNickName, name, done, tip);
}

E E::ReplaceEquip(PartType part, int64_t equipId) {
  return With<&E::part, &E::equipId>(Type::ReplaceEquip, part, equipId);
}

// The chip's id travels in the general longParam1, not in a field of its own, and done goes to the
// callback without arguments.
E E::LoadBioChip(int64_t chipId, BIO_CHIP_SLOT_TYPE slotType, int slotIndex, Callback<> done) {
  return With<&E::longParam1, &E::BioChipSlotType, &E::SlotIndex, &E::afterNetWait>(Type::LoadBioChip, chipId, slotType,
                                                                                    slotIndex, done);
}

E E::Gacha(GACHA_POOL_TYPE pool, GACHA_PATTERN pattern, bool tryDiamondPay) {
  return With<&E::gachaPoolType, &E::gachaPattern, &E::tryDiamondPay>(Type::Gacha, pool, pattern, tryDiamondPay);
}

// The answer goes to call, which hands over the items received, so afterNetWait stays unset here.
E E::RequestChapterReward(int chapterId, int levelIdx, bool all, decltype(call) received) {
  return With<&E::ChapterId, &E::LevelIdx, &E::IsRecieveAll, &E::call>(Type::RequestChapterReward, chapterId, levelIdx,
                                                                       all, received);
}

// The count and the NPC id are both int, so swapping them would still compile; the order of the
// members decides where each value goes.
E E::GetBuffList(TRIGGER trigger, int count, int npcResId, Callback<> done) {
  return With<&E::buffType, &E::buffCount, &E::npcResId, &E::afterNetWait>(Type::GetBuffList, trigger, count, npcResId,
                                                                           done);
}

E E::SaveData(std::string key, std::string value) {
  return With<&E::saveKey, &E::saveValue>(Type::SaveData, key, value);
}

// Scripts hand over 64-bit ids as text: a number that fits 32 bits is taken for an intParam1.
namespace {

// Keeps the id in longParam1 however small it is: the text "42" gives longParam1 = 42, whereas the
// number 42 would land in intParam1.
E WithIdText(Type kind, const std::string& id) { return E::With<&E::longParam1>(kind, Parse<int64_t>(id)); }

// The nameless bool is not read. It gives this maker a shape different from WithIdText, which
// already takes a kind and one text.
E WithIntText(Type kind, const std::string& number, bool) { return E::With<&E::intParam1>(kind, Parse<int>(number)); }

E WithChipText(Type kind, const std::string& chipId, BIO_CHIP_SLOT_TYPE slotType, int slotIndex, Callback<> done) {
  E event = E::LoadBioChip(Parse<int64_t>(chipId), slotType, slotIndex, done);
  // LoadBioChip has set its own kind, so the kind the script asked for must be put back over it.
  event.type = kind;
  return event;
}

E WithTaskText(Type kind, MISSION_TYPE missionType, const std::string& taskId, Ref<SceneObject> element) {
  return E::With<&E::missionType, &E::longParam1, &E::goParam1>(kind, missionType, Parse<int64_t>(taskId), element);
}

E WithCourseText(Type kind, int chapterId, int levelIdx, bool all, COURSE_TYPE course, INSTANCE_TYPE instance,
                 const std::string& number, decltype(E::call) received) {
  // COURSE_TYPE and INSTANCE_TYPE are here the event's fields, which share their names with the
  // enums used for the parameters above.
  return E::With<&E::ChapterId, &E::LevelIdx, &E::IsRecieveAll, &E::COURSE_TYPE, &E::INSTANCE_TYPE, &E::intParam1,
                 &E::call>(kind, chapterId, levelIdx, all, course, instance, Parse<int>(number), received);
}

// A script's function fits every callback, so the kind of request decides which one it becomes.
template <class... Answer>
void Bind(Callback<Answer...>& callback, const LuaFunction& function) {
  // An empty function leaves the callback unset, so the callback can still be tested for presence.
  // The lambda keeps its own copy of the function, because the answer comes long after this call
  // has returned.
  if (function) callback = [function](Answer... answer) { function.Call(answer...); };
}

E WithCallback(Type kind, const LuaFunction& done) {
  E event(kind);
  // These two kinds answer with items and so need call; other kinds made here get the callback
  // without arguments.
  const bool givesItems = kind == Type::ReceiveTimeOverflow || kind == Type::ReceiveStaminaOverflow;
  givesItems ? Bind(event.call, done) : Bind(event.afterNetWait, done);
  return event;
}

E WithIdAndCallback(Type kind, int64_t id, const LuaFunction& done) {
  E event(kind);
  if (kind == Type::GetDailyWeapon) {
    // A weapon request reads a 32-bit id. Without this check 2147483648 would wrap to -2147483648
    // and ask for another instance; now it throws before an event is sent.
    if (!std::in_range<int>(id)) throw std::out_of_range("no instance has such an id");
    event.intParam1 = static_cast<int>(id);
    Bind(event.afterNetWaitWeapon, done);
  } else {
    event.longParam1 = id;
    // A chip upgrade reports a bool and the chip, so its function must go to the callback with
    // those two arguments.
    kind == Type::UpgradeBipChip ? Bind(event.afterNetWaitChipRankUp, done) : Bind(event.afterNetWait, done);
  }
  return event;
}

// Names With for these members as a plain function pointer that can stand in a list of makers. For
// part and equipId its parameters are the kind, a PartType and an int64_t.
template <auto... Members>
constexpr E (*Of)(Type, decltype(FieldBehind(Members))...) = &E::With<Members...>;

}  // namespace

DESCRIBE(NetworkEvent::BattlePlayerInfo) {
  type.Fields<&BattlePlayerInfo::hp, &BattlePlayerInfo::mp, &BattlePlayerInfo::insideExp>();
}

// Lists every field of the struct, then the shapes. A new maker needs parameter types that tell it
// apart from those already listed.
DESCRIBE(NetworkEvent) {
  type.Inherits<GameEvent>()
      .State<&E::type, &E::serverInfo, &E::info, &E::battleEnd, &E::addInfo, &E::removeInfo, &E::part, &E::equipId,
             &E::longParam1, &E::intParam1, &E::boolParam1, &E::goParam1, &E::listLong, &E::gachaPoolType,
             &E::gachaPattern, &E::tryDiamondPay, &E::missionType, &E::COURSE_TYPE, &E::INSTANCE_TYPE,
             &E::BioChipSlotType, &E::SlotIndex, &E::slotNum, &E::needUpdateBag, &E::buffId, &E::afterNetWait,
             &E::afterNetWaitBool, &E::afterNetWaitChipRankUp, &E::afterNetWaitWeapon, &E::call, &E::buffType,
             &E::buffCount, &E::npcResId, &E::ChapterId, &E::LevelIdx, &E::IsRecieveAll, &E::strParm, &E::rankType,
             &E::playerInfo, &E::randomBuffs, &E::nameStr, &E::tipCall, &E::buyStoreId, &E::buyPropId, &E::buyCount,
             &E::saveKey, &E::saveValue, &E::getKey, &E::strList, &E::loadValue, &E::loadValueList>();
  // The shapes in which scripts construct a request.
  type.Constructor<Type>().Makers<&WithIdText, Of<&E::serverInfo>, Of<&E::randomBuffs>, Of<&E::info>>();
  type.Makers<Of<&E::nameStr, &E::afterNetWait, &E::tipCall>, Of<&E::battleEnd, &E::afterNetWait>>();
  type.Makers<Of<&E::part, &E::equipId>, Of<&E::part, &E::boolParam1>>();
  type.Makers<Of<&E::longParam1>, &WithCallback, &WithIdAndCallback>();
  type.Makers<Of<&E::BioChipSlotType>, Of<&E::longParam1, &E::BioChipSlotType, &E::SlotIndex, &E::afterNetWait>,
              &WithChipText>();
  // The bare int shape stands beside the 64-bit one above, which is why an id that may be small
  // has to come as text.
  type.Makers<Of<&E::intParam1>, &WithIntText, Of<&E::strParm, &E::intParam1>, Of<&E::intParam1, &E::goParam1>>();
  type.Makers<Of<&E::missionType, &E::intParam1>, Of<&E::missionType, &E::intParam1, &E::goParam1>,
              Of<&E::missionType, &E::longParam1, &E::goParam1>, &WithTaskText>();
  type.Makers<Of<&E::listLong>, Of<&E::gachaPoolType, &E::gachaPattern, &E::tryDiamondPay>>();
  type.Makers<Of<&E::ChapterId, &E::LevelIdx, &E::IsRecieveAll, &E::call>, &WithCourseText,
              Of<&E::slotNum, &E::longParam1>>();
  // Adding and removing differ in the payload's type alone. The maker does not look at the kind,
  // so the script must pass the one that fits.
  type.Makers<Of<&E::addInfo, &E::needUpdateBag>, Of<&E::removeInfo, &E::needUpdateBag>>();
  type.Makers<Of<&E::buffId, &E::buffType>, Of<&E::buffType, &E::buffCount, &E::npcResId, &E::afterNetWait>>();
  // Three ints told apart by order alone: 7, 12, 3 means store 7, prop 12, count 3.
  type.Makers<Of<&E::buyStoreId, &E::buyPropId, &E::buyCount>>();
  type.Makers<Of<&E::saveKey, &E::saveValue>, Of<&E::strList, &E::loadValueList>, Of<&E::playerInfo>,
              Of<&E::rankType>>();
}
