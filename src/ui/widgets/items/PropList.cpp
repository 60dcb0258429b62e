#include "ui/widgets/items/PropList.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "game/progress/equipment/EquippedQueries.h"
#include "net/game/messages/player/PlayerMessages.h"

using namespace engine;
using namespace Internet::Data;

PropText::PropText(int propType, float value, std::string_view format, std::string_view percentFormat) {
  const std::string& name = GamePropSystem::MapPropTypeToData.At(PropNameType{propType})->lable;
  Label = engine::Text::Replace(name, "%", "");
  Value = Label == name ? engine::ToString(value, format) : engine::ToString(value, percentFormat) + "%";
}

PropList::Props PropList::Present(Props props) {
  std::erase(props, nullptr);
  return props;
}

int PropList::compareProp(const PropInfo& propToCompare, const Props& propListNow) {
  const auto now = GameDataHelper::FindPropFromList(propListNow, PropNameType{propToCompare.PropType});
  return now ? (propToCompare.BaseValue > now->BaseValue) - (propToCompare.BaseValue < now->BaseValue) : 0;
}

RecordView::SlotLevels PropList::LevelsOf(EQUIP_TYPE slot) {
  return RecordView::Current().LevelsOf(slot).value_or(RecordView::SlotLevels{1, 0});
}

float PropList::ValueAt(const PropInfo& prop, RecordView::SlotLevels slot) {
  return prop.BaseValue + prop.UpgradeValue * static_cast<float>(slot.Level - 1) +
         prop.BreakthroughValue * static_cast<float>(slot.Breakthrough);
}

void PropList::Fill(const Props& props, std::optional<EQUIP_TYPE> slot, const Props* worn) {
  Widgets::FillRows<SceneObject>(parent, Present(props), [&](SceneObject& row, const Shared<PropInfo>& prop) {
    FillRow(row, prop->PropType, slot ? ValueAt(*prop, LevelsOf(*slot)) : prop->BaseValue,
            worn ? compareProp(*prop, *worn) : 0);
  });
}

void PropList::FillRow(SceneObject& row, int propType, float value, int compareResult) {
  const Transform& parts = row.GetTransform();
  const PropText text(propType, value);
  parts.GetChild(1).GetComponent<Label>()->SetText(text.Label);
  parts.GetChild(2).GetComponent<Label>()->SetText(text.Value);
  if (parts.ChildCount() <= 3) return;
  const Ref<Image> arrow = parts.GetChild(3).GetComponent<Image>();
  const UIStaticEquipData& pictures = StaticDataUtils::Instance()->GameBaseData->UIStaticData.equipData;
  arrow->Owner().SetActive(compareResult != 0);
  arrow->SetSprite(compareResult > 0 ? pictures.compareResultUpImage : pictures.compareResultDownImage);
}

DESCRIBE(PropList) { type.Inherits<Component>().Fields<&PropList::parent>().Methods<&PropList::compareProp>(); }
