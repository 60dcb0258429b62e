#pragma once
// The shared helpers that read the design tables.
#include <string>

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

// Of a weapon or an armor, by its name; the suffix "_A" gives the large one. A question mark for a name that the tables
// lack.
engine::Ref<engine::Sprite> GetPieceIcon(const std::string& name, const std::string& suffix = "");
// The large picture of an armor in the player's bag, or a question mark for one that the tables lack. Throws for any
// other id.
engine::Ref<engine::Sprite> GetArmorIconBig(int64_t armorId);

}  // namespace GameUIHelper
