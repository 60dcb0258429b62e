/*
 * Spells out the dotted paths of the red-dot nodes, starting at the root Main. Each dot leads one
 * level down, and the text before the last dot is the parent's path. A node looks up its state
 * codes by its own segment, so a segment has to match its group in RedDotTreeMapData.
 */
#pragma once
#include <string>

#include "engine/base/types/Described.h"

// The paths of the built-in red-dot tree.
struct RedPointConst {
  static inline const std::string Main = "Main";
  static inline const std::string Main_PlayerBagEntrance = "Main.PlayerBagEntrance";
  static inline const std::string Main_ChallengeEntrance = "Main.ChallengeEntrance";
  // The member name skips ChallengeEntrance, so a path cannot be derived from the name by turning
  // underscores into dots.
  static inline const std::string Main_ChallengeCard = "Main.ChallengeEntrance.ChallengeCard";
  static inline const std::string ChallengeCard_WeaponPuzzle = "Main.ChallengeEntrance.ChallengeCard.WeaponPuzzle";
  // Only dots separate nodes: the last segment is WeaponPuzzle_ChallengeCardDetail as a whole.
  static inline const std::string ChallengeCard_WeaponPuzzle_ChallengeCardDetail =
      "Main.ChallengeEntrance.ChallengeCard.WeaponPuzzle.WeaponPuzzle_ChallengeCardDetail";
  static inline const std::string ChallengeCard_Endless = "Main.ChallengeEntrance.ChallengeCard.Endless";
  static inline const std::string ChallengeCard_Endless_Main =
      "Main.ChallengeEntrance.ChallengeCard.Endless.Endless_Main";
  static inline const std::string ChallengeCard_Endless_RewardEntrance =
      "Main.ChallengeEntrance.ChallengeCard.Endless.Endless_RewardEntrance";
  // The deepest path here, with five nodes above it that sum its count in turn. Its segment is
  // EndlessLevel_RewardEntrance, unlike the member name.
  static inline const std::string ChallengeCard_Endless_RewardEntrance_Level =
      "Main.ChallengeEntrance.ChallengeCard.Endless.Endless_RewardEntrance.EndlessLevel_RewardEntrance";
  // A child of PlayerBagEntrance, not of Main directly.
  static inline const std::string Main_PlayerBagItem = "Main.PlayerBagEntrance.PlayerBagItem";
  static inline const std::string Main_OverflowEntrance = "Main.OverflowEntrance";
  static inline const std::string Main_ChooseChapter = "Main.ChooseChapter";
  static inline const std::string ChapterRewardEntrance = "Main.ChooseChapter.ChapterRewardEntrance";
  static inline const std::string Main_ChipEntrance = "Main.ChipEntrance";
  static inline const std::string Chip_TerminalEntrance = "Main.ChipEntrance.TerminalEntrance";
  static inline const std::string Chip_ShapeEntrance = "Main.ChipEntrance.ShapeEntrance";
  static inline const std::string Chip_UpgradeEntrance = "Main.ChipEntrance.UpgradeEntrance";
  static inline const std::string Chip_FeedBackEntrance = "Main.ChipEntrance.FeedBackEntrance";
  // This and the next three are siblings, so two of them lit make TerminalEntrance count 2.
  static inline const std::string ChipTerminal_MainSlot_Empty = "Main.ChipEntrance.TerminalEntrance.MainSlot_Empty";
  static inline const std::string ChipTerminal_MainSlot_Install = "Main.ChipEntrance.TerminalEntrance.MainSlot_Install";
  static inline const std::string ChipTerminal_ChipBag_ChipItem = "Main.ChipEntrance.TerminalEntrance.ChipBag_ChipItem";
  static inline const std::string ChipTerminal_ChipDetail_ChipItem =
      "Main.ChipEntrance.TerminalEntrance.ChipDetail_ChipItem";
  // The segment differs from the terminal's ChipBag_ChipItem. Equal segments would find the same
  // group and so light up on the same codes.
  static inline const std::string ChipUpgrade_ChipBag_ChipItem =
      "Main.ChipEntrance.UpgradeEntrance.ChipUpgradeBag_ChipItem";
  static inline const std::string Main_Sign = "Main.Sign";
  static inline const std::string Main_Task = "Main.Task";
  static inline const std::string Main_Task_TaskDay = "Main.Task.TaskDay";
  static inline const std::string Main_Task_TaskWeek = "Main.Task.TaskWeek";
  static inline const std::string Main_Task_TaskMain = "Main.Task.TaskMain";

  DESCRIBED(RedPointConst)
};
