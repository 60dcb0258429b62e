#pragma once
#include "game/progress/RecordView.h"
#include "net/game/connection/YemtSDKFun.h"

// The player as the publisher is told of them.
YemtRole RoleOf(RecordView record, std::string idText);
