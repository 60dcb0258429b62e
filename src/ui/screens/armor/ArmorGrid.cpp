#include "ui/screens/armor/ArmorGrid.h"

#include "game/progress/equipment/EquippedQueries.h"
#include "net/game/messages/equipment/ArmorMessages.h"

using namespace engine;
using Internet::Data::Armor;

namespace ArmorGrid {

Armors Sorted() {
  Armors armors;
  for (const auto& [id, armor] : RecordView::Current().Armors()) armors.push_back(armor);
  std::ranges::sort(armors, {}, [](const Shared<Armor>& armor) {
    return std::tuple(-static_cast<int>(armor->Quality), armor->ArmorType, armor->Id);
  });
  return armors;
}

bool IsWorn(const Armor& armor) {
  return GameDataHelper::GetEquippedEquipIdByType(static_cast<PartType>(armor.ArmorType)) == armor.Id;
}

}  // namespace ArmorGrid
