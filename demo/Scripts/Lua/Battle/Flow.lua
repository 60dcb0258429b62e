-- Takes the battle's machine over the steps that wait for the scripts: each room's loading, and the result.
local Events, Utils, Request = Types.EventManager, Types.BattleUtils, Types.NetworkEventType
local Offline, Panel = require("Battle/Offline"), require("UI/Panel")

local FallTime = 1.1
local FallBlasts = {
  {x = 0, z = 0, size = 3, rest = 0.2}, {x = -0.9, z = 0.5, size = 1.4, rest = 0.15},
  {x = 0.8, z = -0.3, size = 1.6, rest = 0.2}, {x = 0, z = 0.3, size = 2.4, rest = 0}}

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
  if not self.isOnline then Offline.GiveSkills() end
  require("Battle/Buffs").LoadScripts()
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

-- The battle's end takes all fighters away. Until the result covers the room, the figures of those who live stay.
function Flow:LeaveFigure(figure)
  if self.isOver and figure then figure:SetParent(nil) end
end

function on:AIActorDeadEvent(death)
  if not death.IsClear or not death.actor or not death.actor.Owner.ActiveSelf then return end
  self:LeaveFigure(death.actor.Transform:Find("Model"))
end

function on:PlayerDeadEvent()
  local player, battle = Types.GameHelper.Player, Types.LuaBattleHelper()
  if self.hasFallen or Types.ExtensionMethods.IsNull(player) then return end
  if player.HP > 0 then return self:LeaveFigure(player.AvatarObject.Transform) end
  self.hasFallen = true
  local place = player.Transform.Position
  self.this:Run(function(wait)
    for _, blast in ipairs(FallBlasts) do
      local effect = battle:EffectSysPlayFromPrefab(battle:GetEffectConfigData().AIBloomEffect, nil, 1, true).Transform
      battle:SetTargetPos(effect, {place.x + blast.x, 0, place.z + blast.z}, 0.2)
      effect.LocalScale = {blast.size, blast.size, blast.size}
      wait(blast.rest)
    end
  end)
end

function on:LuaBattleResultStartEvent(event)
  if not self.hasFallen then return self:Finish(event.battleEnd) end
  self.this:Delay(FallTime, function() self:Finish(event.battleEnd) end)
end

-- Before the battle is cleared away, it only reports the progress.
function Flow:Finish(report)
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
