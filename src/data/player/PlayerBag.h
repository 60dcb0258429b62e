#pragma once
#include "data/player/ActorPart.h"
#include "data/player/Chip.h"
#include "engine/base/Dictionary.h"

struct GameEndEvent;

// The local bag: the mecha's parts by item id, and the pieces of the chip-shape board. What it does not hold is none.
class PlayerBag {
 public:
  PlayerBag() = default;
  PlayerBag(const PlayerBag&) = delete;
  PlayerBag& operator=(const PlayerBag&) = delete;
  ~PlayerBag();

  engine::Dictionary<int64_t, engine::Shared<ActorPart>> MapItemIDToActorPart;
  engine::Dictionary<ChipPosType, std::vector<engine::Shared<Chip>>> MapTypeToFragments;
  engine::Dictionary<int, std::vector<ChipCell>> MapIDToChipEquipPos;  // the cells that each placed chip covers
  int64_t buffTempWeaponId = 0;
  int64_t _OutSideWeaponId = -1;  // what the lent weapon stands in for
  engine::Ref<engine::Sprite> FragCutIcon;

  // Throws DuplicateKey.
  void AddActorPart(engine::Shared<ActorPart> part);
  // Lends a weapon, in place of one lent before. At the next GameEndEvent it leaves, and the player's own returns.
  void AddTempActorPart(engine::Shared<ActorPart> part);
  void OnBattleEndTempActorUninstall(const GameEndEvent& event);
  engine::Shared<ActorPart> GetActorPart(int64_t itemID) const { return MapItemIDToActorPart.ValueOr(itemID); }
  std::vector<engine::Shared<ActorPart>> GetActorPartsByType(PartType type) const;

  // Only makes sure that the shape has a list: level and count have no effect.
  void CreatAddChip(ChipPosType type, EnumItemLv lv, int count);
  void AddChip(engine::Shared<Chip> fragment);
  engine::Shared<Chip> GetFragment(int id) const;
  engine::Shared<Chip> GetChipByPos(ChipCell pos) const;

 private:
  void StopListening();

  bool listening_ = false;

  DESCRIBED(PlayerBag)
};
