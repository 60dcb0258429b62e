#pragma once
// The pictures and colours in which every screen shows qualities, grades and equipment.
#include "data/config/base/UIStaticData.h"
#include "engine/base/math/Color.h"

namespace engine {
class Image;
class Label;
class SceneObject;
}  // namespace engine

namespace ItemLooks {

// Both throw for one that GameBaseData lacks.
UIEquipQualityData OfQuality(Internet::Data::QUALITY quality);
engine::Ref<engine::Sprite> GradeIcon(int grade);
// The template of a weapon or an armor, by its name; a weapon's has a twin "_Show" for the menus. None for a name that
// the tables lack.
engine::Ref<engine::SceneObject> Model(const std::string& name, const std::string& suffix = "");
// A weapon star's name, and its level from 1 on.
void ShowStar(const engine::Ref<engine::Image>& nameIcon, const engine::Ref<engine::Image>& levelIcon, int star,
              int level);
// The quality's text colour; for white, which has none, that of plain text.
engine::Color NameColor(Internet::Data::QUALITY quality);
// The player level that a piece needs, while the player's own is lower. False then.
bool ShowNeededLevel(const engine::Ref<engine::Label>& text, int level);

}  // namespace ItemLooks
