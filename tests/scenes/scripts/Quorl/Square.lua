-- Walks the four sides of a square, again and again.
local sides = {{1, 0}, {0, -1}, {-1, 0}, {0, 1}}

function start() walked = 0 end

function step()
  if walked == #sides then print("Quorl walked " .. walked .. " sides") end
  local side = sides[walked % #sides + 1]
  walked = walked + 1
  local arg = Types.QuorlEventArg.Create()
  arg:Append("x", side[1] * 400)
  arg:Append("y", side[2] * 400)
  arg:Bind(this)
  this:Call("walk", arg)
end
