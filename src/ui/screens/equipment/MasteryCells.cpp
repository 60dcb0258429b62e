#include "ui/screens/equipment/MasteryCells.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;
using namespace Widgets;

namespace {

void ShowIfAny(const Ref<Image>& image, Ref<Sprite> picture) {
  SetActive(image, static_cast<bool>(picture));
  SetSprite(image, picture);
}

}  // namespace

void MasteryIconItem::Set(Picture icon, Picture quality, Picture typeIcon, int lv, Picture mark) {
  SetActive(iconData.lockObj, false);
  SetSprite(iconData.qualityFrame, quality);
  ShowIfAny(iconData.icon, icon);
  ShowIfAny(iconData.typeIcon, typeIcon);
  ShowIfAny(iconData.newGet, mark);
  if (mark) iconData.newGet->SetNativeSize();
  SetActive(iconData.levelText, lv > 0);
  SetText(iconData.levelText, Format("{0}级", lv));
}

void MasteryIconItem::SetLock(int clv, int ulv) {
  SetActive(iconData.lockObj, true);
  SetText(iconData.lockText, Format("({0}/{1})", clv, ulv));
}

void MasteryInfoBoard::SetBase(Picture typeIcon, Picture icon, Picture frame, Text name, int lv, Text qualityText,
                               Text words, Text gem, Text coin, MasteryButtonType buttonType) {
  iconData->Set(icon, frame, typeIcon, lv);
  SetText(masteryName, name);
  SetText(quality, qualityText);
  SetText(description, words);
  SetText(needCoin, coin);
  SetText(needGem, gem);
  SetButtonType(buttonType);
}

void MasteryInfoBoard::SetButtonType(MasteryButtonType buttonType) {
  const MasteryButtonData& entry = EntryOf(buttonType);
  const auto& [normal, highlighted, pressed, selected, disabled] = entry.spriteData;
  HudHelper::SetSpriteState(installReplace, normal, highlighted, pressed, selected, disabled);
  if (const Ref<Label> label = installReplace->GetComponentInChildren<Label>()) label->SetText(entry.text);
}

const MasteryButtonData& MasteryInfoBoard::EntryOf(MasteryButtonType buttonType) const {
  const auto entry = std::ranges::find(masteryButtonDatas, buttonType, &MasteryButtonData::type);
  if (entry == masteryButtonDatas.end()) throw std::runtime_error("专精芯片详情-按钮状态类型配置有误");
  return *entry;
}

DESCRIBE(MasteryIconData) {
  using T = MasteryIconData;
  type.Fields<&T::id, &T::type, &T::typeIcon, &T::qualityFrame, &T::icon, &T::levelText, &T::newGet, &T::button,
              &T::lockObj, &T::lockText>();
}

DESCRIBE(MasteryIconItem) {
  using V = MasteryIconItem;
  type.Inherits<Component>().Fields<&V::iconData>().Methods<&V::SetNull, &V::SetLock>();
  type.Methods<&V::Set>().Defaults({nullptr});
}

DESCRIBE(SelectableSpriteData) {
  using T = SelectableSpriteData;
  type.Fields<&T::normalSprite, &T::Highlighted, &T::Pressed, &T::Selected, &T::Disabled>();
}

DESCRIBE(MasteryButtonData) {
  type.Fields<&MasteryButtonData::type, &MasteryButtonData::spriteData, &MasteryButtonData::text>();
}

DESCRIBE(MasteryInfoBoard) {
  using V = MasteryInfoBoard;
  type.Inherits<Component>()
      .Fields<&V::iconData, &V::masteryName, &V::quality, &V::description, &V::needCoin, &V::needGem, &V::levelUp,
              &V::installReplace, &V::masteryButtonDatas>()
      .Methods<&V::SetButtonType, &V::GetSpriteState>();
}
