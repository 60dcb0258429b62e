#include "data/player/PlayerBag.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/equipment/EquipSystem.h"

using namespace engine;

PlayerBag::~PlayerBag() { StopListening(); }

void PlayerBag::AddActorPart(Shared<ActorPart> part) { MapItemIDToActorPart.Add(part->ItemID, part); }

void PlayerBag::AddTempActorPart(Shared<ActorPart> part) {
  MapItemIDToActorPart.Remove(buffTempWeaponId);
  AddActorPart(part);
  buffTempWeaponId = part->ItemID;
  _OutSideWeaponId = EquipSystem::Instance().CurrentEquipped.ValueOr(PartType::Weapon, -1);
  EventManager::AddListener(On<&PlayerBag::OnBattleEndTempActorUninstall>(this));
  listening_ = true;
}

void PlayerBag::OnBattleEndTempActorUninstall(const GameEndEvent&) {
  StopListening();
  MapItemIDToActorPart.Remove(buffTempWeaponId);
  EquipSystem::Instance().DailyWepaon = nullptr;
  if (MapItemIDToActorPart.Contains(_OutSideWeaponId)) {
    PlayerModel::LocalRecord()->ActorData.SetPart(PartType::Weapon, _OutSideWeaponId);
  }
}

void PlayerBag::StopListening() {
  if (std::exchange(listening_, false)) {
    EventManager::RemoveListener(On<&PlayerBag::OnBattleEndTempActorUninstall>(this));
  }
}

std::vector<Shared<ActorPart>> PlayerBag::GetActorPartsByType(PartType type) const {
  std::vector<Shared<ActorPart>> parts = MapItemIDToActorPart.Values();
  std::erase_if(parts, [&](const Shared<ActorPart>& part) { return part->PartType != type; });
  return parts;
}

void PlayerBag::CreatAddChip(ChipPosType type, EnumItemLv, int) { MapTypeToFragments.TryAdd(type, {}); }

void PlayerBag::AddChip(Shared<Chip> fragment) { MapTypeToFragments[fragment->PosType].push_back(fragment); }

Shared<Chip> PlayerBag::GetFragment(int id) const {
  for (const auto& [shape, chips] : MapTypeToFragments) {
    for (const Shared<Chip>& chip : chips) {
      if (chip->ItemID == id) return chip;
    }
  }
  return nullptr;
}

Shared<Chip> PlayerBag::GetChipByPos(ChipCell pos) const {
  for (const auto& [id, cells] : MapIDToChipEquipPos) {
    if (std::ranges::find(cells, pos) != cells.end()) return GetFragment(id);
  }
  return nullptr;
}

DESCRIBE(PlayerBag) {
  using T = PlayerBag;
  type.State<&T::MapItemIDToActorPart, &T::MapTypeToFragments, &T::MapIDToChipEquipPos, &T::buffTempWeaponId,
             &T::_OutSideWeaponId, &T::FragCutIcon>()
      .Methods<&T::AddActorPart, &T::AddTempActorPart, &T::OnBattleEndTempActorUninstall, &T::GetActorPart,
               &T::GetActorPartsByType, &T::CreatAddChip, &T::AddChip, &T::GetFragment, &T::GetChipByPos>();
}
