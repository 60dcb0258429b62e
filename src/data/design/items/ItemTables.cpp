#include "data/design/items/ItemTables.h"

#include "data/design/DataManager.h"
#include "data/design/UnknownWord.h"
#include "data/design/chips/FragmentTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

ItemTable::ItemType ItemTable::GetItemType(int id) const {
  using enum ItemType;
  static const Dictionary<std::string, ItemType> types = {
      {"金币", Coin}, {"账号经验", Exp}, {"体力", Energy}, {"钻石", Diamond}, {"碎片", Puzzle}};
  return types.ValueOr(GetInfo(id)->ItemType, Other);
}

ItemTable::ItemTag ItemTable::GetItemTag(int id) const {
  using enum ItemTag;
  static const Dictionary<std::string, ItemTag> tags = {{"金币", Coin},
                                                        {"账号经验", Exp},
                                                        {"体力", Stamina},
                                                        {"钻石", Diamond},
                                                        {"体力药剂", StaminaDrug},
                                                        {"武器碎片", WeaponFragment},
                                                        {"芯片碎片", BioChipFragment},
                                                        {"宝箱", Chest},
                                                        {"等级道具", LevelItem},
                                                        {"宝箱碎片", ChestChip},
                                                        {"芯片兑换", ChipExchange},
                                                        {"芯片货币", ChipCoin},
                                                        {"无尽货币", EndlessCoin},
                                                        {"武器货币", WeaponCoin},
                                                        {"武器碎片箱", WeaponFragChest},
                                                        {"漏洞", hole},
                                                        {"其他", Other}};
  const Row& row = GetInfo(id);
  const ItemTag* const tag = tags.Find(row->ItemTag);
  return tag ? *tag : throw UnknownWord(*this, *row, row->ItemTag);
}

std::vector<Shared<ItemData>> ItemTable::GetItemsByType(const Dictionary<int, int>& countsById,
                                                        const std::string& type) const {
  std::vector<Row> items;
  for (const auto& [id, count] : countsById) {
    const Shared<ItemData>& item = GetInfo(id);
    if (!item) {
      Log::Error("Item表中不包含 item id:{0}", id);
    } else if (count > 0 && item->ItemType == type) {
      items.push_back(item);
    }
  }
  return items;
}

int ItemTable::GetFragCount(int id) const {
  if (GetItemType(id) != ItemType::Puzzle) return 0;
  switch (GetItemTag(id)) {
    case ItemTag::WeaponFragment:
      return OrBlank(LocalData().WeaponFragmentsConfig->FindByFragment(id)).Quantity;
    case ItemTag::BioChipFragment:
      return LocalData().ChipFragmentsConfig->GetFragCountByFragid(id);
    case ItemTag::ChestChip:
      return OrBlank(LocalData().ChestFragmentsConfig->GetInfo(id)).ChipCount;
    case ItemTag::ChipExchange:
      return LocalData().ChipExchangeConfig->GetExchangeCount(id);
    default:
      return 0;
  }
}

DESCRIBE(ItemTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"Item"})
      .Methods<&ItemTable::GetItemType, &ItemTable::GetItemTag, &ItemTable::GetItemsByType, &ItemTable::GetFragCount>();
}

DESCRIBE(ItemSkipTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"ItemSkip"}); }

DESCRIBE(RewardGroupTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"RewardGroup"}); }

DESCRIBE(RewardWeightTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"RewardWeight"}); }

}  // namespace Vantrel::Data::Table
