#pragma once
#include "engine/base/types/Described.h"

// Numbered like the server's EQUIP_TYPE and QUALITY.
DESCRIBED_ENUM(PartType, None, Weapon, Body, Arm, Leg, Headdress, Count);
DESCRIBED_ENUM(EquipQuality, White = 1, Green, Blue, Purple, Orange, Red);

// A chip's shape on the grid: single, horizontal, vertical, or a corner.
DESCRIBED_ENUM(ChipPosType, S1, H2, H3, V2, V3, LT, LB, RT, RB, Count);
