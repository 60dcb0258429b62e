#include "ui/screens/equipment/EquipCells.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "game/progress/equipment/ArmorQueries.h"

using namespace engine;
using namespace Widgets;

namespace {

void ShowPiece(const EquipIconData& widgets, Ref<Sprite> icon, Ref<Sprite> frame) {
  SetSprite(widgets.qualityFrame, frame);
  SetSprite(widgets.icon, icon);
}

void ShowIfThere(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}

}  // namespace

void EquipIconItem::Set(Picture icon, Picture quality, const std::string& rankText, const std::string& levelText) {
  ShowPiece(iconData, icon, quality);
  ShowIfThere(iconData.rankText, rankText);
  ShowIfThere(iconData.levelText, levelText);
}

void EquipIconItem::Set(Picture icon, Picture quality, Picture rank, PartType partType) {
  ShowPiece(iconData, icon, quality);
  SetSprite(iconData.rank, rank);
  ShowGrade(partType != PartType::Weapon && !GameDataHelper::IsOriginalArmor(iconData.equipCode));
}

void EquipIconItem::Set(PartType partType, Picture icon, Picture quality, const std::string& rankText,
                        const std::string& name) {
  iconData.partType = partType;
  ShowPiece(iconData, icon, quality);
  ShowIfThere(iconData.rankText, rankText);
  ShowIfThere(iconData.name, name);
}

void EquipIconItem::Set(PartType partType, Picture icon, Picture quality, Picture rank) {
  iconData.partType = partType;
  ShowPiece(iconData, icon, quality);
  SetSprite(iconData.rank, rank);
  SetActive(iconData.rank, partType != PartType::Weapon);
}

void EquipIconItem::ShowGrade(bool show) {
  SetActive(iconData.imageGradeBg, show);
  SetActive(iconData.rank, show);
}

void EquipIconItem::SetEquipTip(bool show) { SetActive(iconData.equipTip, show); }

void EquipIconItem::SetLevel(int level) { SetText(iconData.levelText, Format("Lv.{0}", level)); }

void EquipIconItem::ShowReddot(bool show) {
  SetActive(iconData.redDot, show);
  if (show) SetActive(iconData.imageReddotChange, false);
}

void EquipIconItem::ShowReddotChange(bool show) {
  SetActive(iconData.imageReddotChange, show);
  if (show) SetActive(iconData.redDot, false);
}

void EquipIconItem::SetGradeBg(Picture picture) { SetSprite(iconData.imageGradeBg, picture); }

void EquipIconItem::SetLevelBg(Picture picture) { SetSprite(iconData.imageLevelBg, picture); }

void EquipInfoBoard::SetBase(PartType part, Ref<Sprite> icon, Ref<Sprite> frame, Text rank, Text name, Text partText,
                             int level, Text qualityText, bool isEquipped) {
  iconData.partType = part;
  ShowPiece(iconData, icon, frame);
  ShowIfThere(iconData.rankText, rank);
  ShowIfThere(iconData.name, name);
  SetText(partName, partText);
  SetText(reqLv, Format("要求等级：{0}", level));
  SetText(quality, qualityText);
  SetActive(isEquipObj, isEquipped);
}

void EquipInfoBoard::SetProp(Text mainName, Text mainValue, Text subName, Text subValue) {
  SetText(mainPropName, mainName);
  SetText(mainPropValue, mainValue);
  SetText(subPropName, subName);
  SetText(subPropValue, subValue);
}

DESCRIBE(EquipIconData) {
  using T = EquipIconData;
  type.Fields<&T::id, &T::equipCode, &T::partType, &T::qualityFrame, &T::icon, &T::rank, &T::equipTip, &T::redDot,
              &T::imageGradeBg, &T::imageLevelBg, &T::imageReddotChange, &T::rankText, &T::levelText, &T::name,
              &T::button>();
}

DESCRIBE(EquipIconItem) {
  using V = EquipIconItem;
  using Words = const std::string&;
  type.Inherits<Component>()
      .Fields<&V::iconData>()
      .Methods<Overload<void(Picture, Picture, Words, Words)>(&V::Set),
               Overload<void(Picture, Picture, Picture, PartType)>(&V::Set),
               Overload<void(PartType, Picture, Picture, Words, Words)>(&V::Set),
               Overload<void(PartType, Picture, Picture, Picture)>(&V::Set)>()
      .Methods<&V::ShowGrade, &V::SetEquipTip, &V::SetLevel, &V::ShowReddot, &V::ShowReddotChange, &V::SetGradeBg,
               &V::SetLevelBg>();
}

DESCRIBE(EquipInfoBoard) {
  using V = EquipInfoBoard;
  type.Inherits<Component>()
      .Fields<&V::iconData, &V::isEquipObj, &V::mainPropName, &V::mainPropValue, &V::subPropName, &V::subPropValue,
              &V::partName, &V::reqLv, &V::quality, &V::powerUp, &V::replace, &V::resolve>()
      .Methods<&V::SetBase, &V::SetProp>();
}
