#include "game/progress/equipment/ArmorQueries.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/ArmorTables.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/values/Cells.h"
#include "game/progress/properties/GamePropSystem.h"
#include "net/game/messages/equipment/ArmorMessages.h"

using namespace engine;
using namespace Vantrel::Data::Model;
using Internet::Data::Armor;
using Vantrel::Data::LocalData;

namespace GameDataHelper {
namespace {

ItemCost CostFor(int64_t armorId, ItemCost (UpgradeRules::*cost)(const Armor&) const) {
  const Shared<Armor> armor = RecordView::Current().Armors().ValueOr(armorId);
  return armor ? (UpgradeRules::Current().*cost)(*armor) : ItemCost::NoSuchStep();
}

}  // namespace

int GetQualityByColorText(const std::string& color) {
  return static_cast<int>(GameHelper::MapStrToQuality().ValueOr(color));
}

int GetPartTypeByPartText(const std::string& part) {
  return static_cast<int>(part == "武器" ? PartType::Weapon : GameHelper::MapNameToType().ValueOr(part, PartType{-1}));
}

bool IsOriginalArmor(int armorCode) {
  constexpr int startingSuit = 281001;
  return OrEmpty(LocalData().ArmorConfig->GetInfo(armorCode)).SuitID == startingSuit;
}

int GetArmorSubPropNumByQuality(int quality) {
  const auto found = LocalData().ArmorQualityConfig->FindFirst(
      [&](const ArmorQuality& row) { return GetQualityByColorText(row.Quality) == quality; });
  return OrEmpty(found).SubPropNum;
}

bool CanArmorSlotUpgrade(Internet::Data::EQUIP_TYPE type) {
  const UpgradeRules rules = UpgradeRules::Current();
  return PlayerModel::IsNet() && rules.CanPay(rules.SlotPrice(type));
}

bool CanArmorReform(int64_t armorId) { return UpgradeRules::Current().CanPay(GetArmorReformExpend(armorId)); }
bool CanArmorTuning(int64_t armorId) { return UpgradeRules::Current().CanPay(GetArmorTuningExpend(armorId)); }
ItemCost GetArmorReformExpend(int64_t armorId) { return CostFor(armorId, &UpgradeRules::ReformCost); }
ItemCost GetArmorTuningExpend(int64_t armorId) { return CostFor(armorId, &UpgradeRules::TuningCost); }

ItemCost GetArmorDecomposeItemNum(int grade, int quality) {
  return UpgradeRules::Current().DecomposeYield(grade, quality);
}

ItemCost GetArmorDecomposeItemNum(const Armor& armor) {
  return GetArmorDecomposeItemNum(armor.Grade, static_cast<int>(armor.Quality));
}

Shared<ArmorReformExpendData> GetArmorNextQualityLevelExpendData(int grade, int qualityNow, int levelNow) {
  return UpgradeRules::Current().NextReformStep(grade, qualityNow, levelNow);
}

Shared<ArmorMainPropertyData> GetNextQualityLevelArmorMainPropData(int grade, int quality, int qualityLevel,
                                                                   int partType) {
  return UpgradeRules::Current().NextMainProps(grade, quality, qualityLevel, partType);
}

MainPropValue GetNextQualityLevelArmorMainPropValue(int grade, int quality, int qualityLevel, int partType,
                                                    PropNameType propType) {
  const auto next = GetNextQualityLevelArmorMainPropData(grade, quality, qualityLevel, partType);
  if (!next) return {};
  const std::string& name = GamePropSystem::Prop(propType).lable;
  if (next->MainProps1 == name) return {next->MainPropsBasics1, next->MainPropsLift1, next->MainBreak};
  if (next->MainProps2 == name) return {next->MainPropsBasics2, next->MainPropsLift2, next->MainBreak2};
  if (next->MainProps3 == name) return {next->MainPropsBasics3, next->MainPropsLift3, next->MainBreak3};
  return {};
}

float GetArmorSubPropUpgradeValue(const Armor& armorData, const std::string& subPropName) {
  return UpgradeRules::Current().SubPropGain(armorData, subPropName);
}

float GetSubPropValueFromSubPropsText(const std::string& subPropName, const std::string& subPropsText) {
  for (const std::string& entry : Text::Split(subPropsText, "|")) {
    const std::vector<std::string> parts = Text::Split(entry, ":");
    if (parts.size() == 2 && parts[0] == subPropName) return Parse<float>(parts[1]);
  }
  return 0;
}

Shared<Armor> GetPreviewArmor(const ArmorData& armorData) { return UpgradeRules::Current().NewArmor(armorData); }

UpgradeRules::Props GetPropInfoList(const ArmorData& armorData, bool IsSub) {
  const UpgradeRules rules = UpgradeRules::Current();
  return IsSub ? rules.MainPropsOfNew(armorData) : rules.SubPropsOfNew(armorData);
}

UpgradeRules::Props GetPropMainInfoList(const Shared<ArmorMainPropertyData>& p) {
  return UpgradeRules::Current().MainProps(p);
}

UpgradeRules::Props GetPropSubInfoList(const Shared<ArmorSubPropData>& p, const ArmorData& data) {
  return UpgradeRules::Current().SubProps(p, data);
}

Shared<Internet::Data::PropInfo> GetPropInfoByStr(const std::string& Mainprop, float MainPropBasic, float MainPropLift,
                                                  float MainBreak) {
  return UpgradeRules::Current().NewProp(Mainprop, MainPropBasic, MainPropLift, MainBreak);
}

DESCRIBE_NAMESPACE(GameDataHelper) {
  type.Methods<&GetQualityByColorText, &GetPartTypeByPartText, &GetMaxArmorGrade, &IsOriginalArmor,
               &GetArmorSubPropNumByQuality, &CanArmorSlotUpgrade, &CanArmorReform, &CanArmorTuning,
               &GetArmorReformExpend, &GetArmorTuningExpend, Overload<ItemCost(int, int)>(&GetArmorDecomposeItemNum),
               Overload<ItemCost(const Armor&)>(&GetArmorDecomposeItemNum), &GetArmorNextQualityLevelExpendData,
               &GetNextQualityLevelArmorMainPropData, &GetNextQualityLevelArmorMainPropValue,
               &GetArmorSubPropUpgradeValue, &GetSubPropValueFromSubPropsText, &GetPreviewArmor, &GetPropInfoList,
               &GetPropMainInfoList, &GetPropSubInfoList, &GetPropInfoByStr>();
}

}  // namespace GameDataHelper

DESCRIBE(MainPropValue) { type.Fields<&MainPropValue::Basic, &MainPropValue::Lift, &MainPropValue::Break>(); }
