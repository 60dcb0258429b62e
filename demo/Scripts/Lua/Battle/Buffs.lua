-- The buffs of a run: one object for each id, of the game's class with that id or else of a script.
--
-- A script is a module that "insideBuffPath.brannik" lists. It returns {ID = 7001, Apply = function(owner, row) ... end}.
-- Apply runs once for each stack, and gives what it adds to `owner`, which is released when the buff is removed.
local Buffs = {}
local held, scripts = {}, nil

-- Before a battle, which would falter at the first such buff. Those that fail are told when all others are there.
function Buffs.LoadScripts()
  scripts = {}
  local faults = {}
  for _, name in ipairs(Types.LuaBattleHelper():LoadLuaBuffPath()) do
    if name:find("^[^#%s]") then
      local isSound, problem = pcall(function() scripts[require(name).ID] = require(name) end)
      if not isSound then table.insert(faults, "\n" .. name .. ": " .. tostring(problem)) end
    end
  end
  if #faults > 0 then error("buff scripts that cannot be used:" .. table.concat(faults), 0) end
end

local function scriptOf(id)
  if not scripts then Buffs.LoadScripts() end
  return scripts[id] or error("the buff " .. id .. " has neither a class nor a script")
end

local function scripted(id)
  local script, row, stacks = scriptOf(id), Types.BuffSystem.Instance.BuffBaseConfig:GetInfo(id), {}
  return {
    OnAdd = function()
      table.insert(stacks, Types.ScriptOwner())
      script.Apply(stacks[#stacks], row)
    end,
    OnRemove = function()
      while #stacks > 0 do table.remove(stacks):ReleaseAll() end
    end,
  }
end

function Buffs.Add(id)
  held[id] = held[id] or Types.Buff.CreateById(id) or scripted(id)
  held[id]:OnAdd()
end

function Buffs.Remove(id)
  local buff = held[id]
  held[id] = nil
  if buff then buff:OnRemove(true) end
end

-- By id, so that a seeded run repeats.
function Buffs.RemoveAll()
  local ids = {}
  for id in pairs(held) do table.insert(ids, id) end
  table.sort(ids)
  for _, id in ipairs(ids) do Buffs.Remove(id) end
  held = {}
end

return Buffs
