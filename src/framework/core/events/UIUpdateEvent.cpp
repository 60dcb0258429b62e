#include "framework/core/events/UIUpdateEvent.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"

using namespace engine;
using namespace Internet::Data;
using E = UIUpdateEvent;

E E::Failed(UIEventType kind, int errCode, std::string errMsg) {
  return With<&E::errCode, &E::errMsg>(kind, errCode, std::move(errMsg));
}

E E::Gained(UIEventType kind, Shared<ItemAddInfo> items) { return With<&E::itemAddInfo>(kind, std::move(items)); }

namespace {

// Scripts hand over as text the numbers whose width they cannot say.
E WithLotteryTexts(UIEventType kind, GACHA_POOL_TYPE pool, const std::string& number, const std::string& id,
                   const std::string& text) {
  return E::With<&E::lotteryType, &E::intParam1, &E::longParam1, &E::strParm>(kind, pool, Parse<int>(number),
                                                                              Parse<int64_t>(id), text);
}

template <auto... Members>
constexpr E (*Of)(UIEventType, decltype(FieldBehind(Members))...) = &E::With<Members...>;

}  // namespace

DESCRIBE(UIUpdateEvent) {
  type.Inherits<GameEvent>()
      .State<&E::type, &E::errCode, &E::errMsg, &E::intParam1, &E::boolParam1, &E::longParam1, &E::goParam1, &E::weapon,
             &E::chip, &E::armorTuningProp, &E::gachaSpinResp, &E::itemAddInfo, &E::itemAddInfo2, &E::missionType,
             &E::rankData, &E::strParm, &E::mailDetail, &E::storeState, &E::intParams, &E::lotteryType>();
  // The shapes in which scripts construct one.
  type.Constructor<UIEventType>().Makers<Of<&E::rankData>, &E::Failed, Of<&E::boolParam1>>();
  type.Makers<Of<&E::weapon>, Of<&E::weapon, &E::longParam1>, Of<&E::chip>, Of<&E::armorTuningProp>>();
  type.Makers<Of<&E::strParm>, Of<&E::intParam1>, Of<&E::longParam1>, Of<&E::gachaSpinResp>>();
  type.Makers<&E::Gained, Of<&E::itemAddInfo, &E::itemAddInfo2>, Of<&E::itemAddInfo, &E::goParam1>,
              Of<&E::itemAddInfo, &E::missionType, &E::longParam1, &E::goParam1>>();
  type.Makers<Of<&E::mailDetail>, Of<&E::storeState>, Of<&E::intParams>, &WithLotteryTexts>();
}
