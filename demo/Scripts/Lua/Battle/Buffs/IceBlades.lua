-- Blades that circle the mecha. Each room has a new ring, since a room's end sweeps all bullets away.
local Devices = require("Battle/Buffs/Devices")
local TurnRate, Radius = 220, 1.8

return {ID = 7001, Apply = function(owner, row)
  local count, share = Devices.Numbers(row)
  local ring
  local function remove()
    if Devices.Lives(ring) then ring:RemoveSelf() end
    ring = nil
  end
  local function renew()
    remove()
    local player = Types.GameHelper.Player
    ring = Devices.Place(Devices.battle:GetSkillPrefab("DiamondIceBlade"), "DiamondIceBlade", 0, 0)
    ring:Init(ring.BladePref, player.Owner, TurnRate, count, Radius)
    for _, blade in ipairs(ring.ItemList) do
      local bullet = blade:GetComponent("Bullet")
      bullet.Damage, bullet.DmgName, bullet.creatorID = Devices.Damage(share), row.Name, player.ID
      blade:GetComponent("BulletHit").SourceId = player.ID
    end
  end
  renew()
  owner:Listen("EnterRoomEvent", renew)
  owner:Keep(remove)
end}
