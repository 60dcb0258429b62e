// What the page shows of the current armor, and whether each of the three steps may be asked for.
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Colored.h"
#include "engine/ui/text/Label.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "ui/screens/armor/UIArmorLevelupView.h"
#include "ui/widgets/armor/ArmorCells.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/items/PropList.h"
#include "ui/widgets/items/RewardItemInfo.h"

using namespace engine;
using namespace GameDataHelper;
using namespace Internet::Data;
using namespace UpgradeParts;

namespace {

std::vector<TextRow> MainRowsOfReform(const Armor& armor) {
  const RecordView::SlotLevels levels = PropList::LevelsOf(armor.ArmorType);
  std::vector<TextRow> rows;
  for (const Shared<PropInfo>& prop : OrEmpty(armor.MainProps)) {
    const MainPropValue next =
        GetNextQualityLevelArmorMainPropValue(armor.Grade, static_cast<int>(armor.Quality), armor.QualityLevel,
                                              static_cast<int>(armor.ArmorType), PropNameType{prop->PropType});
    PropInfo reformed = *prop;
    reformed.BaseValue = next.Basic;
    reformed.UpgradeValue = next.Lift;
    const float value = PropList::ValueAt(*prop, levels);
    rows.push_back(GainRow(prop->PropType, value, std::max(PropList::ValueAt(reformed, levels) - value, 0.0f)));
  }
  return rows;
}

std::vector<TextRow> SubRowsOfReform(const Armor& armor) {
  std::vector<TextRow> rows;
  for (const Shared<PropInfo>& prop : PropList::Present(OrEmpty(armor.SubProps))) {
    const std::string& name = GamePropSystem::MapPropTypeToData.At(PropNameType{prop->PropType})->lable;
    const float gain = GetArmorSubPropUpgradeValue(armor, name);  // below 0 at the best quality
    rows.push_back(GainRow(prop->PropType, prop->BaseValue, std::max(gain, 0.0f)));
  }
  const int quality = static_cast<int>(armor.Quality);
  if (const auto next = GetArmorNextQualityLevelExpendData(armor.Grade, quality, armor.QualityLevel)) {
    const Color green = Color::FromBytes(43, 198, 95);
    const int more =
        GetArmorSubPropNumByQuality(GetQualityByColorText(next->Quality)) - GetArmorSubPropNumByQuality(quality);
    rows.insert(rows.end(), std::max(more, 0),
                {Colored("(随机属性)", green), Colored("???", green), Colored("新增", green)});
  }
  return rows;
}

}  // namespace

void UIArmorLevelupView::ShowArmorItemInfo(int64_t armorId) {
  const Shared<Armor> armor = ArmorOf(armorId);
  if (!armor) return;
  armorName->SetText(*armor->Name);
  armorName->SetColor(ItemLooks::NameColor(armor->Quality));
  Widgets::SetSprite(imageEvaluateBg, spEvaluateBgs.at(static_cast<size_t>(armor->Quality)));
  ShowSlot(armor->ArmorType, OrEmpty(armor->MainProps), CalcArmorCE(*armor), "0.#");
  ShowReform(*armor);

  std::vector<TextRow> tunable;
  for (const Shared<PropInfo>& prop : PropList::Present(OrEmpty(armor->SubProps))) {
    const PropText text(prop->PropType, prop->BaseValue);
    tunable.push_back({text.Label, text.Value});
  }
  FillTextRows(tuningPropList, tunable);
}

void UIArmorLevelupView::ShowReform(const Armor& armor) {
  FillTextRows(reformMainPropList, MainRowsOfReform(armor));
  FillTextRows(reformSubPropList, SubRowsOfReform(armor));
  reformProgress->UpdateData(armor);
  const int lastStep = static_cast<int>(std::size(reformProgress->listLine));
  if (!GetArmorNextQualityLevelExpendData(armor.Grade, static_cast<int>(armor.Quality), lastStep))
    Widgets::SetActive(reformProgress->imageQualityNext, false);
}

void UIArmorLevelupView::CheckLevelUpCondition() {
  if (const Shared<Armor> armor = ArmorOf(_currentArmorId)) {
    CheckSlot(armor->ArmorType, {spLevelUpOn, spLevelUpOff, spLevelUpDisable}, levelupCoin, levelupMaterial);
  } else {
    _checkLevelUpErrMsg.clear();
    HideCost(levelupCoin);
    HideCost(levelupMaterial);
  }
}

void UIArmorLevelupView::CheckReformCondition() {
  const ItemCost cost = GetArmorReformExpend(_currentArmorId);
  const bool enough = ShowMaterial(textReformItemCondition, reformMaterial, cost);
  _checkReformErrMsg = cost.ItemId < 0 ? "已达到最高品质" : enough ? "" : "改造所需材料不足";
  SwitchReformButtonSprite(_checkReformErrMsg.empty());
}

void UIArmorLevelupView::CheckTuningCondition() {
  const ItemCost cost = GetArmorTuningExpend(_currentArmorId);
  const bool enough = ShowMaterial(textTuningItemCondition, tuningMaterial, cost);
  _checkTuningErrMsg = cost.ItemId < 0 ? "缺少调教消耗数据" : enough ? "" : "调教所需材料不足";
  SwitchTuningButtonSprite(enough);
}

void UIArmorLevelupView::SwitchReformButtonSprite(bool isEnable) {
  ActionLook{spReformOn, spReformOff, spReformDisable}.Apply(btnReform, isEnable);
}

void UIArmorLevelupView::SwitchTuningButtonSprite(bool isEnable) {
  ActionLook{spTuningOn, spTuningOff, spTuningDisable}.Apply(btnTuning, isEnable);
}
