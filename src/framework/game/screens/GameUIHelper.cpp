/*
 * Turns a quality or a star grade into the names, icons and colours that screens show. Two
 * constant tables hold the looks; LookOf and LookOfStar check the range and copy out one row, and
 * the public functions each pass on one field of it. No state is kept, so the calls may come in
 * any order.
 */
#include "framework/game/screens/GameUIHelper.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/text/Label.h"

using namespace engine;
using Internet::Data::QUALITY;

namespace {

struct QualityLook {
  const char* Icon;
  const char* Frame;
  Color TextColor;
};

struct StarLook {
  const char* Name;
  const char* Icon;
  Color TextColor;
};

QualityLook LookOf(QUALITY quality) {
  constexpr QualityLook looks[] = {
      {"white", "", Color::Clear},
      {"green", "weapon_frame_green", Color::FromBytes(50, 166, 38)},
      {"blue", "weapon_frame_blue", Color::FromBytes(44, 119, 233)},
      {"purple", "weapon_frame_purple", Color::FromBytes(161, 103, 197)},
      {"orange", "weapon_frame_orange", Color::FromBytes(232, 160, 55)},
      {"red", "weapon_frame_red", Color::FromBytes(216, 73, 64)},
  };
  // Keeps the index below inside the table. The rows have to follow QUALITY from WHITE to RED
  // without a gap, because the index is the distance from WHITE: WHITE itself gives row 0.
  if (quality < QUALITY::WHITE || quality > QUALITY::RED) return {"", "", Color::Clear};
  return looks[static_cast<int>(quality) - static_cast<int>(QUALITY::WHITE)];
}

// The row number is the grade, so a new grade goes at the end and the order must stay.
constexpr StarLook StarLooks[] = {
    {"稀有", "star_xiyou", Color::FromBytes(4, 138, 200)},
    {"精良", "star_jingliang", Color::FromBytes(169, 52, 251)},
    {"史诗", "star_shishi", Color::FromBytes(255, 138, 13)},
    {"传说", "star_chuanshuo", Color::FromBytes(255, 40, 40)},
};

// With four rows, 3 is the last grade, and 4 and -1 are refused.
bool IsGrade(int star) { return star >= 0 && star < std::ssize(StarLooks); }
StarLook LookOfStar(int star) { return IsGrade(star) ? StarLooks[star] : StarLook{"", "", Color::White}; }

}  // namespace

std::string GameDataHelper::GetStarNameByStarType(int star) { return LookOfStar(star).Name; }

DESCRIBE_NAMESPACE(GameDataHelper) { type.Methods<&GameDataHelper::GetStarNameByStarType>(); }

namespace GameUIHelper {

Color GetNewPropColor() { return Color::FromBytes(254, 121, 24); }

Color GetQualityTextColor(QUALITY quality) { return LookOf(quality).TextColor; }
std::string GetWeaponQualityFrameIconInCharacterUI(QUALITY quality) { return LookOf(quality).Frame; }
std::string GetQualityIconString(QUALITY quality) { return LookOf(quality).Icon; }

Color GetStarTextColor(int star) { return LookOfStar(star).TextColor; }
std::string GetStarIcon(int star) { return LookOfStar(star).Icon; }
// Falls back to grade 0 before the lookup, since LookOfStar would give white. A star of 7
// therefore gives "048AC8", from the bytes 4, 138 and 200.
std::string GetStarTextColorHex(int star) { return GetStarTextColor(IsGrade(star) ? star : 0).ToHex(); }

// Grade 2 at level 3 shows "史诗+3", and at level 0 only the name. The label must exist.
void SetStarText(Ref<Label> text, int star, int starLevel) {
  text->SetText(GameDataHelper::GetStarNameByStarType(star) + (starLevel > 0 ? Format("+{0}", starLevel) : ""));
  text->SetColor(GetStarTextColor(star));
}

DESCRIBE_NAMESPACE(GameUIHelper) {
  type.Methods<&GetNewPropColor, &GetQualityTextColor, &GetWeaponQualityFrameIconInCharacterUI, &GetQualityIconString,
               &GetStarTextColor, &GetStarIcon, &GetStarTextColorHex, &SetStarText>();
}

}  // namespace GameUIHelper
