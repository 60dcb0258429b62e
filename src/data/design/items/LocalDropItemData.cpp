#include "data/design/items/LocalDropItemData.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;
using Vantrel::Data::LocalData;

std::vector<LocalDropItemData> GameDataHelper::GetLocalDropItemFromString(std::string_view text) {
  enum Kind { Weapon = 50, Armor = 60, OtherArmor = 61, Item = 80 };
  std::vector<LocalDropItemData> drops;
  for (const std::string& entry : Text::Split(text, "|")) {
    std::vector<int> numbers;
    for (const std::string& piece : Text::Split(entry, ":")) {
      if (const std::optional<int> number = TryParse<int>(piece)) numbers.push_back(*number);
    }
    if (numbers.size() != 3) continue;
    const int kind = numbers[0], id = numbers[1], count = numbers[2];
    if (kind == Weapon) {
      drops.push_back({.weapon = LocalData().WeaponConfig->GetInfo(id), .num = count});
    } else if (kind == Armor || kind == OtherArmor) {
      drops.push_back({.armor = LocalData().ArmorConfig->GetInfo(id), .num = count});
    } else if (kind == Item) {
      drops.push_back({.item = LocalData().ItemConfig->GetInfo(id), .num = count});
    }
  }
  return drops;
}

DESCRIBE(LocalDropItemData) {
  type.State<&LocalDropItemData::armor, &LocalDropItemData::item, &LocalDropItemData::weapon,
             &LocalDropItemData::num>();
}

DESCRIBE_NAMESPACE(GameDataHelper) { type.Methods<&GameDataHelper::GetLocalDropItemFromString>(); }
