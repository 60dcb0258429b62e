-- A block in front of the mecha, which wears away and hurts whoever touches it. It beats in the flame's time.
local Devices = require("Battle/Buffs/Devices")
local ShareOfHp, Wear, Ahead, Height = 0.5, 0.2, 2, 0.6

return {ID = 7004, Apply = function(owner, row)
  local interval, share = Devices.Numbers(row)
  Devices.Every(owner, interval, function()
    local block = Devices.battle:CreatColorBlock(ShareOfHp, Devices.Damage(share), 1, Ahead, Height)
    block:Init(Wear, 0, 1, {}, Types.AttackType.Other)
    return block
  end)
end}
