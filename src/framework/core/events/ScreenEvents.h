/*
 * Declares the events by which menu screens tell each other about clicks, closed windows and pages
 * to show. Bare signals have no members, and a listener acts on the type alone. The rest carry an
 * id, a flag or a chip, with defaults for an event made empty and a constructor that fills it. The
 * confirm window uses a pair of events, one to ask and one to answer, linked by their ID.
 */
#pragma once
// Menu screens, developer tools and prototypes.
#include "battle/core/EquipEnums.h"
#include "framework/core/events/Payloads.h"

// How a chip's cell is shown.
DESCRIBED_ENUM(ChipItemShowType, None, Terminal_Empty, Terminal_Lock, Terminal_Install, Bag, Detail, Upgrade, Gacha,
               GachaNoEffect);

struct RefreshMainUIEvent : GameEvent {
  DESCRIBED(RefreshMainUIEvent)
};

struct ChapterNodeClickedEvent : GameEvent {
  int chapterID = 0;

  ChapterNodeClickedEvent() = default;
  explicit ChapterNodeClickedEvent(int chapterID) : chapterID(chapterID) {}

  DESCRIBED(ChapterNodeClickedEvent)
};

// The chapter map's drag is to ignore the current touch.
struct ChapterNodeDragIgnoreEvent : GameEvent {
  DESCRIBED(ChapterNodeDragIgnoreEvent)
};

struct ChapterWinCloseEvent : GameEvent {
  DESCRIBED(ChapterWinCloseEvent)
};

struct OnSetChapterNodeRayCast : GameEvent {
  // False by default, so an event sent without a value says that the nodes cannot be clicked.
  bool canClick = false;

  OnSetChapterNodeRayCast() = default;
  explicit OnSetChapterNodeRayCast(bool canClick) : canClick(canClick) {}

  DESCRIBED(OnSetChapterNodeRayCast)
};

struct NightMareGoBattleEvent : GameEvent {
  DESCRIBED(NightMareGoBattleEvent)
};

struct ShowWeaponRewardPageEvent : GameEvent {
  bool IsShow = false;

  ShowWeaponRewardPageEvent() = default;
  explicit ShowWeaponRewardPageEvent(bool isShow) : IsShow(isShow) {}

  DESCRIBED(ShowWeaponRewardPageEvent)
};

// The rename dialog closed.
struct RenameOverEvent : GameEvent {
  bool IsGuideMode = false;

  RenameOverEvent() = default;
  explicit RenameOverEvent(bool isGuideMode) : IsGuideMode(isGuideMode) {}

  DESCRIBED(RenameOverEvent)
};

struct PlotSystemExitEvent : GameEvent {
  DESCRIBED(PlotSystemExitEvent)
};

// Open the chip bag to install a chip.
struct UIChipTerminalInstall : GameEvent {
  DESCRIBED(UIChipTerminalInstall)
};

// Carries the chip together with the way its cell was shown, so that a listener can treat a click
// in the bag differently from one in a terminal slot.
struct UIChipDetailClick : GameEvent {
  engine::Shared<Internet::Data::BioChip> pChipData;
  // Value-initialized to None, the first enumerator.
  ChipItemShowType pType{};

  UIChipDetailClick() = default;
  UIChipDetailClick(engine::Shared<Internet::Data::BioChip> pChipData, ChipItemShowType pType)
      : pChipData(std::move(pChipData)), pType(pType) {}

  DESCRIBED(UIChipDetailClick)
};

struct ShowConfirmWindowEvent : GameEvent {
  // The answer in ConfirmCompleteEvent has an ID too, by which the asker can recognize its own
  // window.
  int ID = 0;

  ShowConfirmWindowEvent() = default;
  explicit ShowConfirmWindowEvent(int id) : ID(id) {}

  DESCRIBED(ShowConfirmWindowEvent)
};

struct ConfirmCompleteEvent : GameEvent {
  int ID = 0;
  bool bYes = false;

  ConfirmCompleteEvent() = default;
  // Leaves ID at 0, the same as in a ShowConfirmWindowEvent made without an id. Use the
  // constructor below when several windows may be waiting for an answer.
  explicit ConfirmCompleteEvent(bool bYes) : bYes(bYes) {}
  ConfirmCompleteEvent(int id, bool bYes) : ID(id), bYes(bYes) {}

  DESCRIBED(ConfirmCompleteEvent)
};

struct ShowConsoleUIEvent : GameEvent {
  DESCRIBED(ShowConsoleUIEvent)
};

struct EnterShopEvent : GameEvent {
  DESCRIBED(EnterShopEvent)
};

struct UpdateUpBoxEvent : GameEvent {
  DESCRIBED(UpdateUpBoxEvent)
};

struct GetItemEvent : GameEvent {
  DESCRIBED(GetItemEvent)
};

struct PosChipClickedEvent : GameEvent {
  // The braces give it the value zero, so that an event made empty does not hold an indeterminate
  // position.
  ChipPosType Type{};

  PosChipClickedEvent() = default;
  explicit PosChipClickedEvent(ChipPosType type) : Type(type) {}

  DESCRIBED(PosChipClickedEvent)
};

struct PuzzleGridClickedEvent : GameEvent {
  DESCRIBED(PuzzleGridClickedEvent)
};
