-- The line goes out once the player has crossed it.
Beacon = {}

function Beacon:OnTriggerEnter()
  local line = self.this.Owner
  local hasHeld = line:GetComponent("BattleClearTriggerDetect").IsInit
  if hasHeld and not Types.BattleUtils.ActorMgr.IsWait then line:SetActive(false) end
end
