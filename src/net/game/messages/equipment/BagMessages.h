#pragma once
// Equipment is known by its bag id; `Items` are counts by item id.
#include "net/game/messages/equipment/ArmorMessages.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "net/game/messages/equipment/WeaponMessages.h"

namespace Internet::Data {

struct PlayerBag : QuilletSerializable {
  MapOf<int64_t, Shared<BioChip>> BioChips;
  MapOf<int64_t, Shared<Weapon>> Weapons;
  MapOf<int64_t, Shared<Armor>> Armors;
  MapOf<int32_t, int32_t> Items;
  MapOf<int32_t, bool> Acquired;

  DESCRIBED(PlayerBag)
};

// A gain. In an answer it is only for showing: the bag changes by UpdateBag alone.
struct ItemAddInfo : QuilletSerializable {
  ListOf<Shared<Weapon>> Weapons;
  ListOf<Shared<Armor>> Armors;
  ListOf<Shared<BioChip>> BioChips;
  MapOf<int32_t, int32_t> Items;

  DESCRIBED(ItemAddInfo)
};

// One flag for each entry of an ItemAddInfo.
struct ItemAddInfoFlag : QuilletSerializable {
  ListOf<bool> Weapons;
  ListOf<bool> Armors;
  ListOf<bool> BioChips;
  MapOf<int32_t, bool> Items;

  DESCRIBED(ItemAddInfoFlag)
};

struct ItemRemoveInfo : QuilletSerializable {
  ListOf<int64_t> Weapons;
  ListOf<int64_t> Armors;
  ListOf<int64_t> BioChips;
  MapOf<int32_t, int32_t> Items;

  DESCRIBED(ItemRemoveInfo)
};

// The gain is applied before the loss.
struct UpdateBag : QuilletSerializable {
  Shared<ItemAddInfo> Add;
  Shared<ItemRemoveInfo> Remove;

  DESCRIBED(UpdateBag)
};

// This and the following requests use `Count` items of the item id `Id`.
struct DigestStaminaDrug : QuilletSerializable {
  int32_t Id = 0;
  int32_t Count = 0;

  DESCRIBED(DigestStaminaDrug)
};

struct UnwrapChest : QuilletSerializable {
  int32_t Id = 0;
  int32_t Count = 0;

  DESCRIBED(UnwrapChest)
};

struct UseLevelUpItem : QuilletSerializable {
  int32_t Id = 0;
  int32_t Count = 0;

  DESCRIBED(UseLevelUpItem)
};

struct UseChestDebris : QuilletSerializable {
  int32_t Id = 0;
  int32_t Count = 0;

  DESCRIBED(UseChestDebris)
};

struct BioChipDebrisExchange : QuilletSerializable {
  int32_t Id = 0;
  int32_t Count = 0;

  DESCRIBED(BioChipDebrisExchange)
};

struct UseBioChipExchangeCard : QuilletSerializable {
  int32_t Id = 0;
  int32_t Count = 0;

  DESCRIBED(UseBioChipExchangeCard)
};

}  // namespace Internet::Data
