/*
 * Describes the bag's messages: each block gives a type its base, its message number and the
 * members that belong to it. PlayerBag is the whole state and UpdateBag a change to it, built from
 * an ItemAddInfo and an ItemRemoveInfo. The blocks after UpdateBag are requests that spend counted
 * items. A member added to a struct must also be listed in Fields here, or the description does
 * not cover it.
 */
#include "net/game/messages/equipment/BagMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(PlayerBag) {
  type.Inherits<QuilletSerializable>()
      .Message(12500)
      .Fields<&PlayerBag::BioChips, &PlayerBag::Weapons, &PlayerBag::Armors, &PlayerBag::Items, &PlayerBag::Acquired>();
}

DESCRIBE(ItemAddInfo) {
  type.Inherits<QuilletSerializable>()
      .Message(12502)
      .Fields<&ItemAddInfo::Weapons, &ItemAddInfo::Armors, &ItemAddInfo::BioChips, &ItemAddInfo::Items>();
}

DESCRIBE(ItemAddInfoFlag) {
  type.Inherits<QuilletSerializable>()
      .Message(12510)
      .Fields<&ItemAddInfoFlag::Weapons, &ItemAddInfoFlag::Armors, &ItemAddInfoFlag::BioChips,
              &ItemAddInfoFlag::Items>();
}

// Equipment needs only its bag id here, the key of the maps in PlayerBag, whereas a gain has to
// bring the whole record.
DESCRIBE(ItemRemoveInfo) {
  type.Inherits<QuilletSerializable>()
      .Message(12503)
      .Fields<&ItemRemoveInfo::Weapons, &ItemRemoveInfo::Armors, &ItemRemoveInfo::BioChips, &ItemRemoveInfo::Items>();
}

// The same item id may stand in both halves: with 0 held, a gain of 5 and a loss of 3 go 0, 5, 2,
// while the reverse order would pass through -3.
DESCRIBE(UpdateBag) {
  type.Inherits<QuilletSerializable>().Message(12501).Fields<&UpdateBag::Add, &UpdateBag::Remove>();
}

DESCRIBE(DigestStaminaDrug) {
  type.Inherits<QuilletSerializable>().Message(12504).Fields<&DigestStaminaDrug::Id, &DigestStaminaDrug::Count>();
}

DESCRIBE(UnwrapChest) {
  type.Inherits<QuilletSerializable>().Message(12505).Fields<&UnwrapChest::Id, &UnwrapChest::Count>();
}

DESCRIBE(UseLevelUpItem) {
  type.Inherits<QuilletSerializable>().Message(12506).Fields<&UseLevelUpItem::Id, &UseLevelUpItem::Count>();
}

DESCRIBE(UseChestDebris) {
  type.Inherits<QuilletSerializable>().Message(12507).Fields<&UseChestDebris::Id, &UseChestDebris::Count>();
}

DESCRIBE(BioChipDebrisExchange) {
  type.Inherits<QuilletSerializable>()
      .Message(12508)
      .Fields<&BioChipDebrisExchange::Id, &BioChipDebrisExchange::Count>();
}

DESCRIBE(UseBioChipExchangeCard) {
  type.Inherits<QuilletSerializable>()
      .Message(12509)
      .Fields<&UseBioChipExchangeCard::Id, &UseBioChipExchangeCard::Count>();
}

}  // namespace Internet::Data
