-- What traps and attacks put on an actor for a time. A kind acts when the buff begins, and gives its undoing to `owner`.
local Events, Operations, State = Types.EventManager, Types.ExtensionMethods, Types.ActorBuffType
local battle = Types.LuaBattleHelper()

local running = {}

local function isAlive(actor) return not Operations.IsNull(actor) end

local function showState(owner, actor, state)
  Operations.AddActorBuffState(actor, state)
  owner:Keep(function()
    if isAlive(actor) then Operations.RemoveActorBuffState(actor, state) end
  end)
end

local function setHeld(player, isHeld)
  local States = Types.PlayerNegativeState
  local free = Operations.CheckActorBuffState(player, State.Silence) and States.Silence or States.Normal
  Events.QueueEvent(Types.PlayerChangeNegativeEvent(isHeld and States.AllAstrict or free))
end

local kinds = {}

-- Holds the player; args[1] is its look.
kinds[60001] = function(owner, buff, args)
  local player = buff.actor
  -- Undone last, when this buff's state is gone: another may still hold.
  owner:Keep(function()
    if isAlive(player) then setHeld(player, Operations.CheckActorBuffState(player, State.Immobilize)) end
  end)
  showState(owner, player, State.Immobilize)
  setHeld(player, true)
  player.Rigidbody.Velocity = {0, 0, 0}
  local look = battle:EffectSysPlayFromPrefab(args[1], player.Transform, 0, true)
  look.Transform.LocalPosition = {0, 0.05, 0}
  owner:Keep(function()
    if isAlive(look) then battle:EffectSysRycleInstance(look) end
  end)
end

-- Slows by args[1] percent.
kinds[60003] = function(owner, buff, args)
  local actor = buff.actor
  local id = actor.BattleProperty.MoveSpeedCalculator:AddValue(Types.FloatType.factor, -args[1] / 100)
  owner:Keep(function()
    if isAlive(actor) then actor.BattleProperty.MoveSpeedCalculator:RemoveValue(id) end
  end)
  showState(owner, actor, State.SlowDown)
end

-- An icon among the player's states: args are its StateType and its name.
kinds[60004] = function(owner, buff, args)
  local state = {type = args[1], name = args[2], effect = buff.effect}
  Events.QueueEvent(Types.AddPlayerStateEvent(state))
  owner:Keep(function() Events.QueueEvent(Types.RemovePlayerStateEvent(state)) end)
end

local function find(actor, name)
  for _, buff in ipairs(running) do
    if buff.actor == actor and buff.name == name then return buff end
  end
end

local function begin(buff) kinds[buff.effect.ID](buff.owner, buff, buff.args) end
local function finish(buff) buff.owner:ReleaseAll() end
local function forget(buff)
  buff.effect = nil  -- the effect holds this table from outside Lua, where no collection sees the ring
  for index, other in ipairs(running) do
    if other == buff then return table.remove(running, index) end
  end
end

local ActorBuffs = {}

-- Without seconds it lasts until it is removed. A single one that the actor has already only begins its time anew.
function ActorBuffs.Add(actor, id, name, seconds, isSingle, tick, args)
  assert(kinds[id], "there is no actor buff " .. id)
  local present = isSingle and find(actor, name)
  if present then return present.effect:ChangeDuration(seconds) end

  local effect = Types.LuaBuffEffectPool.Instance:InstanieFromPool() or Types.LuaBuffEffectBase()
  local buff = {actor = actor, name = name, args = args, effect = effect, owner = Types.ScriptOwner()}
  local time = seconds * 1000
  effect.ID = id
  effect:InitOnce(begin, finish, nil, nil, forget, buff)
  effect:Init(isSingle, false, seconds <= 0, time, time, time, 0, tick)
  table.insert(running, buff)
  effect:AddEffect()
end

function ActorBuffs.RemoveOne(actor, name)
  local buff = find(actor, name)
  if buff then buff.effect:RemoveEffect() end
  return buff ~= nil
end

function ActorBuffs.Remove(actor, name)
  while ActorBuffs.RemoveOne(actor, name) do end
end

function ActorBuffs.RemoveAll()
  while #running > 0 do running[#running].effect:RemoveEffect() end
  running = {}
  Types.LuaBuffEffectPool.Instance:ResetPool()
end

return ActorBuffs
