/*
 * Finds icons by going from a piece's name to its ResourceConfig row and from there to a sprite,
 * with a question mark when a row is missing.
 */
#include "data/helpers/TableLookups.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/EquipTables.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/resources/Resources.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using namespace Vantrel::Data;

Shared<VantrelData> GameHelper::VantrelDataIns() { return DataManager::I()->LocalData; }

Ref<Sprite> GameUIHelper::GetPieceIcon(const std::string& name, const std::string& suffix) {
  const auto row = LocalData().ResourceConfig->GetInfo(name);
  // The suffix is added to the fallback too, so "_A" gives "Icon_Unknown_A".
  return GameHelper::LoadIconSprite((row ? row->IconName : "Icon_Unknown") + suffix);
}

Ref<Sprite> GameUIHelper::GetArmorIconBig(int64_t armorId) {
  const int code = PlayerModel::ServerRecord()->PlayerBag->Armors->At(armorId)->Code;
  // An armor code without a row yields a blank row here, so the lookup goes on instead of failing.
  const auto looks = LocalData().ResourceConfig->GetInfo(OrEmpty(LocalData().ArmorConfig->GetInfo(code)).Name);
  // The large picture differs by its number: a name ending in "_01" becomes one ending in "_02".
  return GameHelper::LoadIconSprite(looks ? Text::Replace(looks->IconName, "_01", "_02") : "Icon_Unknown_A");
}

DESCRIBE_NAMESPACE(GameHelper) { type.Properties<&GameHelper::VantrelDataIns>(); }
DESCRIBE_NAMESPACE(GameUIHelper) { type.Methods<&GameUIHelper::GetArmorIconBig>(); }
