#pragma once
// Requests name an armor by its bag id, and are answered with the whole changed record.
#include "net/game/messages/player/PlayerMessages.h"

namespace Internet::Data {

// An add-on.
struct ArmorChrome : QuilletSerializable {
  int32_t Id = 0;
  QUALITY Quality{};
  int32_t PropType = 0;
  float PropVal = 0;
  int32_t Num = 0;

  DESCRIBED(ArmorChrome)
};

// An owned armor part.
struct Armor : QuilletSerializable {
  int64_t Id = 0;    // its key in the bag
  int32_t Code = 0;  // a row of the armor table
  int32_t Grade = 0;
  QUALITY InitialQuality{};  // with Grade, decides the yield of decomposing
  QUALITY Quality{};
  int32_t QualityLevel = 0;
  MapOf<int32_t, int32_t> RemoldItems;  // item id to the number spent on remoulding
  Text Name;                            // also the key of its icon
  int32_t ReqLv = 0;                    // the player level needed to wear it
  int32_t ViceAmount = 0;
  EQUIP_TYPE ArmorType{};
  ListOf<Shared<PropInfo>> MainProps;  // grow with the level of its slot
  ListOf<Shared<PropInfo>> SubProps;   // tuning replaces them
  int32_t SlotNum = 0;
  ListOf<Shared<ArmorChrome>> Chromes;
  int32_t SuitId = 0;
  bool IsEquiped = false;

  DESCRIBED(Armor)
};

// Proposed sub properties. The server holds the proposal until SetArmorTuningProp accepts it.
struct ArmorTuningProp : QuilletSerializable {
  int64_t Id = 0;
  ListOf<Shared<PropInfo>> Props;

  DESCRIBED(ArmorTuningProp)
};

struct GetArmorTuningProp : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(GetArmorTuningProp)
};

struct SetArmorTuningProp : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(SetArmorTuningProp)
};

struct ArmorRemold : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(ArmorRemold)
};

struct DecomposeArmor : QuilletSerializable {
  ListOf<int64_t> ArmorIds;

  DESCRIBED(DecomposeArmor)
};

struct ArmorChromes : QuilletSerializable {
  ListOf<Shared<ArmorChrome>> Chromes;

  DESCRIBED(ArmorChromes)
};

struct GetAvailableArmorChrome : QuilletSerializable {
  int64_t ArmorId = 0;

  DESCRIBED(GetAvailableArmorChrome)
};

// Fits an add-on.
struct OnArmorChrome : QuilletSerializable {
  int64_t ArmorId = 0;
  int32_t ArmorChromeSlotIndex = 0;
  int32_t ArmorChromeId = 0;

  DESCRIBED(OnArmorChrome)
};

// Takes an add-on out.
struct OffArmorChrome : QuilletSerializable {
  int64_t ArmorId = 0;
  int32_t ArmorChromeSlotIndex = 0;

  DESCRIBED(OffArmorChrome)
};

struct ArmorSlotStat : QuilletSerializable {
  EQUIP_TYPE ArmorSlotType{};
  int32_t SlotLevel = 0;
  int32_t SlotBreakthroughLevel = 0;
  float MainPropGainRate = 0;
  int32_t ChargeLevel = 0;
  int32_t ChargeFailedExp = 0;
  int32_t ChargeFailedExpCap = 0;

  DESCRIBED(ArmorSlotStat)
};

struct ChargeArmorSlot : QuilletSerializable {
  EQUIP_TYPE ArmorSlot{};
  ARMOR_CHARGE_TYPE ArmorChargeType{};

  DESCRIBED(ChargeArmorSlot)
};

// The answer to ChargeArmorSlot.
struct ArmorSlotCharge : QuilletSerializable {
  Shared<struct ArmorSlotStat> ArmorSlotStat;
  bool Result = false;  // the charge succeeded

  DESCRIBED(ArmorSlotCharge)
};

}  // namespace Internet::Data
