#pragma once
// The ways from the hub to its pages and back, a file for each subject. Init runs once when the hub starts, and Wire
// whenever it begins to listen.
#include "ui/screens/hub/UIMainCtrl.h"

// Equipment, the two upgrade pages, the bag.
namespace GearWays {
void Init(UIMainCtrl& hub);
void Wire(UIMainCtrl& hub, Wiring& wired);
}  // namespace GearWays

// The chips' own canvas.
namespace ChipWays {
void Init(UIMainCtrl& hub);
void Wire(UIMainCtrl& hub, Wiring& wired);
}  // namespace ChipWays

// Supply, tasks, signing in, the idle yield.
namespace RewardWays {
void Wire(UIMainCtrl& hub, Wiring& wired);
}

// The chapter map, its rewards, the challenges.
namespace ChapterWays {
void Init(UIMainCtrl& hub);
void Wire(UIMainCtrl& hub, Wiring& wired);
}  // namespace ChapterWays
