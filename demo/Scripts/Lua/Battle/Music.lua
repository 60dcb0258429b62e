-- A boss has a theme of its own, which plays from its arrival to the next room. After the result's jingle the hangar's
-- music comes back. What has no object that could carry a sound node is heard from here.
Music = {}

local JingleSeconds = 5
local sounds = {RoomClearEvent = "BSE_Gate", ActiveSkillReadyEvent = "BSE_Ready"}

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
  this:Listen("GameEndEvent", function()
    Types.GameHelper.Wait(JingleSeconds, function() audio:PlayBGM("BGM_Hangar") end)
  end)
  this:Listen("ActorHpChangeOriginEvent", function(change)
    if change.bPlayer and change.curHp < change.lastHp then play("BSE_Hurt") end
  end)
  for event, clip in pairs(sounds) do
    this:Listen(event, function() play(clip) end)
  end
end
