-- A ball of ice where each dash begins.
local Devices = require("Battle/Buffs/Devices")
local Size, Interval = 1, 0.5

return {ID = 7005, Apply = function(owner, row)
  local seconds, share = Devices.Numbers(row)
  owner:Listen("PlayerChangeBehaviorEvent", function(change)
    if change.ToBehaviorState ~= Types.PlayerBehaviorState.Roll then return end
    Devices.battle:CreatElementBall(Types.GameHelper.Player.Transform.Position, Devices.Damage(share), Size, seconds, Interval).DmgName = row.Name
  end)
end}
