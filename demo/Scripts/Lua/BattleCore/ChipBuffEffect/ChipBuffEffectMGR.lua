-- Starts the battle effect of a chip's star row. The effects are the objects of the asset ChipBuffEffectConfig.
local effects = {   -- by the row's ChipEffectID
  [300001] = {Name = "ChipSafeGuardian", Prefix = "-"},   -- the table gives the reduction, the effect takes the change
  [300002] = {Name = "ChipSekiro"},
  [300003] = {Name = "ChipEnergyInherit"},
}

function InitChip(row)
  if not row then return end
  local effect = effects[row.ChipEffectID] or error("no chip effect has the id " .. row.ChipEffectID)
  local chip = Types.StaticDataUtils.Instance.ChipBuffEffectConfig[effect.Name]
  chip.ID, chip.ChipLv = row.BiochipsID, row.BiochipsStar
  chip:InitChip((effect.Prefix or "") .. row.EffectParam)
end
