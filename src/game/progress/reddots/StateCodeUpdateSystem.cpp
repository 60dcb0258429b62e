#include "game/progress/reddots/StateCodeUpdateSystem.h"

#include "data/design/DataManager.h"
#include "data/design/chips/FragmentTables.h"
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/equipment/WeaponRows.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "game/progress/equipment/WeaponQueries.h"
#include "game/progress/reddots/StateCodeSystem.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using Internet::Data::PlayerInfo;
using Vantrel::Data::LocalData;

namespace {

// Enough of them, for something that the player does not own yet.
bool CanBePutTogether(int fragmentId, int count) {
  const auto weapon = GameDataHelper::GetWeaponFragmentDataByFragmentId(fragmentId);
  const auto chip = GameDataHelper::GetChipFragmentDataByFragmentId(fragmentId);
  const auto chest = GameDataHelper::GetChestFragmentDataByFragmentId(fragmentId);
  if (weapon && (count < weapon->Quantity || GameDataHelper::HaveWeapon(weapon->WeaponId))) return false;
  if (chip && (count < chip->SynthesisQuantity || GameDataHelper::HaveChipOfFragment(fragmentId))) return false;
  if (chest && count < chest->ChipCount) return false;
  return weapon || chip || chest;
}

bool IsUsable(int itemId, int count) {
  const auto& item = LocalData().ItemConfig->GetInfo(itemId);
  if (!item || item->ItemUse != 1 || count <= 0) return false;
  return item->ItemType != "碎片" || CanBePutTogether(itemId, count);
}

bool HasEndlessReward(const Internet::Data::ChapterState& state) {
  const int chapterId = ChapterSystem::Instance().endlessChapterId;
  const int progress = OrEmpty(state.ChapterProgress).ValueOr(chapterId);
  const auto rewards = OrEmpty(state.ChapterRewardLevelNode).ValueOr(chapterId);
  const Dictionary<int, bool>& taken = OrEmpty(OrEmpty(rewards).Map);
  return std::ranges::any_of(LocalData().EndlessLevelOrderConfig->IdxToItemList(), [&](const auto& reward) {
    return reward.first <= progress && !taken.ValueOr(reward.first, true);
  });
}

// Spare stamina for one run of the furthest normal chapter, or an hour's gathering.
bool HasOverflow(const PlayerInfo& record) {
  const Internet::Data::YieldStat& yield = OrEmpty(record.YieldStat);
  if (!yield.IsUnLock) return false;
  return GameDataHelper::CanCollectStamina(record) ||
         DateTime::Now() - yield.PersistOriginTime.ToLocalTime() >= std::chrono::hours(1);
}

}  // namespace

void StateCodeUpdateSystem::UpdateChipMainSlotAccessable() {
  if (PlayerModel::ServerRecord()) ChipSystem::Instance().StateCodeUpdateChipMainSlotAccessable();
}

void StateCodeUpdateSystem::UpdateMainSlotInstallable() {
  if (PlayerModel::ServerRecord()) ChipSystem::Instance().StateCodeUpdateMainSlotInstallable();
}

void StateCodeUpdateSystem::UpdateChipUpgradeable() {
  if (PlayerModel::ServerRecord()) ChipSystem::Instance().StateCodeUpdateChipUpgradeable();
}

void StateCodeUpdateSystem::UpdateChallengeAccessable() {
  ChapterSystem::Instance().StateCodeUpdateChallengeAccessable();
}

void StateCodeUpdateSystem::UpdateMainChapterRewardAvailable() {
  ChapterSystem::Instance().StateCodeUpdateMainChapterRewardAvailable();
}

void StateCodeUpdateSystem::UpdateOverflowAvailable() {
  const Shared<PlayerInfo> record = PlayerModel::ServerRecord();
  if (!record) return;
  StateCodeSystem::Instance().UpdateStateByStateCode(StateCode::SystemAvailable_OverflowReward, HasOverflow(*record));
}

void StateCodeUpdateSystem::UpdatePlayerBagItemUseable() {
  const Shared<PlayerInfo> record = PlayerModel::ServerRecord();
  if (!record) return;
  std::vector<int> ids;
  for (const auto& [id, count] : OrEmpty(OrEmpty(record->PlayerBag).Items)) {
    if (IsUsable(id, count)) ids.push_back(id);
  }
  StateCodeSystem::Instance().UpdateStateByList(StateCode::SystemAvailable_PlayerBag_ItemUse_Available, std::move(ids));
}

void StateCodeUpdateSystem::UpdateChallengeEndlessRewardLevelAvailable() {
  const Shared<PlayerInfo> record = PlayerModel::ServerRecord();
  if (!record) return;
  StateCodeSystem::Instance().UpdateStateByStateCode(StateCode::SystemAvailable_ChallengeDetail_Endless_Reward_Level,
                                                     HasEndlessReward(OrEmpty(record->ChapterState)));
}

DESCRIBE(StateCodeUpdateSystem) {
  using T = StateCodeUpdateSystem;
  type.Methods<&T::UpdateChipMainSlotAccessable, &T::UpdateChallengeAccessable, &T::UpdateMainChapterRewardAvailable,
               &T::UpdateMainSlotInstallable, &T::UpdateChipUpgradeable, &T::UpdateOverflowAvailable,
               &T::UpdatePlayerBagItemUseable, &T::UpdateChallengeEndlessRewardLevelAvailable>();
}
