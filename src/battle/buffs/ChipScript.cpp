/*
 * Passes the star rows of chips to the "InitChip" function of one Lua script. The calls for a chip
 * go through FuncLuaInitChip, which has InitLuaEnv load the script if need be and then takes the
 * function from LoadedScript.
 */
#include "battle/buffs/ChipScript.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "engine/base/types/Describe.h"
#include "game/progress/equipment/ChipSystem.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "scripting/lua/LuaEnvironment.h"

using namespace engine;

namespace {

const std::string ScriptPath = "BattleCore/ChipBuffEffect/ChipBuffEffectMGR.lua";

// Loaded once, and kept until the game ends.
struct LoadedScript : Singleton<LoadedScript> {
  LuaTable Table;
  LuaFunction InitChip;
};

LuaFunction FuncLuaInitChip(ChipSystem& chips) {
  InitLuaEnv(chips);
  return LoadedScript::Instance().InitChip;
}

}  // namespace

void InitLuaEnv(ChipSystem&) {
  LoadedScript& script = LoadedScript::Instance();
  // A table that is set marks the script as loaded, so repeated calls cost little and keep the
  // same function.
  if (script.Table) return;
  script.Table = Ashgrove::Scripts::Lua::LuaEnvironment::I()->CreateLua(ScriptPath);
  script.InitChip = script.Table.FindFunction("InitChip");
}

void InitChipCustom(ChipSystem& chips, int ChipId, int ChipLv, int) {
  FuncLuaInitChip(chips).Call(Vantrel::Data::LocalData().ChipStarDatas->GetChipStarData(ChipId, ChipLv));
}

void InitMainSlotChipEffect(ChipSystem& chips) {
  for (const auto& chip : chips.BuffMainSlotChipIdToData.Values()) {
    // Chips in other slots are passed over. The 0 stands in the place of the quality, which is not
    // read.
    if (chip->OnSlot == int(Internet::Data::BIO_CHIP_SLOT_TYPE::MAIN))
      InitChipCustom(chips, chip->Code, chip->StarNum, 0);
  }
}

DESCRIBE_NAMESPACE(ChipScript) {
  type.Extensions<&InitMainSlotChipEffect, &InitChipCustom, &InitLuaEnv>().Properties<&FuncLuaInitChip>();
}
