#pragma once
// What the armor screens ask before they offer an upgrade. Qualities and parts are the numbers of QUALITY and
// EQUIP_TYPE; an `armorId` is a key of the server's bag.
#include "data/design/equipment/ArmorRows.h"
#include "data/design/properties/PropNameType.h"
#include "game/progress/equipment/UpgradeRules.h"

// The three numbers of a main property.
struct MainPropValue {
  float Basic = 0;
  float Lift = 0;   // for each slot level
  float Break = 0;  // for each breakthrough

  DESCRIBED(MainPropValue)
};

namespace GameDataHelper {

// 0 and -1 for any other word.
int GetQualityByColorText(const std::string& color);
int GetPartTypeByPartText(const std::string& part);

inline int GetMaxArmorGrade() { return 10; }
// Whether it belongs to the starting suit.
bool IsOriginalArmor(int armorCode);
int GetArmorSubPropNumByQuality(int quality);

bool CanArmorSlotUpgrade(Internet::Data::EQUIP_TYPE type);
bool CanArmorReform(int64_t armorId);
bool CanArmorTuning(int64_t armorId);
// ItemCost::NoSuchStep() also for an id that the bag lacks.
ItemCost GetArmorReformExpend(int64_t armorId);
ItemCost GetArmorTuningExpend(int64_t armorId);
ItemCost GetArmorDecomposeItemNum(int grade, int quality);
ItemCost GetArmorDecomposeItemNum(const Internet::Data::Armor& armor);

// The step that a reform leads to: none and zeros at the end of a grade.
engine::Shared<Vantrel::Data::Model::ArmorReformExpendData> GetArmorNextQualityLevelExpendData(int grade,
                                                                                               int qualityNow,
                                                                                               int levelNow);
engine::Shared<UpgradeRules::MainPropRow> GetNextQualityLevelArmorMainPropData(int grade, int quality, int qualityLevel,
                                                                               int partType);
MainPropValue GetNextQualityLevelArmorMainPropValue(int grade, int quality, int qualityLevel, int partType,
                                                    PropNameType propType);
float GetArmorSubPropUpgradeValue(const Internet::Data::Armor& armorData, const std::string& subPropName);
// From "property:value|..."; 0 for one that it does not name.
float GetSubPropValueFromSubPropsText(const std::string& subPropName, const std::string& subPropsText);

// See UpgradeRules::NewArmor and the operations after it.
engine::Shared<Internet::Data::Armor> GetPreviewArmor(const UpgradeRules::ArmorRow& armorData);
// True gives the main properties, whatever the flag's name says.
UpgradeRules::Props GetPropInfoList(const UpgradeRules::ArmorRow& armorData, bool IsSub);
UpgradeRules::Props GetPropMainInfoList(const engine::Shared<UpgradeRules::MainPropRow>& p);
UpgradeRules::Props GetPropSubInfoList(const engine::Shared<UpgradeRules::SubPropRow>& p,
                                       const UpgradeRules::ArmorRow& data);
engine::Shared<Internet::Data::PropInfo> GetPropInfoByStr(const std::string& Mainprop, float MainPropBasic,
                                                          float MainPropLift, float MainBreak);

}  // namespace GameDataHelper
