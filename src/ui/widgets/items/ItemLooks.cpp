#include "ui/widgets/items/ItemLooks.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/EquipTables.h"
#include "data/player/PlayerData.h"
#include "engine/assets/Palette.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/screens/GameUIHelper.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;
using Internet::Data::QUALITY;

namespace ItemLooks {

UIEquipQualityData OfQuality(QUALITY quality) {
  return StaticDataUtils::Instance()->GameBaseData->GetEquipQualityIcon(quality);
}

Ref<Sprite> GradeIcon(int grade) { return StaticDataUtils::Instance()->GameBaseData->GetArmorGradeIcon(grade); }

Ref<SceneObject> Model(const std::string& name, const std::string& suffix) {
  const auto row = Vantrel::Data::LocalData().ResourceConfig->GetInfo(name);
  return row ? GameHelper::LoadPlayerPart(row->ModelName + suffix) : nullptr;
}

void ShowStar(const Ref<Image>& nameIcon, const Ref<Image>& levelIcon, int star, int level) {
  Widgets::SetIcon(nameIcon, Format("weapon_star_name_{0}", star));
  Widgets::SetActive(levelIcon, level >= 1);
  if (level >= 1) Widgets::SetIcon(levelIcon, Format("weapon_star_level_{0}_{1}", star, level));
}

Color NameColor(QUALITY quality) {
  const Color color = GameUIHelper::GetQualityTextColor(quality);
  return color.a > 0 ? color : Palette::Of("Text");
}

bool ShowNeededLevel(const Ref<Label>& text, int level) {
  const bool isReached = PlayerData::LocalLevel() >= level;
  Widgets::SetText(text, Format("(要求：{0}级)", level));
  Widgets::SetActive(text, !isReached);
  return isReached;
}

}  // namespace ItemLooks
