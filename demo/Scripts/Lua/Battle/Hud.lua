-- What the battle's canvas leaves to the scripts: the keys, giving up, and what it shows only when it is told.
local Events, GameHelper, Utils = Types.EventManager, Types.GameHelper, Types.BattleUtils
local Key, Kind = Types.KeyCode, Types.UIEventType

local Patience = 10   -- seconds without a hit, or before the open gate
local VainEffort = 3  -- seconds of shooting or standing without one, also with steps between

local Tips = {"PlotGuideTip_1", "PlotGuideTip_2", "powerSkillGuideTip", "coverTip", "rangeTip", "gateTip"}
local PhaseWords, PhasePlace = "<size=48><b>阶段 %d  PHASE %d</b></size>", {0, -240}
local ScoredEnd = "本次挑战将就此结束，并计入当前成绩，确定放弃吗？"

Hud = {}

local function view() return Utils.UIBattleCtrl.View end

local function dash()
  if not GameHelper.IsGamePause() then Events.QueueEvent(Types.BattleRushButtonClickedEvent()) end
end

-- Only the button knows whether the skill is ready.
local function cast()
  local button = view().skillView.skillBt
  if button.IsActiveAndEnabled and button.IsUsable and not GameHelper.IsGamePause() then button.OnClick() end
end

local function giveUp()
  GameHelper.GameResume()
  Utils.BattleMgr:BattleFSMEvent(Types.PTBattleMgr.FSM_EVENT_GIVEUP)
end

-- 0 ends it, if it is there.
local function countDown(seconds)
  local tip = Types.UIBattleWaveView.battleWaveInstance
  if seconds > 0 or tip.IsActiveAndEnabled then tip:ShowWaveTip(math.ceil(seconds)) end
end

-- The ring of its range is shown while it has no target. Unless it is disarmed, that means that all are too far away.
local function effortOf(mecha)
  local state, States = mecha.BehaviorState, Types.PlayerBehaviorState
  if state == States.Shoot then return "shoots" end
  local isFree = mecha.NegativeState == Types.PlayerNegativeState.Normal
  return state == States.Idle and isFree and mecha.shootRange.ActiveSelf and "waits"
end

-- A shot without effect has met cover, or armor that only the power attack breaks.
local function answerToVainFire(mecha)
  local target = mecha:GetCurrentAttackTarget()
  local isArmored = target and target:GetComponent("AIActor").isNormalAttackInvalid
  return isArmored and "powerSkillGuideTip" or "coverTip"
end

function Hud:Awake()
  local this = self.this
  self.keyboard = Types.PlayerCtrlKeyboard(Types.Scenes.FindAll("FloatingJoystick", Types.Inactive.Include)[1])
  require("UI/Panel").Open(this, "StatePanel")

  this:Listen("EnterChapterEvent", function() self:Wire() end)
  this:Listen("FSMLevelStartEvent", function() self:BeginRoom() end)
  this:Listen("ShowWaveDeclineEvent", function(event) countDown(event.duration) end)
  this:Listen("HideWaveDeclineEvent", function() countDown(0) end)
  this:Listen("BattleClearEvent", function() self:Close() end)
  this:Listen("BattleApplicationPauseEvent", function()
    this:Run(function(_, waitReal)
      while Utils.UIBattleCtrl.isOnTurn do waitReal() end
      self:PauseIfLeftAlone()
    end)
  end)
  this:Listen("DamageEvent", function(event)
    if not event.bPlayer then self.idleSince, self.vainSeconds = Types.Time.Now, 0 end
  end)
  this:Listen("RoomClearEvent", function()
    self.isRoomClear, self.idleSince = true, Types.Time.Now
    self:Tell()
  end)
  this:Listen("NightMareBossPhaseUpdateEvent", function() self:AnnouncePhase(Utils.BattleMgr.NightmareBossStage) end)
  this:Listen("UIUpdateEvent", function(event)
    if event.type == Kind.OnBossSpawn then self:AnnounceBoss(event.intParams[1]) end
    if event.type == Kind.iCoinUp then self:ShowCoins() end
    if event.type == Kind.OnCloseBattlePause then self:Close() end
  end)
end

-- The canvas has its view by the time the chapter begins.
function Hud:Wire()
  local this, pause = self.this, view().pauseView
  local function onClick(button, action) this:Keep(button.OnClick:Add(action)) end
  onClick(view().btnRush, dash)
  onClick(pause.btnConfirmOK, giveUp)
  onClick(pause.giveup, function()
    this:Run(function(_, waitReal)
      waitReal()
      if not pause.dlgConfirm.ActiveSelf then giveUp() end
    end)
  end)

  local onKey = this:Own(function(key)
    if self.isClosed then return end
    if key == Key.Space then dash() end
    if key == Key.E then cast() end
  end)
  Types.LuaInput.RegistKeyDownEvent(onKey)
  this:Keep(function() Types.LuaInput.RemoveKeyDownEvent(onKey) end)
end

-- Whoever cannot see the fight cannot fight it. A room that is still loading pauses as it begins.
function Hud:PauseIfLeftAlone()
  local hasBegun = Utils.BattleMgr.FSM_LOADANISTATE == Types.BattleAniState.Stop
  if Types.Application.IsPaused() and hasBegun and not self.isClosed then Utils.UIBattleCtrl:OnPauseClicked() end
end

function Hud:BeginRoom()
  local battle = Utils.BattleMgr
  if self.isClosed then return end
  self:PauseIfLeftAlone()
  GameHelper.Player.CtrlKeyboard = self.keyboard
  self:ShowCoins()
  self.isTimed = battle.ChapterBattleType == Types.ChapterBattleType.BossDungeon
  view().nightmareTime:SetActive(self.isTimed)
  view().pauseView.nightmareTime:SetActive(self.isTimed)
  if self.isTimed then view().pauseView.confirmText.Text = ScoredEnd end
  self.isRoomClear, self.idleSince, self.vainSeconds = false, Types.Time.Now, 0
  local chapters, isMain = Types.ChapterSystem.Instance, battle.ChapterBattleType == Types.ChapterBattleType.Main
  self.isLearning = isMain and not chapters:IsChapterComplete(chapters.currentChapterId)
  local isFirst = self.isLearning and #chapters.curChapter.unlockChapterId == 0
  self:Tell(isFirst and ({"PlotGuideTip_1", "PlotGuideTip_2"})[battle.CurRoundNum])
end

-- What must be known to go on is said again to whoever does not go on.
function Hud:Remind()
  if not self.idleSince then return end
  local now, mecha = Types.Time.Now, GameHelper.Player
  local effort = not self.isRoomClear and mecha and effortOf(mecha)
  if effort then
    self.vainSeconds = (effort == self.effort and self.vainSeconds or 0) + Types.Time.Delta
    self.effort = effort
  end
  local inVain = self.vainSeconds >= VainEffort
  if not inVain and now - self.idleSince < Patience then return end

  self.idleSince, self.vainSeconds = now, 0
  if self.isRoomClear then
    self:Tell("gateTip")
  elseif self.isLearning and #Utils.ActorMgr:GetCurrentActiveEnemy() > 0 then
    self:Tell(not inVain and "PlotGuideTip_1" or self.effort == "waits" and "rangeTip" or answerToVainFire(mecha))
  end
end

-- One at a time; without a name, none.
function Hud:Tell(tip)
  for _, name in ipairs(Tips) do
    view().PlotGuideTip_1.Transform.Parent:Find(name).Owner:SetActive(name == tip)
  end
end

function Hud:ShowCoins()
  local coins = tostring(Types.PlayerInsideGrowCtrl.Instance.iCoin)
  view().coin.Text, view().pauseView.coin.Text = coins, coins
end

function Hud:AnnounceBoss(id)
  view().bossName.Text = GameHelper.VantrelDataIns.MonsterConfig:GetInfo(id).Name
  view().bossBanner:SetActive(true)
end

-- The boss of a nightmare does not fall, but rises again. That is told above the fight, which goes on.
function Hud:AnnouncePhase(phase)
  local banner = view().bossBanner
  banner:SetActive(false)
  banner:GetComponent("RectTransform").AnchoredPosition = PhasePlace
  banner:GetComponent("UIGuideTip").tip = PhaseWords:format(phase, phase)
  banner:SetActive(true)
end

-- With the pause page, if that is open.
function Hud:Close()
  self.isClosed = true
  GameHelper.EndAllPauses()
  Utils.UIBattleCtrl.Owner:SetActive(false)
end

function Hud:Update()
  if self.isClosed then return end
  self.keyboard:Update()
  self:Remind()
  if not self.isTimed then return end
  local battle = Utils.BattleMgr
  local left = math.ceil(battle.LevelSumTime - battle.LevelTimer)
  if left == self.secondsShown then return end
  self.secondsShown = left
  local time = string.format("%d:%02d", left // 60, left % 60)
  view().nightmareTimeText.Text, view().pauseView.nightmareTimeText.Text = time, time
end
