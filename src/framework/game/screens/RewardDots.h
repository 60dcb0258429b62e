#pragma once
// The red dots of the sign-in and mission screens, worked out from the server's record. Without one they are all off.
#include "engine/base/Callback.h"

namespace GameUIHelper {

// The red-dot tree says where the states go; it lasts until the application shuts down.
void SetStateCodeReceiver(engine::Callback<int, bool> receiver);

// Each reports two codes: whether there is something to do, and whether a chest can be opened.
void SignReddotStateUpdate();      // 2000, 2001
void TaskDayReddotStateUpdate();   // 2002, 2003
void TaskWeekReddotStateUpdate();  // 2004, 2005
void TaskMainReddotStateUpdate();  // 2006, 2007

}  // namespace GameUIHelper
