#include "game/progress/equipment/SupplyQueries.h"

#include "data/design/DataManager.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/chips/FragmentTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/items/SupplyTables.h"
#include "data/design/progress/SystemTables.h"
#include "data/design/progress/TaskTables.h"
#include "engine/base/types/Describe.h"
#include "framework/game/resources/Resources.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using namespace Internet::Data;
using namespace Vantrel::Data::Model;
using Vantrel::Data::LocalData;

namespace GameDataHelper {

int GetOwnVoucherNum(GACHA_POOL_TYPE gachaType) {
  const RecordView record = RecordView::Current();
  const auto cost = LocalData().VoucherCostConfig->GetVoucherCost(static_cast<int>(gachaType), record.Level());
  return record.ItemCount(cost.VoucherId);
}

Ref<Sprite> GetVoucherSprite(int voucherId) {
  return GameHelper::LoadIconSprite(OrEmpty(LocalData().ItemConfig->GetInfo(voucherId)).Icon);
}

int GetVoucherPriceDiamond(int voucherId) { return LocalData().VoucherCostConfig->GetVoucherPriceDiamond(voucherId); }

std::string GetGachaArmorBoxTitle() {
  const int level = RecordView::Current().Level();
  const auto rows = LocalData().VoucherCostConfig->FindAll(
      [&](const VoucherCostData& row) { return row.Applies(static_cast<int>(GACHA_POOL_TYPE::ARMOR), level); });
  return rows.empty() ? "" : rows.back()->SupplyBoxTitle;
}

int GetGachaResultCount(const GachaSpinResp& resp) { return static_cast<int>(OrEmpty(resp.Product).size()); }

bool ShouldShowSupplyReddot() {
  const auto& freeDraws = OrEmpty(OrEmpty(RecordView::Current()->PlayerGacha).ValidFreeGachaSpinCount);
  return freeDraws.ValueOr(GACHA_POOL_TYPE::ARMOR) > 0 || freeDraws.ValueOr(GACHA_POOL_TYPE::BIOCHIP) > 0;
}

Shared<ChestChipData> GetChestFragmentDataByFragmentId(int fragId) {
  return LocalData().ChestFragmentsConfig->GetInfo(fragId);
}

Shared<WeaponFragmentsData> GetWeaponFragmentDataByFragmentId(int fragId) {
  return LocalData().WeaponFragmentsConfig->FindByFragment(fragId);
}

Shared<ChipFragmentsData> GetChipFragmentDataByFragmentId(int fragId) {
  return LocalData().ChipFragmentsConfig->FindByFragment(fragId);
}

int GetChipIdFromChipFragmentId(int fragId) {
  const auto found = LocalData().ChipPuzzleDatas->FindFirst(
      [&](const ChipPuzzleData& row) { return row.BiochipsFragments == fragId; });
  return OrEmpty(found).BiochipsID;
}

bool HaveChip(int chipCode) {
  return std::ranges::any_of(RecordView::Current().Chips(),
                             [&](const auto& entry) { return entry.second && entry.second->Code == chipCode; });
}

bool HaveChipOfFragment(int fragId) {
  return std::ranges::any_of(RecordView::Current().Chips(), [&](const auto& entry) {
    const auto row = LocalData().ChipFragmentsConfig->GetInfo(OrEmpty(entry.second).Code);
    return row && row->FragmentId == fragId;
  });
}

Shared<Mission> GetNextMainTask(int64_t id) {
  const MissionState& state = OrEmpty(RecordView::Current()->MissionState);
  const Shared<Mission> mission = OrEmpty(state.Missions).ValueOr(id);
  if (!mission) return nullptr;
  const int64_t* const next = OrEmpty(state.MainMissions).Find(LocalData().TaskConfig->GetTaskNextTask(mission->Key));
  return next ? state.Missions->ValueOr(*next) : nullptr;
}

int GetSystemRequirePlayerLevel(int systemId) {
  return LocalData().SystemOpenConfig->GetSystemRequirePlayerLevel(systemId);
}

const ChapterData& GetIdleChapter(const RecordView& record) {
  constexpr int NormalDifficulty = 1;
  const auto& furthest = OrEmpty(OrEmpty(record->ChapterState).CurrentMaxMainChapterId);
  return OrEmpty(LocalData().ChapterConfig->GetMainChapterUpTo(furthest.ValueOr(NormalDifficulty)));
}

bool CanCollectStamina(const RecordView& record) {
  const int cost = GetIdleChapter(record).StaminaCost;  // 0 without a chapter
  return OrEmpty(record->YieldStat).OverFlowedRecoverStaminaPoints >= std::max(cost, 1);
}

DESCRIBE_NAMESPACE(GameDataHelper) {
  type.Methods<&GetOwnVoucherNum, &GetVoucherSprite, &GetVoucherPriceDiamond, &GetGachaArmorBoxTitle,
               &GetGachaResultCount, &ShouldShowSupplyReddot, &GetChestFragmentDataByFragmentId,
               &GetWeaponFragmentDataByFragmentId, &GetChipFragmentDataByFragmentId, &GetChipIdFromChipFragmentId,
               &HaveChip, &GetNextMainTask, &GetSystemRequirePlayerLevel>();
}

}  // namespace GameDataHelper
