-- The entry script. The game calls its functions by name (scripting/lua/CallLuaSystem.h) and skips those it lacks.
-- Listeners and timers given to Types.CallLuaSystem.Instance last until the player's data is cleared.
local Buffs, Skills, ActorBuffs = require("Battle/Buffs"), require("Battle/Skills"), require("Battle/ActorBuffs")

function Init()
  print("main.lua is running")
  if Types.GameData.PlayerData then require("Boot")(Types.CallLuaSystem.Instance) end
end

AddBuffOne, RemoveBuffOne, RemoveBuffAll = Buffs.Add, Buffs.Remove, Buffs.RemoveAll

SkillLoad, SkillInit, SkillEnd = Skills.Load, Skills.Begin, Skills.End
SkillWarning, SkillTrigger = Skills.Warn, Skills.Trigger
SkillAction, SkillUpdateAction = Skills.Step, Skills.Step

AddActorBuff, RemoveActorOneBuff, RemoveActorBuff = ActorBuffs.Add, ActorBuffs.RemoveOne, ActorBuffs.Remove
