-- The scripts' share of the road from the start screen over the hub into a battle: what is done at which event.
local Events, GameHelper = Types.EventManager, Types.GameHelper

local function find(object, component) return Types.Scenes.Find(object, Types.Inactive.Include):GetComponent(component) end
local function load(scene) Types.AsyncSceneLoader.Instance:AsyncLoadCallBack(scene, nil, true, 0.5) end

local function offerNewLogin(reason)
  local line = Types["Net.Client"].Instance
  if line:IsConnected() then line:Disconnect() end
  find("WarnWindow", "UIWarnWindowView"):Show(reason, "", function() line:LoginIn() end)
end

local function reportHome()
  local name = find("P_MainCanvas", "UIMainView").Text_PlayerName.Text
  print(string.format("Home: %s, level %d", name, Types.GameData.PlayerData.lv))
end

local hasRenamed = false -- since the login; the flag that says so may have been lost on the line

local function pass(flag)
  Events.QueueEvent(Types.NetworkEvent(Types.NetworkEventType.SaveData, flag, GameHelper.Pass))
end

local FirstGuideStep, ArmorGuideStep, LastGuideStep = 1, 4, 10

local function hasBetterArmor()
  local gear = Types.GameDataHelper
  return gear.HasMorePowerfulArmorToPuton(gear.GetEquippedEquipIdByType(Types.PartType.Body))
end

-- A server may leave out a bag without armor.
local function wearsNewArmor()
  local gear, bag = Types.GameDataHelper, Types.GameData.NetPlayerInfo.PlayerBag
  local worn = bag and bag.Armors and bag.Armors[gear.GetEquippedEquipIdByType(Types.PartType.Body)]
  return worn and not gear.IsOriginalArmor(worn.Code)
end

-- No news, no window and no other page lies over the main one.
local function isFree(hub)
  local guide = hub._guideCtrl
  return hub.currentPage == Types.MainUIPage.Main and guide:IsInReach(guide:GetNodeTarget(FirstGuideStep))
end

local function awaitEndOfNews(hub, waitReal)
  local wasFree
  repeat
    wasFree = isFree(hub)
    waitReal(0.6)
  until wasFree and isFree(hub)
end

-- Who has raised the weapon knows what the guide shows, also if he left it before its last word.
local function isGuideOver(steps)
  if steps.CurrentIdx < LastGuideStep and Types.GameDataHelper.GetEquipLevel(Types.PartType.Weapon) > 1 then
    steps.CurrentIdx = LastGuideStep
    pass(GameHelper.Main_10)
  end
  return steps.CurrentIdx >= LastGuideStep
end

-- The guide begins with the armor that the first battle has brought, and goes on with the weapon. Who wears new armor,
-- by himself or because he left the guide there, is only led to the page where that begins.
-- It leaves the player where it ends: a page that turned by itself would put the next battle's button under a hand that
-- upgrades on.
local function guide(hub, waitReal)
  awaitEndOfNews(hub, waitReal)
  local steps = hub._guideCtrl
  local step = wearsNewArmor() and ArmorGuideStep or hasBetterArmor() and FirstGuideStep
  if not step or isGuideOver(steps) then return end
  steps.CurrentIdx = step
  -- At once: a queued event would come after the next frame's press, which may turn the page.
  Events.TriggerEvent(Types.ShowMainSceneGuide(step, false, steps:GetNodeTarget(FirstGuideStep)))
end

-- The hub is deaf while it fades in, and the loading view would hide its dialogs.
local function arriveHome(_, waitReal)
  local hub, loading = find("P_MainCanvas", "UIMainCtrl"), Types.AsyncSceneLoader.Instance.loadView
  repeat waitReal() until hub.IsListening and (not loading or loading.IsEnd)
  if Types.GameData.IsNet and not GameHelper.NetSavaPassed(GameHelper.HasRenamed) then
    if not hasRenamed then return Events.QueueEvent(Types.PlotSystemExitEvent()) end
    pass(GameHelper.HasRenamed)
  end
  Events.QueueEvent(Types.UIUpdateEvent(Types.UIEventType.oPlayerBaseInfoUpdate))
  reportHome()
  if not Types.GameData.IsNet then return end
  local wasGuided = isGuideOver(hub._guideCtrl)
  awaitEndOfNews(hub, waitReal)
  hub:CheckChapterUnlock()
  if not wasGuided then guide(hub, waitReal) end
end

local on = {}

function on.SDKLoginCallBackEvent(event)
  if not event.isSuccess then return offerNewLogin("账号登录失败，请检查网络后重试。") end
  -- A failure is logged and announced by the loader itself.
  Types.GameLoader.Instance:StartConnect(false):Then(function() end)
end

function on.SocketLoginCallBackEvent(event)
  if not event.isSuccess then return offerNewLogin("无法从游戏服务器读取角色，请稍后重试。") end
  hasRenamed = false
  load("S_Main")
end

-- The hub has a window for a login on another device, and none for a lost line. There the next request times out, and
-- that reconnects.
function on.UIReconnectEvent(event)
  local Kind, scene = Types.UIReconnectEventType, Types.Scenes.Active().Name
  local isLost = event._type == Kind.Disconnect or event._type == Kind.InnerErr
  if isLost and scene ~= "S_Start" then Types.HudHelper.PopWarnWindow("与服务器的连接已断开") end
  if event._type == Kind.MultiDevErr and scene == "S_DemoBattle" then
    Types.HudHelper.PopWarnWindow("账号已在其他设备登录，请返回主界面重新登录")
  end
end

function on.RenameOverEvent()
  local view = find("P_MainCanvas", "UIMainView")
  Types.HudHelper.Hide(view.renameWindowView.Owner)
  hasRenamed = true
  pass(GameHelper.HasRenamed)
  view:RefreshPlayerName()
  Events.QueueEvent(Types.UIUpdateEvent(Types.UIEventType.oPlayerBaseInfoUpdate))
  reportHome()
end

function on.NightMareGoBattleEvent() Events.QueueEvent(Types.NetworkEvent(Types.NetworkEventType.BattleStart)) end

function on.RequestBattleStartCallBackEvent(event)
  if event.success then load("S_DemoBattle") end
end

-- The publisher's own window can log the player out.
function on.ReceiveLogoutEvent()
  if Types.Scenes.Active().Name ~= "S_Start" then GameHelper.BackToLogin() end
end

function on.ServerErrorEvent(event) Types.HudHelper.PopWarnWindow(event.serverError.Message) end

-- Before the hub, a listener that breaks off would leave the player waiting for good.
local function watched(listener)
  return function(event)
    local fine, problem = pcall(listener, event)
    if fine then return end
    if Types.Scenes.Active().Name == "S_Start" then offerNewLogin("登录脚本出错，请重试。\n" .. tostring(problem)) end
    error(problem, 0)
  end
end

return function(owner)
  -- That of an earlier login would go on listening.
  Types.RedPointSystem.Instance:DisposeRedPointTreeNode()
  Types.RedPointSystem.Instance:InitRedPointTreeNode()
  Types.PlayerPrefsMgr.SetStringWithoutSpecialKey("DeviceFirstLoad", "false")

  for event, listener in pairs(on) do owner:Listen(event, watched(listener)) end
  local arrival
  owner:Keep(Types.Scenes.Loaded():Add(function(scene)
    if arrival then arrival:Stop() end
    arrival = scene.Name == "S_Main" and owner:Run(arriveHome)
  end))
end
