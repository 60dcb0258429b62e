#pragma once
// The kinds of chapters, challenges and monsters. The server's look-alikes are enumerations of their own.
#include "engine/base/types/Described.h"

DESCRIBED_ENUM(ChapterType, Guide, Main, Challenge);
DESCRIBED_ENUM(MonsterType, NPC, Boss, Elite, Normal, DropItem);

DESCRIBED_ENUM(ChallengeInstanceType, Coin = 1, WeaponPuzzle, EndlessTower, NightmareBoss);
DESCRIBED_ENUM(ChallengeCardState, Preview, Default);
DESCRIBED_ENUM(ChallengeType, Daily = 1, Week, TimeLimit);
// From 1 on, the numbers of ChallengeInstanceType.
DESCRIBED_ENUM(ChapterBattleType, Main, Coin, WeaponDungeon, EndlessDungeon, BossDungeon);
