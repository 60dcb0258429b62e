#pragma once
#include "engine/base/types/Described.h"

// What a red dot can tell of. The number is also the code's index among the flags.
DESCRIBED_ENUM(StateCode, SystemAccess_Chip, SystemAccess_Chip_Terminal, SystemAccess_Chip_Shape,
               SystemAccess_Chip_Upgrade, SystemAccess_Chip_FeedBack, SystemAccess_Chip_Terminal_Slot,
               SystemAccess_ChallengeDetail_Unlock = 50, SystemAvailable_ChapterReward_Available = 100,
               SystemAvailable_PlayerBag_ItemUse_Available, SystemAvailable_ChallengeDetail_Endless_Reward_Level,
               SystemAvailable_Chip_Terminal_Slot_Installable = 150, SystemAvailable_Chip_Upgradeable,
               Sign_Available = 2000, Sign_Reward_Available, TaskDay_Available, TaskDay_Reward_Available,
               TaskWeek_Available, TaskWeek_Reward_Available, TaskMain_Available, TaskMain_Reward_Available,
               SystemAvailable_OverflowReward);
