#pragma once
// The red dots of the sign-in and mission screens, worked out from the server's record. Without one they are all off.
#include "engine/base/Callback.h"
#include "framework/core/StateCode.h"

namespace GameUIHelper {

// The red-dot tree says where the states go; it lasts until the application shuts down.
void SetStateCodeReceiver(engine::Callback<StateCode, bool> receiver);

// Each reports two codes: whether there is something to do, and whether a chest can be opened.
void SignReddotStateUpdate();
void TaskDayReddotStateUpdate();
void TaskWeekReddotStateUpdate();
void TaskMainReddotStateUpdate();

}  // namespace GameUIHelper
