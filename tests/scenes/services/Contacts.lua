-- Counts what the balls run into, and shows it.
local contacts = 0

local function show()
  label.Text = ("碰撞 Contacts: <color=#6F8>%d</color>"):format(contacts)
end

for _, ball in ipairs(Types.Scenes.FindAll("Bouncer")) do
  ball.Bounced:Add(function(other)
    if other.Name == "Floor" then return end
    contacts = contacts + 1
    show()
  end)
end
show()

function Report()
  print(("Lua counted %d contacts"):format(contacts))
end
