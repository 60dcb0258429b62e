#pragma once
// The colours and icon names of qualities and of the star grades 0 to 3.
#include <string>

#include "engine/base/Ref.h"
#include "engine/base/math/Color.h"
#include "net/game/messages/Enumerations.h"

namespace engine {
class Label;
}

namespace GameDataHelper {
// Empty for a number that is no grade.
std::string GetStarNameByStarType(int star);
}  // namespace GameDataHelper

namespace GameUIHelper {

// Of a property that was just gained.
engine::Color GetNewPropColor();

// White has neither a text colour (it is transparent) nor a frame.
engine::Color GetQualityTextColor(Internet::Data::QUALITY quality);
std::string GetWeaponQualityFrameIconInCharacterUI(Internet::Data::QUALITY quality);
std::string GetQualityIconString(Internet::Data::QUALITY quality);

// A number that is no grade is white, has no icon, and has grade 0's "RRGGBB".
engine::Color GetStarTextColor(int star);
std::string GetStarIcon(int star);
std::string GetStarTextColorHex(int star);
// The grade's name in its colour, with "+2" for a level above 0.
void SetStarText(engine::Ref<engine::Label> text, int star, int starLevel);

}  // namespace GameUIHelper
