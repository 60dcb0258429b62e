#pragma once
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/Weapon.h"

// Walks over the player's weapons, in their order. Without a player they do nothing.
namespace EachWeapon {

template <class Change>
void Do(Change change) {
  const engine::Ref<PlayerActor> player = GameHelper::Player();
  if (!player) return;
  for (const engine::Ref<Weapon>& weapon : player->CurWeapons) change(*weapon);
}

// What the change gives for each; none without a player.
template <class Change, class Entry = std::invoke_result_t<Change, Weapon&>>
engine::Optional<std::vector<Entry>> Collect(Change change) {
  if (!GameHelper::Player()) return {};
  std::vector<Entry> entries;
  Do([&](Weapon& weapon) { entries.push_back(change(weapon)); });
  return entries;
}

// Each with the entry of its index. Throws when there are too few.
template <class Entry, class Change>
void With(const std::vector<Entry>& entries, Change change) {
  size_t index = 0;
  Do([&](Weapon& weapon) { change(weapon, entries.at(index++)); });
}

}  // namespace EachWeapon
