#pragma once
// All queries over the tables and the player's record. Who needs only one subject includes its header alone.
#include "data/design/items/LocalDropItemData.h"
#include "framework/game/screens/GameUIHelper.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/equipment/EquippedQueries.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "game/progress/equipment/WeaponQueries.h"
#include "game/progress/properties/CombatEffectiveness.h"
