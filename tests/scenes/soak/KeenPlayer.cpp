#include "KeenPlayer.h"

#include <map>
#include <set>

#include "data/design/chips/FragmentTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "game/requests/Exchange.h"
#include "server/rules/Account.h"

using namespace Server;
using Requests::With;

namespace {

template <class Request>
Request Used(int item, int count) {
  return With<&Request::Id, &Request::Count>(item, count);
}

}  // namespace

bool KeenPlayer::Ask(const Quillet::QuilletSerializable& request) {
  return !dynamic_cast<const Quillet::QuilletError*>(desk_.Serve(request).Answer.get());
}

PlayerInfo KeenPlayer::Record() const { return desk_.Current().Record; }

void KeenPlayer::Collect() {
  Ask(SignAndGetReward());
  Ask(SettleTimePersistYield());
  Ask(SettleOverFlowedRecoverStaminaYield());
  const PlayerInfo player = Record();
  for (const int day : player.SignState->StageRewardState->Keys()) Ask(With<&GetSignStageReward::StageDay>(day));
  for (const int64_t id : player.MissionState->Missions->Keys()) Ask(With<&GetMissionReward::MissionId>(id));
  for (const auto& [type, points] : *player.MissionState->MissionIntegrals) {
    for (int box = 0; box < std::ssize(*points->Rewarded); ++box)
      Ask(With<&GetMissionIntegralReward::MissionType, &GetMissionIntegralReward::RewardIdx>(type, box));
  }
  for (const int chapter : *player.ChapterState->UnlockChapterIds)
    Ask(With<&GetChapterLevelReward::ChapterId, &GetChapterLevelReward::Greedy>(chapter, true));
  UseItems();
}

void KeenPlayer::UseItems() {
  using enum Vantrel::Data::Table::ItemTable::ItemTag;
  const PlayerInfo player = Record();
  for (const auto& [item, held] : *player.PlayerBag->Items) {
    constexpr int MostAtOnce = 999;
    const int count = std::min(held / std::max(tables_.ChipExchangeConfig->GetExchangeCount(item), 1), MostAtOnce);
    const auto tag = tables_.ItemConfig->GetItemTag(item);
    if (tag == StaminaDrug) Ask(Used<DigestStaminaDrug>(item, count));
    if (tag == LevelItem) Ask(Used<UseLevelUpItem>(item, count));
    if (tag == Chest) Ask(Used<UnwrapChest>(item, count));
    if (tag == ChipCoin) Ask(Used<BioChipDebrisExchange>(item, count));
    if (tag == ChipExchange) Ask(Used<UseBioChipExchangeCard>(item, count));
  }
}

void KeenPlayer::Spend() {
  Draw();
  const PlayerInfo player = Record();
  Assemble<UsingWeaponFragment>(*tables_.WeaponFragmentsConfig, *player.PlayerBag->Weapons);
  Assemble<UsingBioChipFragment>(*tables_.ChipFragmentsConfig, *player.PlayerBag->BioChips);
  Wear();
  Upgrade();
}

// Chips first, until each open slot has one.
void KeenPlayer::Draw() {
  const auto draw = [this](GACHA_POOL_TYPE pool, bool withDiamonds) {
    return Ask(With<&GachaSpin::GachaPool, &GachaSpin::GachaPattern, &GachaSpin::TryDiamondPay>(
        pool, GACHA_PATTERN::SINGLE, withDiamonds));
  };
  for (const GACHA_POOL_TYPE pool : {GACHA_POOL_TYPE::BIOCHIP, GACHA_POOL_TYPE::ARMOR})
    while (draw(pool, false)) continue;
  const auto lacksChips = [this] {
    const PlayerInfo player = Record();
    return player.PlayerBag->BioChips->size() < player.PlayerSlots->MainBioChipSlots->size();
  };
  while (draw(lacksChips() ? GACHA_POOL_TYPE::BIOCHIP : GACHA_POOL_TYPE::ARMOR, true)) continue;
}

// Fragments of what is owned are for its stars.
template <class Request>
void KeenPlayer::Assemble(const auto& fragments, const auto& owned) {
  std::set<int> kept;
  for (const auto& [id, piece] : owned) kept.insert(fragments.GetInfo(piece->Code)->FragmentId);
  for (const auto& row : fragments) {
    if (kept.insert(row->FragmentId).second) Ask(With<&Request::FragmentId>(row->FragmentId));
  }
}

void KeenPlayer::Wear() {
  const PlayerInfo player = Record();
  std::map<EQUIP_TYPE, std::pair<float, int64_t>> best;
  const auto compare = [&](EQUIP_TYPE part, const auto& piece) {
    best[part] = std::max(best[part], std::pair(piece.MainProps->front()->BaseValue, piece.Id));
  };
  for (const auto& [id, weapon] : *player.PlayerBag->Weapons) compare(EQUIP_TYPE::WEAPON, *weapon);
  for (const auto& [id, armor] : *player.PlayerBag->Armors) {
    if (armor->ReqLv <= player.PlayerBase->Level) compare(armor->ArmorType, *armor);
  }
  for (const auto& [part, piece] : best) Ask(With<&ReplaceEquip::Id>(piece.second));
  for (const auto& [id, armor] : *player.PlayerBag->Armors) {
    if (armor->ReqLv <= player.PlayerBase->Level && best[armor->ArmorType].second != id)
      Ask(With<&DecomposeArmor::ArmorIds>(engine::Share(std::vector{id})));
  }

  for (const auto& [id, chip] : *player.PlayerBag->BioChips) {
    const std::vector<int64_t> slots = *Record().PlayerSlots->MainBioChipSlots;
    const auto free = std::ranges::find(slots, -1);
    if (chip->OnSlot == 0 && free != slots.end())
      Ask(With<&InstallBioChip::Id, &InstallBioChip::BioChipSlotType, &InstallBioChip::SlotIndex>(
          id, BIO_CHIP_SLOT_TYPE::MAIN, static_cast<int>(free - slots.begin())));
  }
}

// Round by round, so that nothing is left behind.
void KeenPlayer::Upgrade() {
  const PlayerInfo player = Record();
  for (bool hasPaid = true; hasPaid;) {
    hasPaid = false;
    for (const auto& [part, piece] : *player.PlayerSlots->EquipSlots) {
      hasPaid |= Ask(With<&UpgradeSlot::EquipType>(part));
      if (part != EQUIP_TYPE::WEAPON) hasPaid |= Ask(With<&ArmorRemold::Id>(piece));
    }
    for (const int64_t weapon : player.PlayerBag->Weapons->Keys()) hasPaid |= Ask(With<&WeaponRankUp::GainId>(weapon));
    for (const int64_t chip : player.PlayerBag->BioChips->Keys()) hasPaid |= Ask(With<&IncreBioChipStarNum::Id>(chip));
  }
}
