#pragma once
#include <string>

#include "game/progress/RecordView.h"

namespace Vantrel::Data {
class VantrelData;
namespace Model {
struct ArmorData;
struct ArmorMainPropertyData;
struct ArmorReformExpendData;
struct ArmorSubPropData;
struct WeaponStarData;
}  // namespace Model
}  // namespace Vantrel::Data

namespace Internet::Data {
struct PropInfo;
}

// So many of an item. Item 0 is no cost at all, item -1 a step that the tables don't have.
struct ItemCost {
  int ItemId = 0;
  int Count = 0;

  static constexpr ItemCost NoSuchStep() { return {-1, -1}; }
  // "item:count"; no cost for a text without a colon. Throws FormatError.
  static ItemCost Parse(std::string_view text);

  bool operator==(const ItemCost&) const = default;

  DESCRIBED(ItemCost)
};

// All that one upgrade asks for.
struct UpgradePrice {
  int PlayerLevel = 0;
  std::vector<ItemCost> Items;
};

// What upgrades cost and give, by any tables and any player's record: the screens and a server price by these same
// rules. It keeps neither alive.
//
//   const UpgradeRules rules(tables, record);
//   if (const auto price = rules.SlotPrice(EQUIP_TYPE::ARM); rules.CanPay(price)) ...
class UpgradeRules {
 public:
  using Armor = Internet::Data::Armor;
  using Props = std::vector<engine::Shared<Internet::Data::PropInfo>>;
  using ArmorRow = Vantrel::Data::Model::ArmorData;
  using MainPropRow = Vantrel::Data::Model::ArmorMainPropertyData;
  using SubPropRow = Vantrel::Data::Model::ArmorSubPropData;
  using StarRow = engine::Shared<Vantrel::Data::Model::WeaponStarData>;

  UpgradeRules(const Vantrel::Data::VantrelData& tables, RecordView record) : tables_(tables), record_(record) {}
  // By the game's tables and the model's record.
  static UpgradeRules Current();

  // Of the next level or star; none at the last. A chip's cost that cannot be read is logged and gives none too.
  std::optional<UpgradePrice> SlotPrice(Internet::Data::EQUIP_TYPE slot) const;
  std::optional<UpgradePrice> StarPrice(const Internet::Data::Weapon& weapon) const;
  std::optional<UpgradePrice> StarPrice(const Internet::Data::BioChip& chip) const;
  ItemCost ReformCost(const Armor& armor) const;
  ItemCost TuningCost(const Armor& armor) const;
  ItemCost DecomposeYield(int grade, int quality) const;

  bool CanPay(const std::optional<UpgradePrice>& price) const;
  bool CanPay(ItemCost cost) const;

  // A weapon's steps go by its Code. Rows that there are not are none.
  StarRow StarStep(int code, int star, int starLevel) const;
  StarRow NextStarStep(int code, int star, int starLevel) const;
  int StarReqLevel(int star, int starLevel) const;
  engine::Shared<Vantrel::Data::Model::ArmorReformExpendData> NextReformStep(int grade, int quality, int level) const;
  engine::Shared<MainPropRow> NextMainProps(int grade, int quality, int level, int part) const;
  // By how much a reform raises that sub property.
  float SubPropGain(const Armor& armor, const std::string& name) const;

  // The piece as it is when just obtained, with the Id -1.
  engine::Shared<Armor> NewArmor(const ArmorRow& row) const;
  Props MainProps(const engine::Shared<MainPropRow>& values) const;
  // As many as the quality has; where the piece names no property, the entry is absent.
  Props SubProps(const engine::Shared<SubPropRow>& values, const ArmorRow& row) const;
  Props MainPropsOfNew(const ArmorRow& row) const;
  Props SubPropsOfNew(const ArmorRow& row) const;
  // None for the empty name. Throws for one that is no property's.
  engine::Shared<Internet::Data::PropInfo> NewProp(const std::string& name, float basic, float lift,
                                                   float breakthrough) const;

 private:
  const Vantrel::Data::VantrelData& tables_;
  RecordView record_;
};
