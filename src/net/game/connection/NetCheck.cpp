#include "net/game/connection/NetCheck.h"

#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"

namespace Net {

void NetCheck::OnWake() { Owner().SetActive(!PlayerModel::IsNet()); }

DESCRIBE(NetCheck) { type.Inherits<Component>(); }

}  // namespace Net
