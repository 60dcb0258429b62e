// Weapons, armor, chips and their slots. A piece is stored under the id that was asked for.
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/requests/LostAnswer.h"

using namespace Requests;

namespace {

constexpr auto TheSlots = TheRecords(&PlayerInfo::PlayerSlots);

template <class Request, class Piece>
void Improve(const NetworkEvent& e, const Request& request,
             MapOf<int64_t, Shared<Piece>> Internet::Data::PlayerBag::*pieces, UIEventType notice) {
  AskOnce(e, request, Told(notice), ThePiece(pieces, e.longParam1), [id = e.longParam1, pieces, notice](auto piece) {
    ((*Record().PlayerBag).*pieces).Ensure().Set(id, piece);
    Tell(notice);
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
  AskOnce(e, With<&GetArmorTuningProp::Id>(e.longParam1), Told(UIEventType::OnArmorTuning), theServersSecret,
          [](auto proposal) { Tell<&UIUpdateEvent::armorTuningProp>(UIEventType::OnArmorTuning, proposal); });
}

void GameData::OnArmorTuningConfirm(const NetworkEvent& e) {
  Improve(e, With<&SetArmorTuningProp::Id>(e.longParam1), &Internet::Data::PlayerBag::Armors,
          UIEventType::OnArmorTuningConfirm);
}

void GameData::OnDecomposeArmor(const NetworkEvent& e) {
  AskOnce(e, With<&DecomposeArmor::ArmorIds>(e.listLong), Told(UIEventType::OnDecomposeArmor), &Aftermath::Gain,
          Gain(UIEventType::OnDecomposeArmor));
}

void GameData::OnReplaceEquip(const NetworkEvent& e) {
  AskOnce(e, With<&ReplaceEquip::Id>(e.equipId), Shown(e, Logged()), TheSlots,
          [part = e.part, id = e.equipId](auto slots) {
            Record().PlayerSlots = slots;
            EquipSystem::Instance().ReplaceEquip(part, id, true);
          });
}

void GameData::OnReplaceEquipLua(const NetworkEvent& e) { OnReplaceEquip(e); }

void GameData::OnUpgradeSlot(const NetworkEvent& e) {
  const auto request = With<&UpgradeSlot::EquipType>(static_cast<EQUIP_TYPE>(e.part));
  AskOnce(e, request, Told(UIEventType::OnUpgradeSlot), TheSlots, [part = e.part](auto slots) {
    Record().PlayerSlots = slots;
    EquipSystem& equipment = EquipSystem::Instance();
    equipment.ReplaceEquipData(part, equipment.CurrentEquipped.At(part), true);
    Tell(UIEventType::OnUpgradeSlot);
  });
}

void GameData::OnLoadBioChip(const NetworkEvent& e) {
  using R = InstallBioChip;
  AskOnce(e, With<&R::Id, &R::BioChipSlotType, &R::SlotIndex>(e.longParam1, e.BioChipSlotType, e.SlotIndex),
          Shown(e, Logged()), TheSlots, TakeChipSlots);
}

void GameData::OnUnloadBioChip(const NetworkEvent& e) {
  AskOnce(e, With<&UnloadBioChip::Id>(e.longParam1), Shown(e, Logged()), TheSlots, TakeChipSlots);
}

void GameData::OnUnlockBioChipSlot(const NetworkEvent& e) {
  AskOnce(e, With<&UnlockBioChipSlot::BioChipSlotType>(e.BioChipSlotType), Shown(e, Logged()), TheSlots,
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
  AskOnce(e, With<&IncreBioChipStarNum::Id>(id), Shown(e, Logged()), ThePiece(&Internet::Data::PlayerBag::BioChips, id),
          [id, before, risen = e.afterNetWaitChipRankUp](auto chip) {
            if (chip) {
              risen(chip->StarNum == 0, before);
              Record().PlayerBag->BioChips.Ensure().Set(id, chip);
              ChipSystem::Instance().UpdateChip(chip->Id);
            }
            Tell(UIEventType::oChipUpgrade);
          });
}
