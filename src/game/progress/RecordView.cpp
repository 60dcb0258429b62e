#include "game/progress/RecordView.h"

#include "framework/game/account/PlayerModel.h"
#include "net/game/messages/player/PlayerInfo.h"

namespace Server = Internet::Data;

RecordView RecordView::Current() { return OrEmpty(PlayerModel::ServerRecord()); }

int RecordView::Level() const { return OrEmpty(record_->PlayerBase).Level; }
int RecordView::ItemCount(int itemId) const { return OrEmpty(OrEmpty(record_->PlayerBag).Items).ValueOr(itemId); }

const RecordView::Pieces<Server::Weapon>& RecordView::Weapons() const {
  return OrEmpty(OrEmpty(record_->PlayerBag).Weapons);
}

const RecordView::Pieces<Server::Armor>& RecordView::Armors() const {
  return OrEmpty(OrEmpty(record_->PlayerBag).Armors);
}

const RecordView::Pieces<Server::BioChip>& RecordView::Chips() const {
  return OrEmpty(OrEmpty(record_->PlayerBag).BioChips);
}

const Server::PlayerSlots& RecordView::Slots() const { return OrEmpty(record_->PlayerSlots); }

std::optional<RecordView::SlotLevels> RecordView::LevelsOf(Server::EQUIP_TYPE slot) const {
  const auto levelsOf = [](const auto& stat) {
    return stat ? std::optional(SlotLevels{stat->SlotLevel, stat->SlotBreakthroughLevel}) : std::nullopt;
  };
  return slot == Server::EQUIP_TYPE::WEAPON ? levelsOf(Slots().WeaponSlotStat)
                                            : levelsOf(OrEmpty(Slots().ArmorSlotStats).ValueOr(slot));
}
