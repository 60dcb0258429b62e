-- A boss has a theme of its own, which plays from its arrival to the next room. What has no object that could carry a
-- sound node is heard from here.
Music = {}

function Music:Awake()
  local this, audio, hasBoss = self.this, Types.AudioSystem.Instance, false
  local function play(clip) audio:PlaySE(Types.AudioType.Battle, clip, Types.Vector3.Zero, nil, 1) end
  this:Listen("ActiveBossHpBarEvent", function()
    if not hasBoss then audio:PlayBGM("BGM_Boss") end
    hasBoss = true
  end)
  this:Listen("EnterRoomEvent", function()
    if hasBoss then audio:PlayBGM("BGM_Battle") end
    hasBoss = false
  end)
  this:Listen("RoomClearEvent", function()
    local battle = Types.BattleUtils.BattleMgr
    if battle.CurRoundNum < battle.LevelLength then play("BSE_Gate") end
  end)
  this:Listen("MonsterGroupDeadTriggerEvent", function() play("BSE_Gate") end)
  this:Listen("NightMareBossPhaseUpdateEvent", function() play("BSE_Warn") end)
  this:Listen("ShieldDamageEvent", function(loss)  -- also of one without a shield
    if loss.Actor == Types.GameHelper.Player then play(loss.DamageValue > 0 and "BSE_Hurt" or "ABE_Clink") end
  end)
  this:Listen("ActiveSkillReadyEvent", function() play("BSE_Skill") end)
end
