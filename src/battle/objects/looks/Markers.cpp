#include "battle/objects/looks/Markers.h"

#include "engine/base/types/Describe.h"

DESCRIBE(ActorChipBuff) { type.Inherits<Component>(); }
DESCRIBE(PlayerStatusBarCtrl) { type.Inherits<Component>(); }
DESCRIBE(FBX_NewEnemy_02) { type.Inherits<Component>(); }
