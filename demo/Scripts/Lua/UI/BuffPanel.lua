-- An offer of buffs, of which the player takes one.
local Kind, Panel = Types.UIEventType, require("UI/Panel")

local FadeTime = 0.35
local Rarities = {{"普通", "Lesser"}, {"稀有", "Gain"}, {"史诗", "Special"}, {"传说", "Main"}}
local Offers = {
  [Kind.iLvUp] = {"等级提升", "LEVEL UP"},
  [Kind.npc3In1] = {"补给终端", "SUPPLY TERMINAL"},
  [Kind.npc2Pool1] = {"维修站", "REPAIR BAY", Most = 2},
  [Kind.npcWorkBench] = {"工作台", "WORKBENCH"},
  [Kind.npcWeapon] = {"武器强化", "WEAPON UPGRADE"},
  [Kind.npcSprint] = {"冲刺强化", "DASH UPGRADE"},
  [Kind.npcBuffrepeater] = {"中继站", "RELAY STATION", Most = 2},
}

BuffPanel = {}

function BuffPanel:Awake()
  self.ui, self.cards = Panel.Index(self.this.Owner), {}
  for index, place in ipairs(self.ui.Transform_Cards:Children()) do
    self.cards[index] = Panel.Index(place.Owner)
    self.cards[index].Button_Card.OnClick:Add(function() self:Pick(index) end)
  end
end

function BuffPanel:Knows(kind) return Offers[kind] ~= nil end

local function stacksOf(id)
  local count = 0
  for _, held in ipairs(Types.BuffSystem.Instance.currentBuff) do count = count + (held == id and 1 or 0) end
  return count
end

local function fill(card, id)
  local growth, buffs = Types.PlayerInsideGrowCtrl.Instance, Types.BuffSystem.Instance.BuffBaseConfig
  -- The server may offer a buff that our table lacks, and the game stands still until a card is taken.
  local row, stacks = buffs:CheckKey(id) and buffs:GetInfo(id), stacksOf(id)
  local rarity = Rarities[math.max(1, math.min(row and row.Rarity or 1, #Rarities))]
  card.Image_Picture.Sprite = row and Types.GameHelper.LoadIconSprite(row.Icon) or nil
  card.Label_Name.Text = row and row.Name or "未知强化"
  card.Label_Held.Text = stacks > 0 and "已有 ×" .. stacks or ""
  card.Label_Text.Text = rarity[1]
  card.Image_Rarity.Color = Types.Palette.Of(rarity[2])
  card.Image_Edge.Color = Types.Palette.Of(rarity[2])
  card.Label_Effect.Text = ""
  if row then card.Label_Effect.Text = growth:GetGrowBuffDescribe(id) end
end

-- `onPick` hears the place of the buff, from 0, and its id.
function BuffPanel:Show(kind, ids, onPick)
  local ui, offer = self.ui, Offers[kind]
  self.ids, self.onPick = {}, onPick
  ui.Label_Title.Text, ui.Label_Subtitle.Text = offer[1], offer[2]
  for index, card in ipairs(self.cards) do
    self.ids[index] = index <= math.min(#ids, offer.Most or #ids) and ids[index] or nil
    card.SceneObject_Card:SetActive(self.ids[index] ~= nil)
    if self.ids[index] then self.this:Run(function() fill(card, self.ids[index]) end) end  -- a fault costs its text only
  end

  local group = ui.CanvasGroup_Offer
  group.Alpha = 0
  group.Owner:SetActive(true)
  Types.Tweens.Kill(group)
  Types.Tweens.Fade(group, 1, FadeTime):SetUnscaled()
end

function BuffPanel:Hide() self.ui.SceneObject_Offer:SetActive(false) end

function BuffPanel:Pick(index)
  self:Hide()
  self.onPick(index - 1, self.ids[index])
end
