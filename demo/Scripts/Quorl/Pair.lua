-- Two pellets that fly apart with a beam between them. The pattern holds them until both have ended.
start, step = require("Curtain")(function() return this end, function(call)
  call("setDamage", {factor = 0.8})
  call("escort", {name = "CurtainPellet", rot = -10})
  call("escort", {name = "CurtainPellet", rot = 10})
  call("wait", 6.5)
  call("kill")
end)
