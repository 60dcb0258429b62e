// Weapons, armor, chips and their slots.
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/EquipTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/base/text/Parse.h"
#include "framework/game/values/Cells.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "server/rules/Rules.h"

using GameDataHelper::GetPartTypeByPartText;
using GameDataHelper::GetQualityByColorText;
using Vantrel::Data::Table::OrBlank;

namespace Server {
namespace {

using Props = UpgradeRules::Props;

void AddProp(const Turn& turn, Props& props, const std::string& name, float base, float lift = 0) {
  if (auto prop = turn.Upgrades().NewProp(name, base, lift, 0)) props.push_back(std::move(prop));
}

// "property:value|..."
Props ReadProps(const Turn& turn, std::string_view text) {
  Props props;
  for (const std::string& entry : engine::Text::Split(text, "|", engine::Text::EmptyParts::Drop)) {
    const std::vector<std::string> parts = engine::Text::Split(entry, ":");
    AddProp(turn, props, parts.at(0), engine::Parse<float>(parts.at(1)));
  }
  return props;
}

Armor& OwnArmor(const Turn& turn, int64_t id) {
  return Found(turn.Bag().Armors->ValueOr(id), Data::ERR_ITEM_NOT_FOUND);
}

BioChip& OwnChip(const Turn& turn, int64_t id) {
  return Found(turn.Bag().BioChips->ValueOr(id), Data::ERR_BIO_CHIP_NOT_HOLD);
}

// Every sub property that the piece could have as it is now, with its value.
Props SubPropChoices(const Turn& turn, const Armor& armor) {
  const auto row = turn.Tables.ArmorSubPropConfig->FindFirst([&](const auto& step) {
    return step.Grade == armor.Grade && step.QualityLevel == armor.QualityLevel &&
           QUALITY{GetQualityByColorText(step.Quality)} == armor.Quality &&
           EQUIP_TYPE{GetPartTypeByPartText(step.Part)} == armor.ArmorType;
  });
  return ReadProps(turn, Found(row, Data::ERR_CONFIG_NOT_FOUND).PropText);
}

size_t SubPropCount(const Turn& turn, const Armor& armor) {
  const auto isItsQuality = [&](const auto& row) { return QUALITY{row.Id} == armor.Quality; };
  return OrBlank(turn.Tables.ArmorQualityConfig->FindFirst(isItsQuality)).SubPropNum;
}

// Those that it has keep their places and take the new values; a higher quality adds the next of the table's.
void RenewSubProps(const Turn& turn, Armor& armor) {
  Props props = SubPropChoices(turn, armor);
  std::ranges::stable_sort(props, {}, [&](const Shared<PropInfo>& choice) {
    return std::ranges::find(*armor.SubProps, choice->PropType, [](const auto& held) { return held->PropType; });
  });
  props.resize(std::min(props.size(), SubPropCount(turn, armor)));
  armor.SubProps = engine::Share(std::move(props));
}

void SetStar(const Turn& turn, BioChip& chip, int code, int star) {
  const auto step = turn.Tables.ChipStarDatas->GetChipStarData(code, star);
  const auto& row = Found(step, Data::ERR_CONFIG_NOT_FOUND);
  chip.Code = code;
  chip.StarNum = star;
  chip.Name = row.Name;
  chip.Quality = QUALITY{GetQualityByColorText(row.BiochipsQuality)};
  chip.Props->clear();
  AddProp(turn, *chip.Props, row.MainProps1, row.Mainpropslift1);
  AddProp(turn, *chip.Props, row.MainProps2, row.Mainpropslift2);
  AddProp(turn, *chip.Props, row.MainProps3, row.Mainpropslift3);
}

void Unload(const Turn& turn, BioChip& chip) {
  std::ranges::replace(*turn.Slots().MainBioChipSlots, chip.Id, -1);
  chip.OnSlot = chip.OnSlotIdx = 0;
}

// Hands the last row that enough pieces reach to `current`, and the row after it to `next`, each with their number.
template <class Table>
void FindResonance(const Table& rows, auto piecesThatReach, auto current, auto next) {
  bool wantsNext = true;
  for (const auto& row : rows) {
    const int pieces = static_cast<int>(piecesThatReach(*row));
    if (pieces >= row->PartsNum) {
      current(*row, pieces);
      next(typename Table::Row::element_type(), 0);
      wantsNext = true;
    } else if (std::exchange(wantsNext, false)) {
      next(*row, pieces);
    }
  }
}

}  // namespace

Shared<Weapon> NewWeapon(const Turn& turn, int code) {
  const auto& row = Found(turn.Tables.WeaponConfig->GetInfo(code), Data::ERR_CONFIG_NOT_FOUND);
  auto weapon = Blank<Weapon>();
  weapon.Id = ++turn.Saved.LastBagId;
  weapon.Code = code;
  weapon.Name = row.Name;
  weapon.WeaponType = WEAPON_TYPE{row.Type};
  weapon.Quality = QUALITY{row.Quality};
  AddProp(turn, *weapon.MainProps, row.MainProps1, row.MainPropsBasics1, row.MainPropsLift1);
  AddProp(turn, *weapon.MainProps, row.MainProps2, row.MainPropsBasics2, row.MainPropsLift2);
  AddProp(turn, *weapon.MainProps, row.MainProps3, row.MainPropsBasics3, row.MainPropsLift3);
  AddProp(turn, *weapon.MainProps, row.MainProps4, row.MainPropsBasics4, row.MainPropsLift4);
  AddProp(turn, *weapon.MainProps, row.MainProps5, row.MainPropsBasics5, row.MainPropsLift5);
  AddProp(turn, *weapon.MainProps, row.MainProps6, row.MainPropsBasics6, row.MainPropsLift6);
  AddProp(turn, *weapon.CharProps, row.Speciality1, row.SpecialityBasics1);
  AddProp(turn, *weapon.CharProps, row.Speciality2, row.SpecialityBasics2);
  AddProp(turn, *weapon.CharProps, row.Speciality3, row.SpecialityBasics3);
  AddProp(turn, *weapon.CharProps, row.Speciality4, row.SpecialityBasics4);
  for (const int id : GameHelper::Text1Split(row.SkillId)) {
    const auto& skillRow = Found(turn.Tables.SkillConfig->GetInfo(id), Data::ERR_CONFIG_NOT_FOUND);
    Skill& skill = (*weapon.Skills)[SKILL_TYPE{skillRow.type}].Ensure();
    skill.Id = id;
    skill.SkillType = SKILL_TYPE{skillRow.type};
    skill.SkillLevel = skillRow.level;
    skill.Activated = true;
  }
  return engine::Share(std::move(weapon));
}

Shared<Armor> NewArmor(const Turn& turn, int code) {
  const Shared<Armor> armor =
      turn.Upgrades().NewArmor(Found(turn.Tables.ArmorConfig->GetInfo(code), Data::ERR_CONFIG_NOT_FOUND));
  FillAbsent(Armor::StaticType(), armor.get());
  armor->Id = ++turn.Saved.LastBagId;
  armor->InitialQuality = armor->Quality;
  std::erase(*armor->SubProps, nullptr);
  return armor;
}

Shared<BioChip> NewChip(const Turn& turn, int code) {
  auto chip = Blank<BioChip>();
  chip.Id = ++turn.Saved.LastBagId;
  SetStar(turn, chip, code, 0);
  return engine::Share(std::move(chip));
}

void Wear(const Turn& turn, int64_t bagId) {
  auto& worn = *turn.Slots().EquipSlots;
  worn.Set(turn.Bag().Weapons->Contains(bagId) ? EQUIP_TYPE::WEAPON : OwnArmor(turn, bagId).ArmorType, bagId);
  for (const auto& [id, weapon] : *turn.Bag().Weapons) weapon->IsEquiped = worn.ValueOr(EQUIP_TYPE::WEAPON) == id;
  for (const auto& [id, armor] : *turn.Bag().Armors) armor->IsEquiped = worn.ValueOr(armor->ArmorType) == id;
}

void DeriveResonances(const Turn& turn) {
  PlayerSlots& slots = turn.Slots();
  EquipSlotLevelResonance& ofSlots = *slots.EquipSlotLevelResonance = {};
  FindResonance(
      *turn.Tables.EquipResonanceConfig,
      [&](const auto& row) {
        const auto reaches = [&](const auto& entry) { return entry.second->SlotLevel >= row.PartsLv; };
        return std::ranges::count_if(*slots.ArmorSlotStats, reaches) + (slots.WeaponSlotStat->SlotLevel >= row.PartsLv);
      },
      [&](const auto& row, int pieces) {
        ofSlots.CurResonanceEquipSlotLevel = row.PartsLv;
        ofSlots.CurResonanceEquipSlotNum = pieces;
      },
      [&](const auto& row, int pieces) {
        ofSlots.NextResonanceEquipSlotLevel = row.PartsLv;
        ofSlots.NextResonanceEquipSlotNum = pieces;
      });

  ArmorEquipResonance& ofArmor = *slots.ArmorEquipResonance = {};
  FindResonance(
      *turn.Tables.ArmorResonanceConfig,
      [&](const auto& row) {
        return std::ranges::count_if(*turn.Bag().Armors, [&](const auto& entry) {
          const Armor& armor = *entry.second;
          return armor.IsEquiped && armor.Grade >= row.ArmorStep && armor.Quality >= QUALITY{row.Quality};
        });
      },
      [&](const auto& row, int pieces) {
        ofArmor.CurResonanceOnArmorMinGrade = row.ArmorStep;
        ofArmor.CurResonanceOnArmorMinQuality = row.Quality;
        ofArmor.CurResonanceOnArmorSlotNum = pieces;
      },
      [&](const auto& row, int pieces) {
        ofArmor.NextResonanceOnArmorMinGrade = row.ArmorStep;
        ofArmor.NextResonanceOnArmorMinQuality = row.Quality;
        ofArmor.NextResonanceOnArmorSlotNum = pieces;
      });
}

PlayerSlots Serve(const Turn& turn, const ReplaceEquip& request) {
  if (const Shared<Armor> armor = turn.Bag().Armors->ValueOr(request.Id))
    Require(turn.Level() >= armor->ReqLv, Data::ERR_PLAYER_LEVEL_LIMITED);
  Wear(turn, request.Id);
  return turn.Slots();
}

PlayerSlots Serve(const Turn& turn, const UpgradeSlot& request) {
  const bool isWeapon = request.EquipType == EQUIP_TYPE::WEAPON;
  turn.Need(isWeapon ? BUSINESS_MOD::WEAPON_SLOT_LEVEL_UP : BUSINESS_MOD::ARMOR_SLOT_LEVEL_UP);
  const std::optional<UpgradePrice> price = turn.Upgrades().SlotPrice(request.EquipType);
  Require(price.has_value(), Data::ERR_OPERATION_FORBIDDEN);
  turn.Pay(*price);

  const auto raise = [&](auto& slot) {
    slot.SlotBreakthroughLevel += price->Items.size() > 1;  // a material beside the coins
    return ++slot.SlotLevel;
  };
  PlayerSlots& slots = turn.Slots();
  if (isWeapon) {
    raise(*slots.WeaponSlotStat);
  } else {
    slots.MaxArmorSlotLevel = std::max(slots.MaxArmorSlotLevel, raise(*slots.ArmorSlotStats->At(request.EquipType)));
  }
  return slots;
}

Weapon Serve(const Turn& turn, const WeaponRankUp& request) {
  Weapon& weapon = Found(turn.Bag().Weapons->ValueOr(request.GainId), Data::ERR_ITEM_NOT_FOUND);
  const auto next = turn.Upgrades().NextStarStep(weapon.Code, weapon.StarLevel, weapon.StarLevel);
  const auto& step = Found(next, Data::ERR_MAX_WEAPON_STAR);
  turn.Pay(turn.Upgrades().StarPrice(weapon).value());

  weapon.StarLevel = step.starLevel;
  const float lifts[] = {step.mainPropsLift1, step.mainPropsLift2, step.mainPropsLift3, step.mainPropsLift4,
                         step.mainPropsLift5};
  for (size_t i = 0; i < std::min(weapon.MainProps->size(), std::size(lifts)); ++i)
    (*weapon.MainProps)[i]->UpgradeValue = lifts[i];
  std::ranges::copy(ReadProps(turn, step.newPropsText), std::back_inserter(*weapon.InnerProps));
  const std::vector<int> levels = GameHelper::Text1Split(step.skillsText);
  for (const auto& [kind, skill] : *weapon.Skills) {
    const int level = levels.at(static_cast<size_t>(kind) - 1);
    skill->Id += level - std::exchange(skill->SkillLevel, level);
  }
  return weapon;
}

Armor Serve(const Turn& turn, const ArmorRemold& request) {
  turn.Need(BUSINESS_MOD::ARMOR_REMOLD);
  Armor& armor = OwnArmor(turn, request.Id);
  const UpgradeRules rules = turn.Upgrades();
  const int quality = static_cast<int>(armor.Quality);
  const auto next = rules.NextReformStep(armor.Grade, quality, armor.QualityLevel);
  const auto& step = Found(next, Data::ERR_GRADE_QUALITY_LIMITED);
  const ItemCost cost = rules.ReformCost(armor);
  turn.Pay(cost);

  (*armor.RemoldItems)[cost.ItemId] += cost.Count;
  *armor.MainProps =
      rules.MainProps(rules.NextMainProps(armor.Grade, quality, armor.QualityLevel, static_cast<int>(armor.ArmorType)));
  armor.Quality = QUALITY{GetQualityByColorText(step.Quality)};
  armor.QualityLevel = step.QualityLevel;
  RenewSubProps(turn, armor);
  turn.Saved.Tuning = nullptr;
  return armor;
}

ArmorTuningProp Serve(const Turn& turn, const GetArmorTuningProp& request) {
  turn.Need(BUSINESS_MOD::ARMOR_TUNING);
  const Armor& armor = OwnArmor(turn, request.Id);
  const size_t count = SubPropCount(turn, armor);
  Require(count > 0, Data::ERR_GRADE_QUALITY_LIMITED);
  turn.Pay(turn.Upgrades().TuningCost(armor));

  Props props = SubPropChoices(turn, armor);
  while (props.size() > count) props.erase(props.begin() + turn.Random.Range(0, static_cast<int>(props.size())));
  ArmorTuningProp& proposal = turn.Saved.Tuning.Ensure();
  proposal.Id = armor.Id;
  proposal.Props = engine::Share(std::move(props));
  return proposal;
}

Armor Serve(const Turn& turn, const SetArmorTuningProp& request) {
  Armor& armor = OwnArmor(turn, request.Id);
  const Shared<ArmorTuningProp> proposal = std::exchange(turn.Saved.Tuning, nullptr);
  Require(proposal && proposal->Id == armor.Id, Data::ERR_OPERATION_FORBIDDEN);
  armor.SubProps = proposal->Props;
  return armor;
}

ItemAddInfo Serve(const Turn& turn, const DecomposeArmor& request) {
  turn.Need(BUSINESS_MOD::ARMOR_DECOMPOSE);
  Require(!OrEmpty(request.ArmorIds).empty(), Data::ERR_INVALID_PARAMS);
  auto goods = Blank<ItemAddInfo>();
  for (const int64_t id : *request.ArmorIds) {
    const Armor& armor = OwnArmor(turn, id);
    Require(!armor.IsEquiped, Data::ERR_OPERATION_FORBIDDEN);
    const ItemCost yield = turn.Upgrades().DecomposeYield(armor.Grade, static_cast<int>(armor.InitialQuality));
    turn.AddGoods(GOODS::ITEM, yield.ItemId, yield.Count, goods);
    for (const auto& [item, count] : *armor.RemoldItems) turn.AddGoods(GOODS::ITEM, item, count, goods);
    turn.Bag().Armors->Remove(id);
  }
  return turn.Give(goods);
}

PlayerSlots Serve(const Turn& turn, const InstallBioChip& request) {
  turn.Need(BUSINESS_MOD::BIO_CHIP);
  BioChip& chip = OwnChip(turn, request.Id);
  std::vector<int64_t>& slots = *turn.Slots().MainBioChipSlots;
  Require(request.BioChipSlotType == BIO_CHIP_SLOT_TYPE::MAIN && request.SlotIndex >= 0 &&
              request.SlotIndex < std::ssize(slots),
          Data::ERR_BIO_CHIP_ON_SLOT_INVALID);
  int64_t& slot = slots[request.SlotIndex];
  Unload(turn, chip);
  if (slot != -1) Unload(turn, OwnChip(turn, slot));
  slot = chip.Id;
  chip.OnSlot = static_cast<int>(BIO_CHIP_SLOT_TYPE::MAIN);
  chip.OnSlotIdx = request.SlotIndex;
  return turn.Slots();
}

PlayerSlots Serve(const Turn& turn, const UnloadBioChip& request) {
  Unload(turn, OwnChip(turn, request.Id));
  return turn.Slots();
}

BioChip Serve(const Turn& turn, const IncreBioChipStarNum& request) {
  turn.Need(BUSINESS_MOD::BIO_CHIP);
  BioChip& chip = OwnChip(turn, request.Id);
  const std::optional<UpgradePrice> price = turn.Upgrades().StarPrice(chip);
  Require(price.has_value(), Data::ERR_MAX_BIO_CHIP_STAR_NUM);
  turn.Pay(*price);

  // A step of another quality leads to the first star of that quality's chip of the same name.
  const auto step = turn.Tables.ChipStarDatas->GetChipNextStarData(chip.Code, chip.StarNum);
  const auto kind = turn.Tables.ChipDatas->FindFirst(
      [&](const auto& row) { return row.Name == step->Name && row.Quality == step->BiochipsQuality; });
  const int code = Found(kind, Data::ERR_CONFIG_NOT_FOUND).Id;
  SetStar(turn, chip, code, code == chip.Code ? step->BiochipsStar : 0);
  return chip;
}

}  // namespace Server
