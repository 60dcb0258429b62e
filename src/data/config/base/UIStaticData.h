#pragma once
// The pictures, colours and templates of the screens. GameBaseData looks them up.
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/math/Color.h"
#include "net/game/messages/Enumerations.h"

namespace engine {
class Font;
class SceneObject;
class Sprite;
}  // namespace engine

// Where a chip is installed.
DESCRIBED_ENUM(ChipSlotType, None = 1, Terminal, Shape);
// What a battle state means for the one who has it.
DESCRIBED_ENUM(StateType, Advantageous, Disadvantageous, Neutral);

struct UIStaticChapterData {
  engine::Ref<engine::Sprite> chapterItemOnGoingOrCompleteIcon, chapterItemUnLockIcon;
  engine::Ref<engine::Sprite> chapterItemFinishedFrame, chapterItemNowFrame;
  engine::Ref<engine::Sprite> chapterWhiteLine, chapterBlueLine;
  engine::Color chapterTitleFinishedColor, chapterTitleNowColor;
  engine::Ref<engine::Sprite> chapterBgOnImage, chapterBgOffImage;
  engine::Color chapterTextSelectedColor, chapterTextUnselectedColor;

  DESCRIBED(UIStaticChapterData)
};

struct UIEquipQualityData {
  Internet::Data::QUALITY quality{};
  engine::Ref<engine::Sprite> icon, charIcon, rankBg, gradeBg, levelBg;

  DESCRIBED(UIEquipQualityData)
};

struct UIStaticEquipData {
  std::vector<UIEquipQualityData> equipQualityDatas;
  std::vector<engine::Ref<engine::Sprite>> armorGradeIcons;  // from grade 1
  engine::Ref<engine::Sprite> compareResultUpImage, compareResultDownImage;

  DESCRIBED(UIStaticEquipData)
};

struct UIStaticBuffData {
  std::vector<engine::Ref<engine::Sprite>> buffWeaponTypeIcon;         // for buff types 4 to 7
  std::vector<engine::Ref<engine::Sprite>> buffRarityFrame;            // from rarity 1
  std::vector<engine::Ref<engine::Sprite>> buffWeaponTypeIconOutline;  // from weapon type 1
  std::vector<std::string> buffRarityTextColor;                        // from rarity 1

  DESCRIBED(UIStaticBuffData)
};

struct RankUtilData {
  engine::Ref<engine::Sprite> Rank_Spr;
  std::string Rank_Str;
  std::string RankCode;

  DESCRIBED(RankUtilData)
};

struct UIStaiticRankData {
  std::vector<RankUtilData> rankUtilDatas;  // from chip rank 2

  DESCRIBED(UIStaiticRankData)
};

struct UIChipSlotData {
  ChipSlotType type = ChipSlotType::None;
  engine::Ref<engine::Sprite> sprite;

  DESCRIBED(UIChipSlotData)
};

struct UIChipQualityAsset {
  Internet::Data::QUALITY quality{};
  engine::Ref<engine::SceneObject> Vfx_ChipUpRankOnce, Vfx_ChipUpRankLoop, Vfx_ChipGacha;

  DESCRIBED(UIChipQualityAsset)
};

// The sprites begin with quality 3.
struct UIStaticChipData {
  std::vector<engine::Ref<engine::Sprite>> chipQualityFontSprites, chipQualitySprites, chipQualityStarSprites;
  std::vector<UIChipSlotData> uIChipSlotDatas;
  std::vector<UIChipQualityAsset> uIChipQualityAssets;

  DESCRIBED(UIStaticChipData)
};

struct UIStaticChallengeData {
  std::vector<engine::Ref<engine::Sprite>> challengeBg, challengeBgTag;

  DESCRIBED(UIStaticChallengeData)
};

struct BattleStateIcon {
  std::string name;
  engine::Ref<engine::Sprite> icon;

  DESCRIBED(BattleStateIcon)
};

struct UIStaticBattleData {
  engine::Ref<engine::SceneObject> normalTextPrefab;  // floating text
  std::vector<std::string> RarityTextColor;           // of drops, from rarity 1
  std::vector<BattleStateIcon> BattleStateIcons;
  engine::Ref<engine::Sprite> NotNegativeState, NegativeState, NeutralState;

  DESCRIBED(UIStaticBattleData)
};

struct UIStaticHudViewData {
  engine::Ref<engine::SceneObject> warnViewPrefab;

  DESCRIBED(UIStaticHudViewData)
};

struct UIStaticEndlessData {
  std::vector<engine::Ref<engine::Sprite>> rankSprites;
  engine::Ref<engine::Sprite> notCompleteNode, completeNode;

  DESCRIBED(UIStaticEndlessData)
};

struct UIFontAssets {
  std::string name;
  engine::Ref<engine::Font> font;

  DESCRIBED(UIFontAssets)
};

struct UIStaticData {
  UIStaticChapterData chapterData;
  UIStaticEquipData equipData;
  UIStaticBuffData buffData;
  UIStaiticRankData rankData;
  UIStaticChipData chipData;
  UIStaticChallengeData challengeData;
  UIStaticBattleData battleData;
  UIStaticHudViewData uIStaticHudViewData;
  UIStaticEndlessData endlessData;
  std::vector<UIFontAssets> fontAssets;

  DESCRIBED(UIStaticData)
};
