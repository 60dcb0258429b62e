-- A tower beside the mecha that sprays snow both ways while it turns.
local Devices = require("Battle/Buffs/Devices")
local Range, Angle, Nozzles, HitsASecond = 4, 35, 2, 4

return {ID = 7002, Apply = function(owner, row)
  local interval, seconds, share = Devices.Numbers(row)
  Devices.Every(owner, interval, function()
    local tower = Devices.Place(Devices.battle:GetEffectConfigData().blizzardDevice, "BlizzardDevice", 1.2, 0)
    tower:SetFlameConfig(Range, Angle, Nozzles, HitsASecond)
    tower:SetDamage(Devices.Damage(share))
    tower:SetDmgName(row.Name)
    tower:Launch(seconds, 0.5, seconds - 0.5)
    return tower
  end)
end}
