-- A pickup that opens a black hole under the strongest enemy.
local Devices = require("Battle/Buffs/Devices")
local battle = Devices.battle
local Core, Radius, Pull, Interval = 11, 3, 4, 0.3
local RadiusOfEffect = 2

return {ID = 7006, Apply = function(owner, row)
  local cooldown, seconds, share = Devices.Numbers(row)
  battle:AddHole(Core, cooldown, owner:Own(function()
    local enemy = battle:GetMaxHpEnemy()
    if not Devices.Lives(enemy) then return end
    local place = enemy.Transform.Position
    battle:CreatBlackHoleFromPlayer(place, Radius, share, Pull, seconds, Interval, row.Name)
    battle:PlayEffectQueueFromPrefab(battle:GetEffectConfigData().blackHoleEffect, place, Radius / RadiusOfEffect, seconds)
  end), row)
  owner:Keep(function()
    if Devices.Lives(Types.BattleUtils.ActorMgr) then battle:RemoveHole(Core) end
  end)
end}
