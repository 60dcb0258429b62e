/*
 * Defines the maker functions of UIUpdateEvent and describes the type to scripts. Each maker goes
 * through With, which pairs the listed member pointers with the arguments in order, so an event
 * carries its kind and the payload that was named. The description then lists the state and the
 * argument shapes, some built by From and some written by hand.
 */
#include "framework/core/events/UIUpdateEvent.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"

using namespace engine;
using namespace Internet::Data;
using U = UIUpdateEvent;

// Screens take errCode 0 as success, so a caller must pass a nonzero code here.
U U::Failed(UIEventType kind, int errCode, std::string errMsg) {
  return With<&U::errCode, &U::errMsg>(kind, errCode, std::move(errMsg));
}

// errCode is not among the members set, so the event reads as a success.
U U::Gained(UIEventType kind, Shared<ItemAddInfo> items) { return With<&U::itemAddInfo>(kind, std::move(items)); }

namespace {

// Scripts hand over as text the numbers whose width they cannot say.
U WithLotteryTexts(UIEventType kind, GACHA_POOL_TYPE pool, const std::string& number, const std::string& id,
                   const std::string& text) {
  // Members and arguments pair by position: number "3" with id "12" gives intParam1 3 and
  // longParam1 12.
  return U::With<&U::lotteryType, &U::intParam1, &U::longParam1, &U::strParm>(kind, pool, Parse<int>(number),
                                                                              Parse<int64_t>(id), text);
}

// Turns a member list into a typed pointer to the matching With, with one parameter per member
// after the kind. It is constexpr because Makers takes its entries as template arguments.
template <auto... Members>
constexpr U (*From)(UIEventType, decltype(FieldBehind(Members))...) = &U::With<Members...>;

}  // namespace

// State lists every field of the struct, so a new field belongs here too.
DESCRIBE(UIUpdateEvent) {
  type.Inherits<GameEvent>()
      .State<&U::type, &U::errCode, &U::errMsg, &U::intParam1, &U::boolParam1, &U::longParam1, &U::goParam1, &U::weapon,
             &U::chip, &U::armorTuningProp, &U::gachaSpinResp, &U::itemAddInfo, &U::itemAddInfo2, &U::missionType,
             &U::rankData, &U::strParm, &U::mailDetail, &U::storeState, &U::intParams, &U::lotteryType>();
  // The shapes in which scripts construct one.
  type.Constructor<UIEventType>().Makers<From<&U::rankData>, &U::Failed, From<&U::boolParam1>>();
  type.Makers<From<&U::weapon>, From<&U::weapon, &U::longParam1>, From<&U::chip>, From<&U::armorTuningProp>>();
  // These shapes all take a kind and one value, so only the value's type tells them apart.
  type.Makers<From<&U::strParm>, From<&U::intParam1>, From<&U::longParam1>, From<&U::gachaSpinResp>>();
  type.Makers<&U::Gained, From<&U::itemAddInfo, &U::itemAddInfo2>, From<&U::itemAddInfo, &U::goParam1>,
              From<&U::itemAddInfo, &U::missionType, &U::longParam1, &U::goParam1>>();
  // WithLotteryTexts takes five arguments, as does the mission shape above; their second arguments
  // differ in type.
  type.Makers<From<&U::mailDetail>, From<&U::storeState>, From<&U::intParams>, &WithLotteryTexts>();
}
