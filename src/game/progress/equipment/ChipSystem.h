#pragma once
#include "framework/core/Singleton.h"
#include "game/progress/RecordView.h"
#include "game/progress/properties/GamePropSystem.h"

// The installed bio-chips, by the server's record: their share of the properties, the main slots as the screens draw
// them, and their red dots. The battle starts the effects of those whose OnSlot is MAIN.
class ChipSystem : public Singleton<ChipSystem> {
 public:
  using BioChip = Internet::Data::BioChip;

  static constexpr int MainSlotCount = 5;
  static constexpr int64_t EmptySlot = -1, LockedSlot = 0;

  bool HasUnInstallChip = false;
  // The chips of main and sub slots alike, each with the record whose properties were added.
  RecordView::Pieces<BioChip> BuffMainSlotChipIdToData;
  PropValues mPropNameTypeList;                      // their sums
  engine::Dictionary<int, int64_t> MapSlotLockData;  // by main slot: a chip's id, EmptySlot or LockedSlot

  const RecordView::Pieces<BioChip>& ChipBag() const { return RecordView::Current().Chips(); }

  void InitChipData() {}
  // The next three, of which the last two read the model's record.
  void UpdateNetInfo(const engine::Shared<Internet::Data::PlayerInfo>& playerInfo);
  // Takes back what was added, then adds the chips of the slots. Without a record it takes the model's.
  void InitChipPropData(const engine::Shared<Internet::Data::PlayerInfo>& playerInfo);
  void InitChipSlotData();
  void InitChipBagData();
  // Takes back what was added, and forgets the chips.
  void ClearData();

  // These two only add and subtract a chip's properties.
  void InstallChip(int64_t id);
  void UninstallChip(const engine::Shared<BioChip>& chipData);
  // After the bag's record of a chip was replaced.
  void UpdateChip(int64_t id);

  void StateCodeUpdateMainSlotInstallable() const;
  void StateCodeUpdateChipUpgradeable() const;
  void StateCodeUpdateChipMainSlotAccessable() const;

 private:
  void Install(RecordView record, int64_t id);
  void AddProps(const BioChip& chip);
  void UninstallAll();

  DESCRIBED(ChipSystem)
};
