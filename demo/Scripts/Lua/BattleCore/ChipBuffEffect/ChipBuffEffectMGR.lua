-- Starts the battle effect of a chip's star row. Each chip has an effect object of its own, which the battle keeps.

-- A charge takes the same time wherever the ring starts. For a head start to be one, the ring must also charge faster.
local function hasten(start)
  local owner, battle, speed = Types.ScriptOwner(), Types.LuaBattleHelper(), Types.PropNameType.pAccumulationSpeed
  local id = battle:AddPlayerInsideProp(speed, Types.FloatType.value, start / (1 - start))
  owner:Keep(function() battle:RemovePlayerInsideProp(speed, id) end)
  owner:Listen("BattleClearEvent", function() owner:ReleaseAll() end)
end

local effects = {   -- by the row's ChipEffectID
  [300001] = {Name = "ChipSafeGuardian", Prefix = "-", IsAlone = true},   -- the table gives the reduction
  [300002] = {Name = "ChipSekiro"},
  [300003] = {Name = "ChipEnergyInherit", Beside = hasten},
  [300004] = {Name = "ChipCrazyDiamond"},
  [300005] = {Name = "ChipGeneFactor"},
}

-- Of effects that do not add up the last one to start decides, so a weaker one must not follow a stronger one. A chip
-- of a higher quality has another id, but the same effect.
local function isOutdone(row, others)
  local rows = Types.GameHelper.VantrelDataIns.ChipStarDatas
  for _, other in ipairs(others) do
    local isSame = rows:GetChipStarData(other.ID, other.ChipLv).ChipEffectID == row.ChipEffectID
    if isSame and math.abs(other:GetValue(0)) >= tonumber(row.EffectParam) then return true end
  end
end

function InitChip(row)
  if not row then return end
  local effect = effects[row.ChipEffectID] or error("no chip effect has the id " .. row.ChipEffectID)
  local chips = Types.BattleUtils.BattleMgr.ChipsList
  if effect.IsAlone and isOutdone(row, chips) then return end
  local chip = Types[effect.Name]()
  if effect.Name == "ChipSekiro" then
    chip.count = Types.StaticDataUtils.Instance.ChipBuffEffectConfig.ChipSekiro.count
  end
  chip.ID, chip.ChipLv = row.BiochipsID, row.BiochipsStar
  chip:InitChip((effect.Prefix or "") .. row.EffectParam)
  chips[#chips + 1] = chip
  if effect.Beside then effect.Beside(tonumber(row.EffectParam)) end
end
