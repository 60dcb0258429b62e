// Weapons, armor, chips and their slots. A piece is stored under the id that was asked for.
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/requests/LostAnswer.h"

using namespace Requests;

namespace {

constexpr auto TheSlots = TheRecords(&PlayerInfo::PlayerSlots);

Trace TheChip(int64_t id) {
  return [id](const RecordView& record) { return record.Chips().ValueOr(id); };
}

template <class Request, class Piece>
void Improve(const NetworkEvent& e, const Request& request,
             MapOf<int64_t, Shared<Piece>> Internet::Data::PlayerBag::*pieces, UIEventType notice) {
  const int64_t id = e.longParam1;
  const auto piece = [=](const RecordView& record) { return OrEmpty(OrEmpty(record->PlayerBag).*pieces).ValueOr(id); };
  AskOnce(e, request, Told(notice), piece, ThePiece(pieces, id), [=](auto improved) {
    ((*Record().PlayerBag).*pieces).Ensure().Set(id, improved);
    Tell<&UIUpdateEvent::longParam1>(notice, id);
  });
}

void TakeChipSlots(Shared<PlayerSlots> slots) {
  Record().PlayerSlots = slots;
  ChipSystem::Instance().UpdateNetInfo(PlayerModel::ServerRecord());
  Tell(UIEventType::oMasteryUpdate);
}

}  // namespace

void GameData::OnUpgradeWeaponStar(const NetworkEvent& e) {
  Improve(e, With<&WeaponRankUp::GainId>(e.longParam1), &Internet::Data::PlayerBag::Weapons,
          UIEventType::OnUpgradeWeaponStar);
}

void GameData::OnArmorReform(const NetworkEvent& e) {
  Improve(e, With<&ArmorRemold::Id>(e.longParam1), &Internet::Data::PlayerBag::Armors, UIEventType::OnArmorReform);
}

void GameData::OnArmorTuning(const NetworkEvent& e) {
  const auto theServersSecret = [](const Aftermath&) { return nullptr; };
  const Trace payment = ItemsLeft(GameDataHelper::GetArmorTuningExpend(e.longParam1).ItemId);
  AskOnce(e, With<&GetArmorTuningProp::Id>(e.longParam1), Told(UIEventType::OnArmorTuning), payment, theServersSecret,
          [](auto proposal) { Tell<&UIUpdateEvent::armorTuningProp>(UIEventType::OnArmorTuning, proposal); });
}

void GameData::OnArmorTuningConfirm(const NetworkEvent& e) {
  Improve(e, With<&SetArmorTuningProp::Id>(e.longParam1), &Internet::Data::PlayerBag::Armors,
          UIEventType::OnArmorTuningConfirm);
}

void GameData::OnDecomposeArmor(const NetworkEvent& e) {
  const auto owned = [ids = e.listLong](const RecordView& record) {
    return std::ranges::count_if(OrEmpty(ids), [&](int64_t id) { return record.Armors().Contains(id); });
  };
  AskOnce(e, With<&DecomposeArmor::ArmorIds>(e.listLong), Told(UIEventType::OnDecomposeArmor), owned, &Aftermath::Gain,
          Gain(UIEventType::OnDecomposeArmor));
}

void GameData::OnReplaceEquip(const NetworkEvent& e) {
  const auto isWorn = [id = e.equipId](const RecordView& record) {
    return std::ranges::count(OrEmpty(record.Slots().EquipSlots).Values(), id);
  };
  AskOnce(e, With<&ReplaceEquip::Id>(e.equipId), Shown(e, Logged()), isWorn, TheSlots,
          [part = e.part, id = e.equipId](auto slots) {
            Record().PlayerSlots = slots;
            EquipSystem::Instance().ReplaceEquip(part, id, true);
          });
}

void GameData::OnReplaceEquipLua(const NetworkEvent& e) { OnReplaceEquip(e); }

void GameData::OnUpgradeSlot(const NetworkEvent& e) {
  const auto request = With<&UpgradeSlot::EquipType>(static_cast<EQUIP_TYPE>(e.part));
  const auto steps = [slot = request.EquipType](const RecordView& record) {
    const auto levels = record.LevelsOf(slot);
    return levels ? levels->Level + levels->Breakthrough : 0;
  };
  AskOnce(e, request, Told(UIEventType::OnUpgradeSlot), steps, TheSlots, [](auto slots) {
    Record().PlayerSlots = slots;
    EquipSystem::Instance().UpdateEquipProps(true);
    Tell(UIEventType::OnUpgradeSlot);
  });
}

void GameData::OnLoadBioChip(const NetworkEvent& e) {
  using R = InstallBioChip;
  AskOnce(e, With<&R::Id, &R::BioChipSlotType, &R::SlotIndex>(e.longParam1, e.BioChipSlotType, e.SlotIndex),
          Shown(e, Logged()), TheChip(e.longParam1), TheSlots, TakeChipSlots);
}

void GameData::OnUnloadBioChip(const NetworkEvent& e) {
  AskOnce(e, With<&UnloadBioChip::Id>(e.longParam1), Shown(e, Logged()), TheChip(e.longParam1), TheSlots,
          TakeChipSlots);
}

void GameData::OnUnlockBioChipSlot(const NetworkEvent& e) {
  const auto unlocked = [](const RecordView& record) {
    return OrEmpty(record.Slots().MainBioChipSlots).size() + OrEmpty(record.Slots().SubBioChipSlots).size();
  };
  AskOnce(e, With<&UnlockBioChipSlot::BioChipSlotType>(e.BioChipSlotType), Shown(e, Logged()), unlocked, TheSlots,
          [](auto slots) {
            Record().PlayerSlots = slots;
            Tell(UIEventType::oMasteryUpdate);
          });
}

void GameData::OnReplaceBioChip(const NetworkEvent&) { Tell(UIEventType::oMasteryUpdate); }

// The callback gets the chip as it was, and whether it has gone up a rank, where its stars begin again.
void GameData::OnIncBioChipStar(const NetworkEvent& e) {
  const int64_t id = e.longParam1;
  const Shared<BioChip> before = RecordView(Record()).Chips().ValueOr(id);
  AskOnce(e, With<&IncreBioChipStarNum::Id>(id), Shown(e, Logged()), TheChip(id),
          ThePiece(&Internet::Data::PlayerBag::BioChips, id),
          [id, before, risen = e.afterNetWaitChipRankUp](auto chip) {
            if (chip) {
              risen(chip->StarNum == 0, before);
              Record().PlayerBag->BioChips.Ensure().Set(id, chip);
              ChipSystem::Instance().UpdateChip(chip->Id);
            }
            Tell(UIEventType::oChipUpgrade);
          });
}
