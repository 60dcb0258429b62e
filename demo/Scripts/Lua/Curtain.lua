-- Lets the script of a DanmakuBase be written from top to bottom:
--
--   start, step = require("Curtain")(function() return this end, function(call) call("wait", 1); call("kill") end)
--
-- `call` takes an event with its value, or with a table of its keys, and returns when the event has finished.
return function(script, pattern)
  local running

  local function call(event, values)
    local arg = Types.QuorlEventArg.Create()
    if type(values) == "table" then
      for key, value in pairs(values) do arg:Append(key, tostring(value)) end
    elseif values then
      arg.Value = tostring(values)
    end
    arg:Bind(script())
    script():Call(event, arg)
    coroutine.yield()
  end

  local function start() running = coroutine.create(pattern) end
  local function step()
    if coroutine.status(running) == "suspended" then assert(coroutine.resume(running, call)) end
  end
  return start, step
end
