#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "net/game/messages/Enumerations.h"

namespace Internet::Data {
struct Armor;
struct BioChip;
struct PlayerInfo;
struct PlayerSlots;
struct Weapon;
}  // namespace Internet::Data

// A list, map or message that the server left out reads as an empty one.
template <class T>
const T& OrEmpty(const engine::Shared<T>& part) {
  static const T empty{};
  return part ? *part : empty;
}

// Reads a player record of which any part, or the whole, may be missing. It does not keep the record alive.
class RecordView {
 public:
  template <class T>
  using Pieces = engine::Dictionary<int64_t, engine::Shared<T>>;

  struct SlotLevels {
    int Level = 0;
    int Breakthrough = 0;
  };

  RecordView(const Internet::Data::PlayerInfo& record) : record_(&record) {}
  // Of PlayerModel::ServerRecord().
  static RecordView Current();

  const Internet::Data::PlayerInfo* operator->() const { return record_; }

  int Level() const;
  int ItemCount(int itemId) const;
  const Pieces<Internet::Data::Weapon>& Weapons() const;
  const Pieces<Internet::Data::Armor>& Armors() const;
  const Pieces<Internet::Data::BioChip>& Chips() const;

  const Internet::Data::PlayerSlots& Slots() const;
  // None for a slot without a record.
  std::optional<SlotLevels> LevelsOf(Internet::Data::EQUIP_TYPE slot) const;

 private:
  const Internet::Data::PlayerInfo* record_;
};
