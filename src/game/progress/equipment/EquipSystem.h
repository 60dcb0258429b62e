#pragma once
#include "battle/core/EquipEnums.h"
#include "engine/base/Ref.h"
#include "framework/core/Holdings.h"
#include "framework/core/Singleton.h"
#include "game/progress/RecordView.h"
#include "game/progress/properties/GamePropSystem.h"

namespace engine {
class Sprite;
}

// How a weapon or a piece of armor is shown.
struct EquipResData {
  std::string name;
  int rank = 0;
  int reqLv = 0;
  PartType part = PartType::None;
  EquipQuality quality{};
  engine::Ref<engine::Sprite> icon;

  DESCRIBED(EquipResData)
};

// A piece's first main property, and its first sub or speciality property.
struct EquipPropData {
  std::string mainName;
  float mainValue = 0;
  std::string subName;
  float subValue = 0;

  DESCRIBED(EquipPropData)
};

// What the player owns and wears, and the equipment's share of the properties. Offline an item's id is that of its
// table row, online its key in the server's bag; the starting piece that stands in an empty slot keeps the table's.
class EquipSystem : public Singleton<EquipSystem> {
 public:
  engine::Dictionary<int, std::vector<int>> MapSuitIdToEquipIds;  // left to scripts
  PropValues MapEquipPropTypeToValue;
  engine::Dictionary<PartType, int64_t> CurrentEquipped;
  engine::Dictionary<PartType, int64_t> InitialSlotEquip;
  std::vector<int64_t> CurrentBag;
  engine::Shared<Internet::Data::Weapon> DailyWepaon;  // lent until the battle ends

  // Both fill the local record's bag and slots from the catalogue of parts, which must be up to date. The first gives
  // all that the tables list, with the starting pieces on; the second the server's bag.
  void InitEquipData();
  void UpdateNetInfo(const Internet::Data::PlayerInfo& info);
  void ClearData();

  // The player's wish: online it asks the server. Nothing for a piece of another part, or the one that is worn.
  void ResetEquip(PartType part, int64_t replaceId, bool isNet);
  // Puts the piece on; the first also tells the menu actor and the screens.
  void ReplaceEquip(PartType part, int64_t replaceId, bool isNet);
  void ReplaceEquipData(PartType part, int64_t replaceId, bool isNet);
  // Gives the properties and the looks of the piece, while the old one counts as worn. That returns when a battle ends.
  void ReplaceTempEquip(int64_t replaceId, bool isNet, PartType part);
  void ReturnTempEquip();

  // SetEquipPropData makes the sums in one of the two ways, with the temporary pieces in place of the worn ones.
  // SetEquipProp writes them into the properties, and UpdateEquipProps does both.
  void UpdateEquipProps(bool isNet);
  void SetEquipPropData(bool isNet);
  void EquipPropDataNet();
  void EquipPropDataLocal();
  void SetEquipProp();
  // Of what is worn, but for one slot. By the record, only the pieces of its bag count.
  PropValues SumsByRecord(RecordView record, Internet::Data::EQUIP_TYPE excluded = {}) const;
  PropValues SumsByTables(Internet::Data::EQUIP_TYPE excluded = {}) const;

  // Whether the tables mark it as a starting piece.
  bool IsEquipped(int eId) const;
  // Online too, the tables tell for a starting piece. What is no armor counts as a weapon.
  PartType GetPartType(int64_t id, bool isNet) const;
  // Throws KeyNotFound when nothing is worn on that part.
  int64_t GetSamePartEquipped(int64_t id, bool isNet) const;
  // For an id that neither bag nor tables know, both log an error and give an empty record.
  EquipResData GetEquipResData(int64_t id) const;
  EquipPropData GetEquipPropData(int64_t id) const;
  Internet::Data::WEAPON_TYPE GetCurrentEquippedWeaponType() const;

 private:
  class Refill;

  void MirrorBag(RecordView record);
  bool IsChange(PartType part, int64_t replaceId, bool isNet) const;

  engine::Dictionary<PartType, int64_t> temporary_;  // the pieces of ReplaceTempEquip
  Holdings untilBattleEnds_;

  DESCRIBED(EquipSystem)
};
