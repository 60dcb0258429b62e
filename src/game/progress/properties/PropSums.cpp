/*
 * Turns a piece from the bag into totals per property. FindPiece wraps the weapon or armor, and
 * AddPiece adds its two lists to a map that the caller owns and can pass on for the next piece.
 */
#include "game/progress/properties/PropSums.h"

#include "net/game/messages/equipment/BagMessages.h"

using namespace Internet::Data;

namespace PropSums {

Piece::Piece(const Weapon& weapon) : Slot(EQUIP_TYPE::WEAPON), Growing(weapon.MainProps), Fixed(weapon.InnerProps) {}
Piece::Piece(const Armor& armor) : Slot(armor.ArmorType), Growing(armor.MainProps), Fixed(armor.SubProps) {}

std::optional<Piece> FindPiece(RecordView record, int64_t id) {
  if (const Shared<Weapon> weapon = record.Weapons().ValueOr(id)) return *weapon;
  if (const Shared<Armor> armor = record.Armors().ValueOr(id)) return *armor;
  return std::nullopt;
}

// Levels count from 1 and breakthroughs from 0. Base 100, upgrade 10 and breakthrough 50 at level
// 3 with 2 breakthroughs give 100 + 20 + 100 = 220.
float ValueAt(const PropInfo& prop, RecordView::SlotLevels levels) {
  return prop.BaseValue + prop.UpgradeValue * (static_cast<float>(levels.Level) - 1) +
         prop.BreakthroughValue * static_cast<float>(levels.Breakthrough);
}

// Null entries are skipped, and a property listed twice counts twice.
void AddBaseValues(PropValues& sums, const Props& props) {
  for (const Shared<PropInfo>& prop : OrEmpty(props)) {
    if (prop) sums[PropNameType{prop->PropType}] += prop->BaseValue;
  }
}

void AddPiece(PropValues& sums, const Piece& piece, RecordView::SlotLevels levels) {
  for (const Shared<PropInfo>& prop : OrEmpty(piece.Growing)) {
    if (prop) sums[PropNameType{prop->PropType}] += ValueAt(*prop, levels);
  }
  AddBaseValues(sums, piece.Fixed);
}

}  // namespace PropSums
