-- Lets the script of a DanmakuBase be written from top to bottom:
--
--   start, step = require("Curtain")(function() return this end, function(call) call("wait", 1); call("kill") end)
--
-- `call` takes an event with its value, or with a table of its keys, and returns when the event has finished. Those of
-- `Instant` take no time, so that a pattern is as dense at every frame rate; a loop of them alone would never end.
local Instant = {emit = true, escort = true, setDamage = true}

return function(script, pattern)
  local running, due

  local function call(event, values)
    local arg = Types.QuorlEventArg.Create()
    if event == "wait" then  -- in a loop it counts from when the last one was due, or each would lose a part of a frame
      local now = Types.Time.Now
      due = (due > now - Types.Time.Delta and due or now) + values
      values = math.max(due - now, 0)
    end
    if type(values) == "table" then
      for key, value in pairs(values) do arg:Append(key, tostring(value)) end
    elseif values then
      arg.Value = tostring(values)
    end
    if not Instant[event] then arg:Bind(script()) end
    script():Call(event, arg)
    if not Instant[event] then coroutine.yield() end
  end

  local function start() running, due = coroutine.create(pattern), Types.Time.Now end
  local function step()
    if coroutine.status(running) == "suspended" then assert(coroutine.resume(running, call)) end
  end
  return start, step
end
