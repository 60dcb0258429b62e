-- What the flamethrower's buffs share. Each takes its numbers from its row, in the order of its text.
local Devices = {battle = Types.LuaBattleHelper()}
local GameHelper = Types.GameHelper

function Devices.Numbers(row) return table.unpack(GameHelper.Text1SplitF(row.Param)) end
function Devices.Damage(share) return math.floor(GameHelper.GetSkillDamage(share)) end
function Devices.Lives(object) return not Types.ExtensionMethods.IsNull(object) end

-- A copy of the template that far ahead of the player, facing as it does. Gives its component of that class.
function Devices.Place(template, class, ahead, height)
  local player, place = GameHelper.Player.Transform, Types.SceneObject.Instantiate(template).Transform
  Devices.battle:SetTargetPos(place, player.Position + player.Forward * ahead, height)
  place.Forward = player.Forward
  return place:GetComponent(class)
end

-- Calls `make` whenever there are enemies, at most once in that many seconds. What it gives goes with the room or the buff.
function Devices.Every(owner, seconds, make)
  local made = {}
  local function clear()
    for _, device in ipairs(made) do
      if Devices.Lives(device) then device.Owner:Destroy() end
    end
    made = {}
  end
  owner:Keep(clear)
  owner:Listen("RoomClearEvent", clear)
  owner:Run(function(wait)
    while true do
      wait(0.5)
      if Devices.Lives(GameHelper.Player) and #Devices.battle:GetCurrentActiveEnemy() > 0 then
        made[#made + 1] = make()
        wait(seconds - 0.5)
      end
    end
  end)
end

return Devices
