#pragma once
// Summing the properties of the server's pieces.
#include "game/progress/RecordView.h"
#include "game/progress/properties/GamePropSystem.h"
#include "net/game/messages/player/PlayerMessages.h"

namespace PropSums {

using Props = Internet::Data::ListOf<engine::Shared<Internet::Data::PropInfo>>;

// The two lists of a weapon or an armor that count.
struct Piece {
  Piece(const Internet::Data::Weapon& weapon);
  Piece(const Internet::Data::Armor& armor);

  Internet::Data::EQUIP_TYPE Slot;
  Props Growing;  // with the slot's levels
  Props Fixed;
};

// The weapon or else the armor of that id in the bag.
std::optional<Piece> FindPiece(RecordView record, int64_t id);

float ValueAt(const Internet::Data::PropInfo& prop, RecordView::SlotLevels levels);

void AddBaseValues(PropValues& sums, const Props& props);
void AddPiece(PropValues& sums, const Piece& piece, RecordView::SlotLevels levels);

}  // namespace PropSums
