#include "Standing.h"

#include "engine/base/types/Describe.h"
#include "net/game/messages/Messages.h"

using namespace engine;
using namespace Internet::Data;

Standing Standing::Of(const PlayerInfo& record, int mark) {
  Standing standing;
  Amounts &lasting = standing.Lasting, &goods = standing.Goods;
  const PlayerBag& bag = *record.PlayerBag;
  const PlayerSlots& slots = *record.PlayerSlots;
  lasting.Set(MarkKey, mark);
  lasting.Set("level", record.PlayerBase->Level);
  lasting.Set("level of the weapon's slot", slots.WeaponSlotStat->SlotLevel);
  for (const auto& [slot, stat] : *slots.ArmorSlotStats) lasting.Set(Format("level of {0}", slot), stat->SlotLevel);
  for (const auto& [id, weapon] : *bag.Weapons) lasting.Set(Format("weapon {0}", id), 1 + weapon->StarLevel);
  for (const auto& [id, chip] : *bag.BioChips) lasting.Set(Format("chip {0}", id), 1 + static_cast<int>(chip->Quality));
  for (const auto& [id, rooms] : *record.ChapterState->ChapterProgress) lasting.Set(Format("rooms of {0}", id), rooms);
  for (const auto& [id, nodes] : *record.ChapterState->ChapterRewardLevelNode) {
    for (const auto& [room, isTaken] : *nodes->Map) lasting.Set(Format("reward {0} of {1}", room, id), isTaken);
  }
  for (const auto& [item, count] : *bag.Items)
    (ITEM_TYPE{item} == ITEM_TYPE::EXP ? lasting : goods).Set(Format("item {0}", item), count);
  for (const auto& [id, armor] : *bag.Armors) goods.Set(Format("armor {0}", id), 1 + armor->QualityLevel);
  for (const auto& [slot, id] : *slots.EquipSlots) goods.Set(Format("piece {0} worn", id), 1);
  goods.Set("name " + record.PlayerBase->Nickname.value_or(""), 1);
  return standing;
}

void Standing::Require(const Amounts& held, const Amounts& due, const std::string& source) {
  for (const auto& [name, amount] : due) {
    if (held.ValueOr(name) < amount)
      throw std::runtime_error(Format("\"{0}\" is {1}, and was {2} in {3}", name, held.ValueOr(name), amount, source));
  }
}

DESCRIBE(Standing) { type.Fields<&Standing::Lasting, &Standing::Goods, &Standing::IsInBattle>(); }
