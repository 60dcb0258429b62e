-- The entry script. The game calls its functions by name (scripting/lua/CallLuaSystem.h) and skips those it lacks.
-- Listeners and timers given to Types.CallLuaSystem.Instance last until the player's data is cleared.

function Init()
  print("main.lua is running")
  if Types.GameData.PlayerData then require("Boot")(Types.CallLuaSystem.Instance) end
end
