/*
 * Describes the events of the menu screens to the type system. Many are bare signals and give just
 * their base; the others also list their data members, which must match the header.
 */
#include "framework/core/events/ScreenEvents.h"

#include "engine/base/types/Describe.h"

DESCRIBE(RefreshMainUIEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(ChapterNodeClickedEvent) { type.Inherits<GameEvent>().Fields<&ChapterNodeClickedEvent::chapterID>(); }
DESCRIBE(ChapterNodeDragIgnoreEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(ChapterWinCloseEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(OnSetChapterNodeRayCast) { type.Inherits<GameEvent>().Fields<&OnSetChapterNodeRayCast::canClick>(); }
DESCRIBE(NightMareGoBattleEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(ShowWeaponRewardPageEvent) { type.Inherits<GameEvent>().Fields<&ShowWeaponRewardPageEvent::IsShow>(); }
DESCRIBE(RenameOverEvent) { type.Inherits<GameEvent>().Fields<&RenameOverEvent::IsGuideMode>(); }
DESCRIBE(PlotSystemExitEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(UIChipTerminalInstall) { type.Inherits<GameEvent>(); }
// The chip's data type is merely declared at this point, which is enough because the field is a
// Shared pointer to it.
DESCRIBE(UIChipDetailClick) {
  type.Inherits<GameEvent>().Fields<&UIChipDetailClick::pChipData, &UIChipDetailClick::pType>();
}
DESCRIBE(ShowConfirmWindowEvent) { type.Inherits<GameEvent>().Fields<&ShowConfirmWindowEvent::ID>(); }
// The constructor described is the one with the answer alone. An event made that way has ID 0, so
// a sender that answers a particular window must set ID as well.
DESCRIBE(ConfirmCompleteEvent) {
  type.Inherits<GameEvent>().Fields<&ConfirmCompleteEvent::ID, &ConfirmCompleteEvent::bYes>().Constructor<bool>();
}
DESCRIBE(ShowConsoleUIEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(EnterShopEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(UpdateUpBoxEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(GetItemEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(PosChipClickedEvent) { type.Inherits<GameEvent>().Fields<&PosChipClickedEvent::Type>(); }
DESCRIBE(PuzzleGridClickedEvent) { type.Inherits<GameEvent>(); }
