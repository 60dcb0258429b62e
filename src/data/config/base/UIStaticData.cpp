#include "data/config/base/UIStaticData.h"

#include "engine/base/types/Describe.h"

DESCRIBE(UIStaticChapterData) {
  using T = UIStaticChapterData;
  type.Fields<&T::chapterItemOnGoingOrCompleteIcon, &T::chapterItemUnLockIcon, &T::chapterItemFinishedFrame,
              &T::chapterItemNowFrame, &T::chapterWhiteLine, &T::chapterBlueLine, &T::chapterTitleFinishedColor,
              &T::chapterTitleNowColor, &T::chapterBgOnImage, &T::chapterBgOffImage, &T::chapterTextSelectedColor,
              &T::chapterTextUnselectedColor>();
}

DESCRIBE(UIEquipQualityData) {
  using T = UIEquipQualityData;
  type.Fields<&T::quality, &T::icon, &T::charIcon, &T::rankBg, &T::gradeBg, &T::levelBg>();
}

DESCRIBE(UIStaticEquipData) {
  using T = UIStaticEquipData;
  type.Fields<&T::equipQualityDatas, &T::armorGradeIcons, &T::compareResultUpImage, &T::compareResultDownImage>();
}

DESCRIBE(UIStaticBuffData) {
  using T = UIStaticBuffData;
  type.Fields<&T::buffWeaponTypeIcon, &T::buffRarityFrame, &T::buffWeaponTypeIconOutline, &T::buffRarityTextColor>();
}

DESCRIBE(RankUtilData) {
  using T = RankUtilData;
  type.Fields<&T::Rank_Spr, &T::Rank_Str, &T::RankCode>();
}

DESCRIBE(UIStaiticRankData) { type.Fields<&UIStaiticRankData::rankUtilDatas>(); }

DESCRIBE(UIChipSlotData) { type.Fields<&UIChipSlotData::type, &UIChipSlotData::sprite>(); }

DESCRIBE(UIChipQualityAsset) {
  using T = UIChipQualityAsset;
  type.Fields<&T::quality, &T::Vfx_ChipUpRankOnce, &T::Vfx_ChipUpRankLoop, &T::Vfx_ChipGacha>();
}

DESCRIBE(UIStaticChipData) {
  using T = UIStaticChipData;
  type.Fields<&T::chipQualityFontSprites, &T::chipQualitySprites, &T::chipQualityStarSprites, &T::uIChipSlotDatas,
              &T::uIChipQualityAssets>();
}

DESCRIBE(UIStaticChallengeData) {
  type.Fields<&UIStaticChallengeData::challengeBg, &UIStaticChallengeData::challengeBgTag>();
}

DESCRIBE(BattleStateIcon) { type.Fields<&BattleStateIcon::name, &BattleStateIcon::icon>(); }

DESCRIBE(UIStaticBattleData) {
  using T = UIStaticBattleData;
  type.Fields<&T::normalTextPrefab, &T::RarityTextColor, &T::BattleStateIcons, &T::NotNegativeState, &T::NegativeState,
              &T::NeutralState>();
}

DESCRIBE(UIStaticHudViewData) { type.Fields<&UIStaticHudViewData::warnViewPrefab>(); }

DESCRIBE(UIStaticEndlessData) {
  using T = UIStaticEndlessData;
  type.Fields<&T::rankSprites, &T::notCompleteNode, &T::completeNode>();
}

DESCRIBE(UIFontAssets) { type.Fields<&UIFontAssets::name, &UIFontAssets::font>(); }

DESCRIBE(UIStaticData) {
  using T = UIStaticData;
  type.Fields<&T::chapterData, &T::equipData, &T::buffData, &T::rankData, &T::chipData, &T::challengeData,
              &T::battleData, &T::uIStaticHudViewData, &T::endlessData, &T::fontAssets>();
}
