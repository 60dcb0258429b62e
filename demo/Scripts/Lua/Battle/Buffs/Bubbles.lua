-- A bubble that drifts ahead, and that the flame blows up until it bursts.
local Devices = require("Battle/Buffs/Devices")
local Speed, Growth, Shrinkage, First, Burst, Least = 0.8, 0.06, 0.05, 0.6, 1, 0.25

return {ID = 7003, Apply = function(owner, row)
  local interval, share = Devices.Numbers(row)
  Devices.Every(owner, interval, function()
    local bubble = Devices.Place(Devices.battle:GetSkillPrefab("BubbleBomb"), "BubbleBomb", 2, 0.8)
    bubble:Init(Speed, Growth, Shrinkage, First, Burst, Least, {}, Types.AttackType.Other)
    bubble:SetDamage(Devices.Damage(share))
    bubble.SourceId = Types.GameHelper.Player.ID
    return bubble
  end)
end}
