/*
 * Registers the paths of RedPointConst by member, so that they can be reached through the type's
 * description. The list is kept by hand: a path added to the header is missing from the
 * description until it is added here too.
 */
#include "game/progress/reddots/RedPointConst.h"

#include "engine/base/types/Describe.h"

DESCRIBE(RedPointConst) {
  using T = RedPointConst;
  // These are addresses of the static strings, so a changed path text needs no edit here, but a
  // renamed member does.
  type.State<&T::Main, &T::Main_PlayerBagEntrance, &T::Main_ChallengeEntrance, &T::Main_ChallengeCard,
             &T::ChallengeCard_WeaponPuzzle, &T::ChallengeCard_WeaponPuzzle_ChallengeCardDetail,
             &T::ChallengeCard_Endless, &T::ChallengeCard_Endless_Main, &T::ChallengeCard_Endless_RewardEntrance,
             &T::ChallengeCard_Endless_RewardEntrance_Level, &T::Main_PlayerBagItem, &T::Main_OverflowEntrance,
             &T::Main_ChooseChapter, &T::ChapterRewardEntrance, &T::Main_ChipEntrance, &T::Chip_TerminalEntrance,
             &T::Chip_ShapeEntrance, &T::Chip_UpgradeEntrance, &T::Chip_FeedBackEntrance,
             &T::ChipTerminal_MainSlot_Empty, &T::ChipTerminal_MainSlot_Install, &T::ChipTerminal_ChipBag_ChipItem,
             &T::ChipTerminal_ChipDetail_ChipItem, &T::ChipUpgrade_ChipBag_ChipItem, &T::Main_Sign, &T::Main_Task,
             &T::Main_Task_TaskDay, &T::Main_Task_TaskWeek, &T::Main_Task_TaskMain>();
}
