-- Hides the change of rooms, and says which one comes, or that the line to the server is lost meanwhile.
local LeastTime, FadeTime = 0.45, 0.25

Curtain = {}

function Curtain:Awake()
  self.ui = require("UI/Panel").Index(self.this.Owner)
  self.this:Listen("UIReconnectEvent", function(event)
    if event._type == Types.UIReconnectEventType.ReconnectTimeLong then self.ui.SceneObject_LostLine:SetActive(true) end
  end)
end

-- At once: the room that was left is gone already.
function Curtain:Close()
  self.closedAt = Types.Time.RealNow
  self.ui.SceneObject_Words:SetActive(false)
  self.ui.SceneObject_LostLine:SetActive(false)
  self.ui.CanvasGroup_Cloth.Alpha = 1
  self.ui.SceneObject_Cloth:SetActive(true)
end

-- A run that begins from its save does so in the room behind which it was saved, and nobody is left there.
local function isBossAhead(battle)
  local isSavedRoom = battle.isEndlessLoaded and #Types.BattleUtils.ActorMgr.WaveEnemyIns == 0
  return Types.LuaBattleHelper():GetCurLevelType() == Types.LevelType.Boss and not isSavedRoom
end

function Curtain:Announce(battle)
  local ui, isBoss = self.ui, isBossAhead(battle)
  ui.Label_Chapter.Text = Types.ChapterSystem.Instance.curChapter.ShownName
  ui.Label_Room.Text = isBoss and "首领" or "房间 " .. battle.CurRoundNum
  ui.Label_Caption.Text = isBoss and "BOSS" or "ROOM " .. battle.CurRoundNum
  ui.Image_Rule.Color = Types.Palette.Of(isBoss and "Danger" or "Accent")
  ui.SceneObject_LostLine:SetActive(false)
  ui.SceneObject_Words:SetActive(true)
end

function Curtain:Open(onOpen)
  self.this:Run(function(_, waitReal)
    local loading = Types.AsyncSceneLoader.Instance.loadView
    while loading and loading.IsActiveAndEnabled do
      self.closedAt = Types.Time.RealNow
      waitReal()
    end
    waitReal(self.closedAt + LeastTime - Types.Time.RealNow)
    Types.Tweens.Fade(self.ui.CanvasGroup_Cloth, 0, FadeTime):SetUnscaled():OnComplete(function()
      self.ui.SceneObject_Cloth:SetActive(false)
      onOpen()
    end)
  end)
end
