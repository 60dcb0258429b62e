-- An icon for each state that the player is in, with the time that is left of it.
local IconNames = {PlayerImmoBilize = "定身", PlayerSilence = "缴械"}

StatePanel = {}

function StatePanel:Awake()
  local ui, data = require("UI/Panel").Index(self.this.Owner), Types.LuaBattleHelper():GetGameBaseData()
  local icons = {}
  self.states = ui.Transform_States.Owner

  self.this:Listen("AddPlayerStateEvent", function(event)
    local state, icon = event.Buff, Types.SceneObject.Instantiate(ui.SceneObject_State, ui.Transform_States)
    local function image(name) return icon.Transform:Find(name):GetComponent("Image") end
    image("Picture").Sprite = data:GetStateIcon(IconNames[state.name] or state.name)
    image("Kind").Sprite = data:GetStateTypeIcon(state.type)
    icon:SetActive(true)
    for other, shown in pairs(icons) do  -- a ring holds anew in every step; the latest icon stands for all
      if other.name == state.name then shown[1]:SetActive(false) end
    end
    local ring, effect = image("Time"), state.effect
    icons[state] = {icon, self.this:Run(function(wait)
      while not effect.isPermanent do
        ring.FillAmount = effect.buff_remaintime / math.max(effect.buff_current_duration, 1)
        wait(0.1)
      end
    end)}
  end)

  self.this:Listen("RemovePlayerStateEvent", function(event)
    local icon, countdown = table.unpack(icons[event.Buff] or {})
    if not icon then return end
    icons[event.Buff] = nil
    countdown:Stop()
    icon:Destroy()
  end)
end

-- The panels lie above the battle's pages, and these icons belong to one of them.
function StatePanel:Update()
  local hud = Types.BattleUtils.UIBattleCtrl  -- wakes later
  if hud then self.states:SetActive(hud.battlePage.ActiveInHierarchy) end
end
