#pragma once
// What an installed chip does in a battle is the business of a script, which is loaded when it is first needed. Scripts
// call these as methods of ChipSystem, whose FuncLuaInitChip is that script's function.

class ChipSystem;

// Hands the star row of each chip in a main slot to the script's "InitChip".
void InitMainSlotChipEffect(ChipSystem& chips);
// The same for any chip and star. The quality makes no difference.
void InitChipCustom(ChipSystem& chips, int ChipId, int ChipLv, int Quality);
void InitLuaEnv(ChipSystem& chips);
