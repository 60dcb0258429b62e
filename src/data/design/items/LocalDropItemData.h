#pragma once
#include <string_view>
#include <vector>

#include "engine/base/Nullable.h"
#include "engine/base/types/Described.h"

namespace Vantrel::Data::Model {
struct ArmorData;
struct ItemData;
struct WeaponData;
}  // namespace Vantrel::Data::Model

// One entry of a reward. At most one of the rows is there; none when the id has no row.
struct LocalDropItemData {
  engine::Shared<Vantrel::Data::Model::ArmorData> armor;
  engine::Shared<Vantrel::Data::Model::ItemData> item;
  engine::Shared<Vantrel::Data::Model::WeaponData> weapon;
  int num = 0;

  DESCRIBED(LocalDropItemData)
};

namespace GameDataHelper {

// Reads "kind:id:count|...": kind 50 is a weapon, 60 and 61 are armor, 80 is an item. Other entries are skipped.
std::vector<LocalDropItemData> GetLocalDropItemFromString(std::string_view text);

}  // namespace GameDataHelper
