-- Counts clicks in its view model, and tells of each through the event bus.
Counter = {}

function Counter:Awake()
  self.this:Listen("GameEndEvent", function(event) self:Show(event.bWin and "won" or "lost") end)
  self.this:Keep(button.OnClick:Add(function() self:Count() end))
end

function Counter:Count()
  clicks = clicks + 1
  self.this:Notify("clicks")
  Types.EventManager.QueueEvent(Types.GameEndEvent(true))
end

function Counter:Show(outcome)
  label.Text = ("Round %d %s"):format(clicks, outcome)
  print("Lua heard the event: " .. label.Text)
end
