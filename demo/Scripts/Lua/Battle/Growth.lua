-- The scripts' share of the growth within a run: the experience bar, and the offers of buffs.
local Events, GameHelper, Utils = Types.EventManager, Types.GameHelper, Types.BattleUtils
local Kind, State = Types.UIEventType, Types.PlayerInsideGrowState
local Offline, Panel = require("Battle/Offline"), require("UI/Panel")

local FillTime = 0.6

Growth = {}

local function growth() return Types.PlayerInsideGrowCtrl.Instance end
local function view() return Utils.UIBattleCtrl.View end

local function shareOfLevel()
  local levels, level = GameHelper.VantrelDataIns.InsideGrowExps, growth().iGrowLv
  local from, to = levels:GetTotalExp(level - 1), levels:GetTotalExp(level)
  return to > from and math.min((growth().iGrowExp - from) / (to - from), 1) or 1
end

local function showLevel()
  local text = "Lv." .. growth().iGrowLv
  view().level.Text, view().pauseView.levelText.Text = text, text
  view().expUnit.FillAmount = shareOfLevel()
end

function Growth:Awake()
  local this = self.this
  self.panel = Panel.Open(this, "BuffPanel")
  this:Listen("UIUpdateEvent", function(event)
    if event.type == Kind.iExpUp then self:OnExperience() end
    if self.panel:Knows(event.type) then self:Await(event.type) end
  end)
  this:Listen("FSMLevelStartEvent", function()
    if not self:CatchUp() then showLevel() end
  end)
  this:Listen("FSMPlayerInsideGrowStateChangeEvent", function(change)
    if change.latestState == State.LvUpAniPlaying or change.latestState == State.LvUpAniStop then showLevel() end
    if change.latestState ~= State.LvUpChooseEnd or self.isOver then return end
    growth():InvokeLvUpEndEvent()
    self:CatchUp()
  end)
  this:Listen("FSMSkipExpAnimEvent", function()
    if self.filling then self.filling:Complete() end
  end)
  this:Listen("BattleClearEvent", function()
    self.isOver = true
    if self.filling then self.filling:Kill() end
    self.panel:Hide()
  end)
end

function Growth:OnExperience()
  local battle, state = Utils.BattleMgr, growth().GrowState
  if state == State.LvUpChoosingUpdateUIBegin then
    growth().GrowState = State.LvUpChoosingUpdateUIEnd
  elseif growth().IsEnterGrowFSM and battle.CurRoundNum >= battle.LevelLength then
    -- No offer covers the result, and the chapter still counts as complete.
    growth().GrowState = State.ExpAniPlay
    growth().GrowState = State.LvUpChooseEnd
  elseif battle.FSM_LOADANISTATE ~= Types.BattleAniState.Stop then
    if growth().iGrowLv > 1 then showLevel() end  -- a resumed run's; what is gained before the first room rises in it
    self.isExperienceDue = true
  elseif state ~= State.Idle and state ~= State.LvUpChooseEnd then
    self.isExperienceDue = true
  elseif not self.isOver then
    self:FillBar()
  end
end

function Growth:CatchUp()
  if not self.isExperienceDue then return false end
  self.isExperienceDue = false
  self:OnExperience()
  return true
end

-- In game time, so that no offer opens over the pause page.
function Growth:FillBar()
  growth().GrowState = State.ExpAniPlay
  growth().GrowState = State.ExpAniPlaying
  self.filling = Types.Tweens.Fill(view().expUnit, shareOfLevel(), FillTime):OnComplete(function()
    showLevel()
    growth().GrowState = State.ExpAniStop
  end)
end

-- The server's answer may come when the player has just paused. The offer then opens once the game goes on.
function Growth:Await(kind)
  self.this:Run(function(wait)
    while GameHelper.IsGamePause() and not growth().IsPlayerInBuffGet do wait(0.1) end
    if not self.isOver then self:Offer(kind) end
  end)
end

function Growth:Offer(kind)
  local isOffline = not Types.GameData.IsNet
  if isOffline and kind == Kind.npc2Pool1 then Offline.OfferTwoPools() end
  -- An offer that comes while one is open takes its place, its pause, and the NPC that waits for a pick.
  self.npcWaits = self.npcWaits or kind ~= Kind.iLvUp
  if not growth().IsPlayerInBuffGet then GameHelper.GamePause() end
  growth().IsPlayerInBuffGet = true

  self.panel:Show(kind, growth().SelectableBuffs, function(index, id)
    GameHelper.GameResume()
    growth().IsPlayerInBuffGet = false
    Events.QueueEvent(Types.UISelectBuffEvent(index, kind))
    if self.npcWaits then
      self.npcWaits = false
      Types.BuffSystem.Instance:InvokeChatEvent()
      Types.BuffSystem.Instance:InvokeBusinessEvent(false)
    end
    if isOffline then Offline.NotePick(kind, index, id) end
  end)
end
