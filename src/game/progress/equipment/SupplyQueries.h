#pragma once
// Gacha, fragments, tasks and what gathers with time. What is not there is none, 0 or empty.
#include "data/design/chips/FragmentRows.h"
#include "data/design/equipment/WeaponRows.h"
#include "engine/base/Ref.h"
#include "net/game/messages/Enumerations.h"

class RecordView;

namespace engine {
class Sprite;
}

namespace Internet::Data {
struct GachaSpinResp;
struct Mission;
}  // namespace Internet::Data

namespace Vantrel::Data::Model {
struct ChapterData;
}

namespace GameDataHelper {

// Of the voucher that the pool takes at the player's level.
int GetOwnVoucherNum(Internet::Data::GACHA_POOL_TYPE gachaType);
// The placeholder for an item without a row.
engine::Ref<engine::Sprite> GetVoucherSprite(int voucherId);
int GetVoucherPriceDiamond(int voucherId);
std::string GetGachaArmorBoxTitle();
int GetGachaResultCount(const Internet::Data::GachaSpinResp& resp);
// Whether a free draw of armor or chips is left.
bool ShouldShowSupplyReddot();

engine::Shared<Vantrel::Data::Model::ChestChipData> GetChestFragmentDataByFragmentId(int fragId);
engine::Shared<Vantrel::Data::Model::WeaponFragmentsData> GetWeaponFragmentDataByFragmentId(int fragId);
engine::Shared<Vantrel::Data::Model::ChipFragmentsData> GetChipFragmentDataByFragmentId(int fragId);
int GetChipIdFromChipFragmentId(int fragId);
bool HaveChip(int chipCode);
// In any quality; each has a code of its own.
bool HaveChipOfFragment(int fragId);

// The main mission that follows the one with this id.
engine::Shared<Internet::Data::Mission> GetNextMainTask(int64_t id);
int GetSystemRequirePlayerLevel(int systemId);

// The furthest normal chapter, by which idle time pays.
const Vantrel::Data::Model::ChapterData& GetIdleChapter(const RecordView& record);
// The stamina regained beyond the cap is given out from one run of that chapter on.
bool CanCollectStamina(const RecordView& record);

}  // namespace GameDataHelper
