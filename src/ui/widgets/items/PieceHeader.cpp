#include "ui/widgets/items/PieceHeader.h"

#include "data/helpers/TableLookups.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/screens/GameUIHelper.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;
using Internet::Data::QUALITY;

void ArmorQualityTextItem::UpdateData(QUALITY quality, int level, bool isShowReformText) {
  const std::string word = GameUIHelper::GetQualityIconString(quality);
  Widgets::SetIcon(nameIcon, "armor_quality_name_" + word);
  Widgets::SetActive(levelIcon, level >= 1);
  if (level >= 1) Widgets::SetIcon(levelIcon, Format("armor_quality_level_{0}_{1}", word, level));
  Widgets::SetActive(reformTextNode, isShowReformText);
}

void PieceHeader::ShowPiece(const std::string& name, QUALITY quality, float effectiveness) {
  Widgets::SetSprite(qualityFrame, ItemLooks::OfQuality(quality).icon);
  Widgets::SetSprite(icon, GameUIHelper::GetPieceIcon(name));
  Widgets::SetText(score, Format("{0:F0}", effectiveness));
}

void PieceHeader::ShowQuality(const Ref<Label>& name, QUALITY quality, int level, bool reformed) {
  name->SetColor(ItemLooks::NameColor(quality));
  qualityTextItem->UpdateData(quality, level, reformed);
  if (imageEvaluateBg) imageEvaluateBg->SetSprite(spEvaluateBgs.at(static_cast<size_t>(quality)));
}

DESCRIBE(ArmorQualityTextItem) {
  using V = ArmorQualityTextItem;
  type.Inherits<Component>().Fields<&V::nameIcon, &V::levelIcon, &V::reformTextNode>().Methods<&V::UpdateData>();
}

DESCRIBE(PieceHeader) {
  using V = PieceHeader;
  type.Inherits<Component>()
      .Fields<&V::qualityFrame, &V::icon, &V::score, &V::equip, &V::btnCompare, &V::qualityTextItem,
              &V::imageEvaluateBg, &V::spEvaluateBgs>()
      .State<&V::id>();
}
