-- Two arms of pellets that wind outwards, and a closed ring at the end.
start, step = require("Curtain")(function() return this end, function(call)
  call("setDamage", {factor = 0.6})
  for yaw = 0, 540, 15 do
    call("emit", {name = "CurtainPellet", rot = yaw})
    call("emit", {name = "CurtainPellet", rot = yaw + 180})
    call("wait", 0.08)
  end
  call("emitCircle", {name = "CurtainPellet", rot = 20, delay = 0})
  call("kill")
end)
