#pragma once
// The red dots of the sign-in and mission screens, worked out from the server's record. Without one they are all off.

namespace GameUIHelper {

// Each updates two state codes: whether there is something to do, and whether a chest can be opened.
void SignReddotStateUpdate();
void TaskDayReddotStateUpdate();
void TaskWeekReddotStateUpdate();
void TaskMainReddotStateUpdate();

}  // namespace GameUIHelper
