-- The weapons' skills that are written in Lua, by their skillIndexID. Each is given its row's numbers. A passive has
-- Apply(owner, numbers); an active one has the steps that the player's tree names.
local GameHelper, Status = Types.GameHelper, Types.TaskStatus
local battle = Types.LuaBattleHelper()

local function passive(add, remove)
  return {Apply = function(owner, numbers)
    local added = battle[add](battle, numbers[1])
    owner:Keep(function() battle[remove](battle, added) end)
  end}
end

local steadyGrip = {}

function steadyGrip.Apply(owner, numbers)
  local id = battle:AddPlayerInsideProp(Types.PropNameType.pDamageUp, Types.FloatType.value, numbers[1])
  owner:Keep(function() battle:RemovePlayerInsideProp(Types.PropNameType.pDamageUp, id) end)
  GameHelper.Player:UpDateWeaponDamage()
end

-- Its numbers: cooldown, energy, attacks a second as a share of the player's attack, seconds.
local soundTurret = {Ahead = 1.2, Range = 7, Angle = 60, HitsASecond = 4, TurnRate = 360, CastTime = 0.3}

function soundTurret.Start(cast)
  local player = GameHelper.Player
  local turret = battle:ObjectPoolGetObj(battle:GetSkillPrefab("Loudspeaker"), nil, true):GetComponent("Loudspeaker")
  battle:SetTargetPos(turret.Transform, player.Transform.Position + player.Transform.Forward * soundTurret.Ahead, 0)
  turret.RotateParent.Forward = player.Transform.Forward

  local sound = turret:Init(cast.numbers[4], soundTurret.TurnRate)
  local damage = GameHelper.GetSkillDamage(cast.numbers[3], Types.SkillType.ActiveSkill) // soundTurret.HitsASecond
  turret:SetFlameConfig(soundTurret.Range, soundTurret.Angle, soundTurret.HitsASecond)
  turret:AttackStart()
  turret:SetTarget(cast.target)
  sound:SetDamage(damage, 0, damage, 0)
  sound:FireBegin(player.ID, Types.AttackType.UniqueAttack)
  cast.endsAt = Types.Time.Now + soundTurret.CastTime
end

function soundTurret.Update(cast) return Types.Time.Now < cast.endsAt and Status.Running or Status.Success end

local kinds = {
  ["103"] = steadyGrip,
  ["203"] = passive("ChangePlayerAtkSpeed", "RemovePlayerAtkSpeed"),
  ["303"] = passive("AddExplosionRangeFactor", "RemoveExplosionRangeValue"),
  ["403"] = passive("AddAttackRange", "RemoveAttackRange"),
  ["401"] = soundTurret,
}

local Skills = {}
local loaded = {}

function Skills.Load(id, level)
  Skills.End(id)
  local row = battle:GetSkillData(battle:GetTableData().skill, id .. "_" .. level)
  loaded[id] = {numbers = GameHelper.Text1SplitF(row.Param), owner = Types.ScriptOwner()}
end

-- A weapon without a record has loaded none.
function Skills.Begin(id)
  local skill = loaded[id]
  if not skill or not kinds[id].Apply then return end
  skill.owner:ReleaseAll()
  kinds[id].Apply(skill.owner, skill.numbers)
end

function Skills.End(id)
  if loaded[id] then loaded[id].owner:ReleaseAll() end
end

function Skills.EndAll()
  for id in pairs(loaded) do Skills.End(id) end
  loaded = {}
end

function Skills.Warn(id, seconds, target, onEnd)
  local circle = battle:EffectSysPlayFromPrefab(battle:GetSkillPrefab("Warning"), nil, seconds, true)
  battle:SetTargetPos(circle.Transform, target.Transform.Position, 0.05)
  loaded[id].owner:Run(function(wait)
    wait(seconds)
    onEnd(not Types.ExtensionMethods.IsNull(target) and target or nil)
  end)
end

function Skills.Trigger(id, target)
  loaded[id].target = target
  GameHelper.Player:SetTreeSkill(id)
end

-- A death ends the skills, while the player's tree may be in the middle of one.
function Skills.Step(id, step)
  if not loaded[id] then return Status.Success end
  return kinds[id][step](loaded[id])
end

return Skills
