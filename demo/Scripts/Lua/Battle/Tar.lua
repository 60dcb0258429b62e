-- Ends a patch of tar. A slowing trap alone lasts until the room is won, and patches on patches hold the player fast.
local Seconds = 3

Tar = {}

function Tar:Start()
  self.this:Run(function(wait)
    wait(Seconds)
    self.this.Owner:Destroy()
    Types.TrapSystem.Instance:RemoveTrap(self.this.Owner:GetComponent("SlowDownTrap"))
  end)
end
