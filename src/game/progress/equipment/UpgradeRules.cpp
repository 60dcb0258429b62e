#include "game/progress/equipment/UpgradeRules.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/properties/PropertyTables.h"
#include "engine/base/Log.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/game/values/Cells.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "net/game/messages/equipment/BagMessages.h"

using namespace engine;
using namespace Vantrel::Data::Model;
using GameDataHelper::GetPartTypeByPartText;
using GameDataHelper::GetQualityByColorText;
using Internet::Data::EQUIP_TYPE;
using Internet::Data::PropInfo;

namespace {

constexpr int gold = static_cast<int>(Internet::Data::ITEM_TYPE::COIN);

// Whether a row of one of the tables of quality steps is that step.
struct QualityStep {
  int Grade, Quality, Level;

  template <class Row>
  bool operator()(const Row& row) const {
    return row.Grade == Grade && row.QualityLevel == Level && GetQualityByColorText(row.Quality) == Quality;
  }
};

QualityStep StepOf(const Internet::Data::Armor& armor) {
  return {armor.Grade, static_cast<int>(armor.Quality), armor.QualityLevel};
}

// The row after the first that matches.
template <class Table, class F>
typename Table::Row RowAfter(const Table& table, F matches) {
  const auto row = table.FindFirst(matches);
  return row ? table.GetInfo(row->Id + 1) : nullptr;
}

std::optional<std::vector<ItemCost>> TryParseCosts(std::string_view text) {
  std::vector<ItemCost> costs;
  try {
    for (const std::string& entry : Text::Split(text, "|")) costs.push_back(ItemCost::Parse(entry));
  } catch (const FormatError&) {
    return std::nullopt;
  }
  return costs;
}

}  // namespace

ItemCost ItemCost::Parse(std::string_view text) {
  const std::vector<std::string> parts = Text::Split(text, ":");
  return parts.size() < 2 ? ItemCost() : ItemCost{engine::Parse<int>(parts[0]), engine::Parse<int>(parts[1])};
}

UpgradeRules UpgradeRules::Current() { return {Vantrel::Data::LocalData(), RecordView::Current()}; }

std::optional<UpgradePrice> UpgradeRules::SlotPrice(EQUIP_TYPE slot) const {
  const auto levels = record_.LevelsOf(slot);
  const bool isWeapon = slot == EQUIP_TYPE::WEAPON;
  if (!levels || (!isWeapon && levels->Level >= tables_.WeaponUpConfig->Count())) return std::nullopt;
  const Shared<WeaponUpData> next = tables_.WeaponUpConfig->GetInfo(levels->Level + 1);
  if (!next) return std::nullopt;
  UpgradePrice price{next->RoleLevel, {{gold, isWeapon ? next->weaponGoldCost : next->armorGoldCost}}};
  const ItemCost material = ItemCost::Parse(isWeapon ? next->WeaponItemText : next->ArmorItemText);
  if (material.ItemId != 0) price.Items.push_back(material);
  return price;
}

std::optional<UpgradePrice> UpgradeRules::StarPrice(const Internet::Data::Weapon& weapon) const {
  // The record's one number stands for both the star and the level within it.
  const StarRow next = NextStarStep(weapon.Code, weapon.StarLevel, weapon.StarLevel);
  if (!next) return std::nullopt;
  UpgradePrice price{StarReqLevel(next->star, next->starLevel)};
  const ItemCost cost = ItemCost::Parse(next->costText);
  if (tables_.ItemConfig->CheckKey(cost.ItemId)) price.Items.push_back(cost);
  return price;
}

std::optional<UpgradePrice> UpgradeRules::StarPrice(const Internet::Data::BioChip& chip) const {
  const Shared<ChipStarData> next = tables_.ChipStarDatas->GetChipNextStarData(chip.Code, chip.StarNum);
  if (!next || next->BiochipsStar <= chip.StarNum) return std::nullopt;  // the last star leads to itself
  const auto costs = TryParseCosts(next->Expend);
  if (costs && std::ranges::all_of(*costs, [&](ItemCost cost) { return tables_.ItemConfig->CheckKey(cost.ItemId); })) {
    return UpgradePrice{next->LV, *costs};
  }
  Log::Error("Star {0} of the chip {1} costs \"{2}\", which is no list of items", next->BiochipsStar, chip.Code,
             next->Expend);
  return std::nullopt;
}

ItemCost UpgradeRules::ReformCost(const Armor& armor) const {
  const QualityStep now = StepOf(armor);
  const auto next = NextReformStep(now.Grade, now.Quality, now.Level);
  return next ? ItemCost::Parse(next->Expend) : ItemCost::NoSuchStep();
}

ItemCost UpgradeRules::TuningCost(const Armor& armor) const {
  const auto row = tables_.ArmorTuningExpendConfig->FindFirst(StepOf(armor));
  return row ? ItemCost::Parse(row->Expend) : ItemCost::NoSuchStep();
}

ItemCost UpgradeRules::DecomposeYield(int grade, int quality) const {
  const auto found = tables_.ArmorDecomposeConfig->FindFirst([&](const ArmorDecomposeData& row) {
    return row.Grade == grade && GetQualityByColorText(row.Quality) == quality;
  });
  return found ? ItemCost::Parse(found->DecomposeItemText) : ItemCost::NoSuchStep();
}

bool UpgradeRules::CanPay(const std::optional<UpgradePrice>& price) const {
  return price && record_.Level() >= price->PlayerLevel &&
         std::ranges::all_of(price->Items, [&](ItemCost cost) { return CanPay(cost); });
}

bool UpgradeRules::CanPay(ItemCost cost) const {
  return cost.ItemId == 0 || (cost.ItemId > 0 && record_.ItemCount(cost.ItemId) >= cost.Count);
}

UpgradeRules::StarRow UpgradeRules::StarStep(int code, int star, int starLevel) const {
  return tables_.WeaponStarConfig->FindFirst([&](const WeaponStarData& row) {
    return row.weaponId == code && row.star == star && row.starLevel == starLevel;
  });
}

UpgradeRules::StarRow UpgradeRules::NextStarStep(int code, int star, int starLevel) const {
  const StarRow now = StarStep(code, star, starLevel);
  const StarRow next = now ? tables_.WeaponStarConfig->GetInfo(now->id + 1) : nullptr;
  return next && next->weaponId == code ? next : nullptr;
}

int UpgradeRules::StarReqLevel(int star, int starLevel) const {
  const auto found = tables_.WeaponStarReqLevelConfig->FindFirst(
      [&](const WeaponStarReqLevelData& row) { return row.Star == star && row.StarLevel == starLevel; });
  return OrEmpty(found).ReqRoleLevel;
}

Shared<ArmorReformExpendData> UpgradeRules::NextReformStep(int grade, int quality, int level) const {
  const auto next = RowAfter(*tables_.ArmorReformExpendConfig, QualityStep{grade, quality, level});
  return next && next->Grade == grade ? next : nullptr;
}

Shared<ArmorMainPropertyData> UpgradeRules::NextMainProps(int grade, int quality, int level, int part) const {
  const auto next = RowAfter(*tables_.ArmorMainPropertyConfig, [&](const MainPropRow& row) {
    return QualityStep{grade, quality, level}(row) && GetPartTypeByPartText(row.EquipPart) == part;
  });
  return next && next->Grade == grade && GetPartTypeByPartText(next->EquipPart) == part ? next : nullptr;
}

float UpgradeRules::SubPropGain(const Armor& armor, const std::string& name) const {
  const auto& table = *tables_.ArmorSubPropConfig;
  const auto now = table.FindFirst([&](const SubPropRow& row) {
    return StepOf(armor)(row) && EQUIP_TYPE{GetPartTypeByPartText(row.Part)} == armor.ArmorType;
  });
  const Shared<SubPropRow> next = now ? table.GetInfo(now->Id + 1) : nullptr;
  if (!next || next->Part != now->Part) return 0;
  const float reached = GameDataHelper::GetSubPropValueFromSubPropsText(name, next->PropText);
  return reached == 0 ? 0 : reached - GameDataHelper::GetSubPropValueFromSubPropsText(name, now->PropText);
}

Shared<UpgradeRules::Armor> UpgradeRules::NewArmor(const ArmorRow& row) const {
  Armor armor;
  armor.Id = -1;
  armor.Code = row.Id;
  armor.Grade = row.Rank;
  armor.InitialQuality = armor.Quality = Internet::Data::QUALITY{GetQualityByColorText(row.Quality)};
  armor.RemoldItems.Ensure();
  armor.Name = row.Name;
  armor.ReqLv = row.LevelReq;
  armor.ArmorType = static_cast<EQUIP_TYPE>(GameHelper::MapNameToType().At(row.Part));
  armor.MainProps = Share(MainPropsOfNew(row));
  armor.SubProps = Share(SubPropsOfNew(row));
  return Share(std::move(armor));
}

UpgradeRules::Props UpgradeRules::MainProps(const Shared<MainPropRow>& values) const {
  const MainPropRow& row = OrEmpty(values);
  Props props{NewProp(row.MainProps1, row.MainPropsBasics1, row.MainPropsLift1, row.MainBreak),
              NewProp(row.MainProps2, row.MainPropsBasics2, row.MainPropsLift2, row.MainBreak2),
              NewProp(row.MainProps3, row.MainPropsBasics3, row.MainPropsLift3, row.MainBreak3)};
  std::erase(props, nullptr);
  return props;
}

UpgradeRules::Props UpgradeRules::SubProps(const Shared<SubPropRow>& values, const ArmorRow& row) const {
  if (!values) return {};
  Props props;
  for (const std::string& name : {row.SubStat, row.SubProps2, row.SubProps3}) {
    props.push_back(NewProp(name, GameDataHelper::GetSubPropValueFromSubPropsText(name, values->PropText), 0, 0));
  }
  props.resize(std::clamp(OrEmpty(tables_.ArmorQualityConfig->GetInfo(values->Quality)).SubPropNum, 0, 3));
  return props;
}

UpgradeRules::Props UpgradeRules::MainPropsOfNew(const ArmorRow& row) const {
  return MainProps(tables_.ArmorMainPropertyConfig->GetArmorMainPropertyData(row.Rank, row.Quality, 0, row.Part));
}

UpgradeRules::Props UpgradeRules::SubPropsOfNew(const ArmorRow& row) const {
  return SubProps(tables_.ArmorSubPropConfig->GetArmorSubPropertyData(row.Rank, row.Quality, 0, row.Part), row);
}

Shared<PropInfo> UpgradeRules::NewProp(const std::string& name, float basic, float lift, float breakthrough) const {
  if (name.empty()) return nullptr;
  PropInfo prop;
  prop.PropType = tables_.PropTypeConfig->Get(name);
  prop.BaseValue = basic;
  prop.UpgradeValue = lift;
  prop.BreakthroughValue = breakthrough;
  return Share(std::move(prop));
}

DESCRIBE(ItemCost) { type.Fields<&ItemCost::ItemId, &ItemCost::Count>(); }
