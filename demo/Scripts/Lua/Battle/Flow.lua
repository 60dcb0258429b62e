-- Takes the battle's machine over the steps that wait for the scripts: each room's loading, and the result.
local Events, Utils, Request = Types.EventManager, Types.BattleUtils, Types.NetworkEventType
local Offline, Panel = require("Battle/Offline"), require("UI/Panel")

Flow = {}
local on = {}

-- Also when the scene is left without a result.
local function takeBackTheRun()
  require("Battle/ActorBuffs").RemoveAll()
  require("Battle/Skills").EndAll()
  Types.BuffSystem.Instance:RemoveAllBuff()
end

function Flow:Awake()
  self.isOnline = Types.GameData.IsNet
  self.curtain = Panel.Open(self.this, "Curtain")
  for event, listener in pairs(on) do
    self.this:Listen(event, function(happened) listener(self, happened) end)
  end
  self.this:Keep(takeBackTheRun)
  local chapters = Types.ChapterSystem.Instance
  chapters:PreCacheMapByChapterId(chapters.currentChapterId)
  self.this:Keep(function() chapters:ReleaseCacheMap() end)
  require("Battle/Buffs").LoadScripts()
  if not self.isOnline then Offline.GiveSkills() end
end

function Flow:Start()
  if not self.isOnline then Offline.GiveChips() end
end

function on:FSMBattleLoadAniStateChangeEvent(change)
  if change.latestState ~= Types.BattleAniState.Play then return end
  self.curtain:Close()
  if not self.isOnline then Offline.EnterNextRoom(Utils.BattleMgr) end
  Utils.BattleMgr.FSM_LOADANISTATE = Types.BattleAniState.Playing
end

function on:EnterChapterEvent() Offline.LeaveOutOtherWeaponsBuffs() end

function on:EnterRoomEvent() self.curtain:Announce(Utils.BattleMgr) end

function on:FSMBattleStateChangeEvent(change)
  if change.latestState ~= Types.FSMBattleState.LevelLoadEnd then return end
  self.curtain:Open(function() Utils.BattleMgr.FSM_LOADANISTATE = Types.BattleAniState.Stop end)
end

function on:BuffOnPushRecieveEvent(event) Types.LuaBattleHelper():OnRecieveBuffDrop(event.Items, 1) end

function on:BattleClearEvent()
  self.isOver = true
  takeBackTheRun()
  Types.GameHelper.EndAllPauses()
end

-- Before the battle is cleared away, it only reports the progress.
function on:LuaBattleResultStartEvent(event)
  local report = event.battleEnd
  if self.isOver then
    self.result = Panel.Open(self.this, "ResultPanel")
    self.result:Show(Utils.BattleMgr, report, function() self:Leave(report.Succeed) end)
    Events.QueueEvent(Types.LuaBattleResultEndEvent())
  end
  if not self.isOnline then return end
  local showDrops = self.this:Own(function()
    if self.result then self.result:ShowDrops(Types.GameData.PlayerData.ChapterDropInfo.BattleEndDrop) end
  end)
  Events.QueueEvent(Types.NetworkEvent(Request.BattleEnd, report, showDrops))
end

function on:ShowBattleOverTimeLimitEvent()
  if self.result then self.result:ShowNotice("服务器尚未确认本次战斗，奖励以返回后的记录为准") end
end

function Flow:Leave(hasWon)
  Utils.BattleMgr:BattleWin()
  Types.GameHelper.EndAllPauses()
  if self.isOnline and not hasWon then Events.QueueEvent(Types.NetworkEvent(Request.BattleClear)) end
  Types.AsyncSceneLoader.Instance:AsyncLoadCallBack("S_Main", nil, true, 0.5)
end
