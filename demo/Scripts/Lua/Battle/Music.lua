-- A boss has a theme of its own, which plays from its arrival to the next room.
Music = {}

function Music:Awake()
  local this, audio, hasBoss = self.this, Types.AudioSystem.Instance, false
  this:Listen("ActiveBossHpBarEvent", function()
    if not hasBoss then audio:PlayBGM("BGM_Boss") end
    hasBoss = true
  end)
  this:Listen("EnterRoomEvent", function()
    if hasBoss then audio:PlayBGM("BGM_Battle") end
    hasBoss = false
  end)
end
