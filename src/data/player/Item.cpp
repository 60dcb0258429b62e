#include "data/player/Item.h"

#include "engine/base/types/Describe.h"

DESCRIBE(Item) { type.Fields<&Item::ItemID, &Item::Name>(); }
