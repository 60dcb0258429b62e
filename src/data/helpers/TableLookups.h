#pragma once
// The shared helpers that read the design tables.
#include "engine/base/Nullable.h"
#include "engine/base/Ref.h"

namespace engine {
class Sprite;
}

namespace Vantrel::Data {
class VantrelData;
}

namespace GameHelper {

// None until the tables are read.
engine::Shared<Vantrel::Data::VantrelData> VantrelDataIns();

}  // namespace GameHelper

namespace GameUIHelper {

// The large picture of an armor in the player's bag. Throws for any other id.
engine::Ref<engine::Sprite> GetArmorIconBig(int64_t armorId);

}  // namespace GameUIHelper
