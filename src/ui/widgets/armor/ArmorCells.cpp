#include "ui/widgets/armor/ArmorCells.h"

#include "data/helpers/TableLookups.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/screens/GameUIHelper.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/equipment/EquippedQueries.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;
using namespace Internet::Data;

void ArmorIconItemInBag::SetArmor(const Armor& armor) {
  const UIEquipQualityData look = ItemLooks::OfQuality(armor.Quality);
  armorId = armor.Id;
  Widgets::SetSprite(quality, look.icon);
  Widgets::SetSprite(imageRankBg, look.gradeBg);
  Widgets::SetSprite(imageLevelBg, look.levelBg);
  Widgets::SetSprite(icon, GameUIHelper::GetPieceIcon(*armor.Name));
  Widgets::SetSprite(imageRank, ItemLooks::GradeIcon(armor.Grade));
  SetActive(true);
  Widgets::SetActive(imageRankBg, !GameDataHelper::IsOriginalArmor(armor.Code));
  const bool worn = GameDataHelper::GetEquippedEquipIdByType(static_cast<PartType>(armor.ArmorType)) == armor.Id;
  Widgets::SetActive(imageLevelBg, worn);
  Widgets::SetActive(textEquipped, worn);
}

void ArmorIconItemInBag::SetActive(bool active) {
  Widgets::SetActive(quality, active);
  Widgets::SetActive(icon, active);
  Widgets::SetActive(imageRankBg, active);
  Widgets::SetActive(newTip, false);
}

void ArmorIconItemInBag::SetNull() {
  SetActive(false);
  bt->OnClick.Clear();
}

void ArmorIconItemInBag::SetSelected(bool isSelect) {
  isSelected = isSelect;
  Widgets::SetActive(selectedMask, isSelect);
}

void ArmorItem::UpdateEquippedArmorItem(PartType wornOn) {
  const std::optional<EquipResData> worn = GameDataHelper::GetEquippedEquipResDataByType(wornOn);
  if (!worn) return;
  const UIEquipQualityData look = ItemLooks::OfQuality(static_cast<QUALITY>(worn->quality));
  Id = GameDataHelper::GetEquippedEquipIdByType(wornOn);
  Widgets::SetSprite(armorIcon, worn->icon);
  Widgets::SetSprite(qualityFrame, look.icon);
  Widgets::SetSprite(imageGradeBg, look.gradeBg);
  Widgets::SetSprite(imageLevelBg, look.levelBg);
  Widgets::SetSprite(imageRank, ItemLooks::GradeIcon(worn->rank));
  Widgets::SetText(textLevel, Format("Lv.{0}", GameDataHelper::GetEquipLevel(worn->part)));
  // The starting piece that stands in an empty slot is in no bag.
  const auto armor = RecordView::Current().Armors().ValueOr(Id);
  const bool graded = armor && !GameDataHelper::IsOriginalArmor(armor->Code);
  Widgets::SetActive(imageRank, graded);
  Widgets::SetActive(imageGradeBg, graded);
}

void ArmorItem::Select() { Widgets::SetActive(selectFrame, true); }

void ArmorItem::Unselect() {
  Widgets::SetActive(selectFrame, false);
  Widgets::SetActive(selectArrow, false);
}

void ArmorItem::ShowReddot(bool isShow) { Widgets::SetActive(redDot, isShow); }

void ArmorReformProgress::UpdateData(const Armor& armor) {
  const std::string word = GetQualityIconFileExtension(armor.Quality);
  Widgets::SetIcon(imageQualityNow, QUALITY_NAME_ICON_FILE + word);
  Widgets::SetActive(imageQualityNext, armor.Quality < QUALITY::RED);
  if (armor.Quality < QUALITY::RED) {
    const QUALITY next{static_cast<int>(armor.Quality) + 1};
    Widgets::SetIcon(imageQualityNext, QUALITY_NAME_ICON_FILE + GetQualityIconFileExtension(next));
  }
  Widgets::SetText(textProgress, Format("{0}/3", armor.QualityLevel));
  for (int step = 0; const Ref<Image>& line : listLine) {
    Widgets::SetIcon(line, ARMOR_REFORM_PROGRESS_LINE + (step++ < armor.QualityLevel ? word : "gray"));
  }
  for (int step = 0; const Ref<Image>& dot : listDot) {
    Widgets::SetIcon(dot, ARMOR_REFORM_PROGRESS_DOT + (step++ <= armor.QualityLevel ? word : "gray"));
  }
}

std::string ArmorReformProgress::GetQualityIconFileExtension(QUALITY quality) {
  return GameUIHelper::GetQualityIconString(quality);
}

DESCRIBE(ArmorIconItemInBag) {
  using V = ArmorIconItemInBag;
  type.Inherits<Component>()
      .Fields<&V::quality, &V::icon, &V::imageRankBg, &V::imageRank, &V::newTip, &V::bt, &V::equippedIcon,
              &V::textEquipped, &V::imageLevelBg, &V::selectedMask>()
      .State<&V::armorId, &V::isSelected>()
      .Methods<&V::SetArmor, &V::SetActive, &V::SetNull, &V::ToggleSelected, &V::SetSelected>();
}

DESCRIBE(ArmorItem) {
  using V = ArmorItem;
  type.Inherits<Component>()
      .Fields<&V::part, &V::qualityFrame, &V::armorIcon, &V::imageRank, &V::imageRankBg, &V::btnClick, &V::selectFrame,
              &V::selectArrow, &V::redDot, &V::textLevel, &V::imageGradeBg, &V::imageLevelBg>()
      .State<&V::Id>()
      .Methods<&V::UpdateEquippedArmorItem, &V::Select, &V::Unselect, &V::ShowReddot>();
}

DESCRIBE(ArmorReformProgress) {
  using V = ArmorReformProgress;
  type.Inherits<Component>()
      .Fields<&V::imageQualityNow, &V::imageQualityNext, &V::textProgress, &V::listDot, &V::listLine>()
      .Methods<&V::UpdateData, &V::GetQualityIconFileExtension>();
}
