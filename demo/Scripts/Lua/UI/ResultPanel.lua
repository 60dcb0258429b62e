-- How a run has ended, and what it has earned.
local FadeTime = 0.6

ResultPanel = {}

local function nightmare()
  local record = Types.GameData.NetPlayerInfo
  return record and record.BossFightInfo and record.BossFightInfo.Difficulty or 0
end

function ResultPanel:Awake()
  self.ui = require("UI/Panel").Index(self.this.Owner)
  self.nightmare = nightmare()  -- before the server has scored this one
end

local function setFact(row, value, name)
  row.Transform:Find("Value"):GetComponent("Label").Text = tostring(value)
  if name then row.Transform:Find("Text"):GetComponent("Label").Text = name end
end

function ResultPanel:Show(battle, report, onBack)
  local ui, hasWon, growth = self.ui, report.Succeed, Types.PlayerInsideGrowCtrl.Instance
  local isNightmare = battle.ChapterBattleType == Types.ChapterBattleType.BossDungeon
  local isGood = hasWon or isNightmare  -- that boss only ever gives a score
  local color = Types.Palette.Of(isGood and "Main" or "Danger")
  ui.Label_Verdict.Text = isNightmare and "挑战结束" or hasWon and "战斗胜利" or "战斗失败"
  ui.Label_Subtitle.Text = isNightmare and "TRIAL OVER" or hasWon and "VICTORY" or "DEFEAT"
  ui.Label_Verdict.Color, ui.Label_Subtitle.Color = color, color
  ui.Image_Ring.Color, ui.Image_Glow.Color = color, {color.r, color.g, color.b, 0.3}
  ui.SceneObject_Won:SetActive(isGood)
  ui.SceneObject_Lost:SetActive(not isGood)
  ui.Label_Chapter.Text = Types.ChapterSystem.Instance.curChapter.ShownName

  if isNightmare then
    setFact(ui.SceneObject_Progress, battle.NightmareBossStage, "到达阶段  STAGE")
    setFact(ui.SceneObject_Damage, report.NightmareBossDamage)
  else
    setFact(ui.SceneObject_Progress, (hasWon and battle.LevelLength or battle.CurProgress - 1) .. "/" .. battle.LevelLength)
    setFact(ui.SceneObject_Damage, Types.BattleUtils.DamageMgr.AllDamage)
  end
  setFact(ui.SceneObject_Level, "Lv." .. growth.iGrowLv)
  self:ShowNotice(Types.GameData.IsNet and "正在结算…" or "离线战斗没有奖励")

  local group = ui.CanvasGroup_Result
  ui.Button_Back.OnClick:Add(function()
    group.Interactable = false
    onBack()
  end)
  Types.Tweens.Fade(group, 1, FadeTime):SetUnscaled():OnComplete(function() group.Interactable = true end)
end

function ResultPanel:ShowNotice(text) self.ui.Label_Notice.Text = text end

-- None when the run has earned nothing.
function ResultPanel:ShowDrops(drops)
  local ui, count = self.ui, 0
  drops = drops or {}
  local function newCell()
    count = count + 1
    local cell = Types.SceneObject.Instantiate(ui.SceneObject_Reward, ui.Transform_Drops)
    cell:SetActive(true)
    return cell:GetComponent("RewardItemInfo")
  end
  local ids = {}
  for id in pairs(drops.Items or {}) do table.insert(ids, id) end
  table.sort(ids)
  for _, id in ipairs(ids) do newCell():SetItem(id, drops.Items[id], true, false) end
  for _, armor in ipairs(drops.Armors or {}) do newCell():SetArmor(armor, true) end
  for _, weapon in ipairs(drops.Weapons or {}) do
    local cell = newCell()
    cell:SetWeapon(weapon.Code, false)
    cell.Text_name.Owner:SetActive(true)
  end
  for _, chip in ipairs(drops.BioChips or {}) do newCell():SetChip(chip) end
  self:ShowNotice(nightmare() > self.nightmare and "更深的梦魇已被唤醒" or count == 0 and "本次没有获得奖励" or "")
end
