#include "ui/widgets/items/ItemLooks.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/EquipTables.h"
#include "engine/assets/Palette.h"
#include "engine/render/textures/Sprite.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/screens/GameUIHelper.h"

using namespace engine;
using Internet::Data::QUALITY;

namespace ItemLooks {

UIEquipQualityData OfQuality(QUALITY quality) {
  return StaticDataUtils::Instance()->GameBaseData->GetEquipQualityIcon(quality);
}

Ref<Sprite> GradeIcon(int grade) { return StaticDataUtils::Instance()->GameBaseData->GetArmorGradeIcon(grade); }

Ref<Sprite> ResourceIcon(const std::string& name, const std::string& suffix) {
  return GameHelper::LoadIconSprite(Vantrel::Data::LocalData().ResourceConfig->GetInfo(name)->IconName + suffix);
}

Color NameColor(QUALITY quality) {
  const Color color = GameUIHelper::GetQualityTextColor(quality);
  return color.a > 0 ? color : Palette::Of("Text");
}

}  // namespace ItemLooks
