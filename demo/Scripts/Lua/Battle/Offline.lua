-- What the server does for a battle, when there is none.
local Offline = {}

local Chips = {300001, 300002, 300003}
local Coin, EnergyBlock = 1, 6
local MostDraws = 20
local WeaponTypeOfBuffType = {[4] = 1, [5] = 2, [6] = 5, [7] = 4}

local function tables() return Types.GameHelper.VantrelDataIns end
local function weaponPart() return Types.GameData.PlayerData:GetEquipedActorPartByType(Types.PartType.Weapon) end
local function weaponRow() return tables().WeaponConfig:GetInfo(weaponPart().ItemID) end

-- Without a record of its skills the weapon has none that is ever ready.
function Offline.GiveSkills()
  local skills = {}
  for _, id in ipairs(Types.GameHelper.Text1Split(weaponRow().SkillId)) do
    local row = tables().SkillConfig:GetInfo(id)
    skills[row.type] = {Id = id, SkillType = row.type, SkillLevel = row.level, Activated = true}
  end
  weaponPart().NetWeaponInfo = {Id = weaponPart().ItemID, Code = weaponRow().Id, Skills = skills}
end

function Offline.GiveChips()
  for _, id in ipairs(Chips) do Types.ChipSystem.Instance:InitChipCustom(id, 0, 0) end
end

-- With a server too: when that fails to draw an offer, the game draws one.
function Offline.LeaveOutOtherWeaponsBuffs()
  local growth, others = Types.PlayerInsideGrowCtrl.Instance, {}
  local inHand = tables().WeaponConfig:GetInfo(weaponPart().NetWeaponInfo.Code).Type
  for id in pairs(growth.DicBuffIdToWeight) do
    local needed = WeaponTypeOfBuffType[tables().BuffBaseConfig:GetInfo(id).Type]
    if needed and needed ~= inHand then table.insert(others, id) end
  end
  for _, id in ipairs(others) do growth:SetBuffWeight(id, 0) end
end

function Offline.EnterNextRoom(battle)
  if battle.FSM_STATE ~= Types.FSMBattleState.BattlePreload then battle.CurRoundNum = battle.CurRoundNum + 1 end
  local chapter = Types.ChapterSystem.Instance.currentChapterId
  local gold = tables().LevelOrderConfig:Get(chapter, battle.CurRoundNum).Gold
  battle.CurLevelDropInfo = {Items = {[Coin] = gold > 0 and gold or nil, [EnergyBlock] = 2}}
end

-- Each pool has buffs that stack, so a few draws find one that may be taken.
function Offline.OfferTwoPools()
  local Pool, buffs = Types.BuffWeightPool, Types.BuffSystem.Instance
  local offer = Types.PlayerInsideGrowCtrl.Instance.SelectableBuffs
  for index, pool in ipairs({Pool.Attack, Pool.Heal}) do
    for _ = 1, MostDraws do
      offer[index] = buffs:SelectOne(pool)
      if buffs:MayBeTaken(offer[index]) then break end
    end
  end
end

function Offline.NotePick(kind, index, id)
  if kind == Types.UIEventType.npc2Pool1 then Types.BuffSystem.Instance:OnSelected(index, id) end
  Types.PlayerInsideGrowCtrl.Instance:ReCalWeight(id)
end

return Offline
