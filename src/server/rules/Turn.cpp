#include "data/design/chips/FragmentTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/items/SupplyTables.h"
#include "engine/base/text/Parse.h"
#include "framework/game/values/Cells.h"
#include "server/rules/Rules.h"

using engine::Parse;
using Vantrel::Data::Table::OrBlank;

namespace Server {
namespace {

const Quillet::QuilletServerError& ShortageOf(int item) {
  switch (ITEM_TYPE{item}) {
    case ITEM_TYPE::COIN:
      return Data::ERR_COIN_NOT_ENOUGH;
    case ITEM_TYPE::STAMINA:
      return Data::ERR_NOT_ENOUGH_STAMINA;
    case ITEM_TYPE::DIAMOND:
      return Data::ERR_DIAMOND_NOT_ENOUGH;
    default:
      return Data::ERR_NOT_ENOUGH_ITEM;
  }
}

void Add(const MapOf<int32_t, int32_t>& items, int item, int count) {
  int& held = (*items)[item];
  held = static_cast<int>(std::min<int64_t>(int64_t{held} + count, std::numeric_limits<int>::max()));
}

void Store(const Turn& turn, int item, int count) {
  const auto row = turn.Tables.ItemConfig->GetInfo(item);
  if (row && !row->NotInBag) Add(turn.Bag().Items, item, count);
}

// A chip that has risen in quality has another code, but keeps its name.
template <class Piece>
void StoreOnce(const Turn& turn, const Shared<Piece>& piece, engine::Dictionary<int64_t, Shared<Piece>>& owned,
               ItemCost fragments) {
  if (std::ranges::none_of(owned, [&](const auto& entry) { return entry.second->Name == piece->Name; })) {
    owned.Add(piece->Id, piece);
    return;
  }
  piece->DebrisTransform = true;
  piece->DebrisId = fragments.ItemId;
  piece->DebrisTransformNum = fragments.Count;
  Store(turn, fragments.ItemId, fragments.Count);
}

}  // namespace

void Turn::Need(BUSINESS_MOD system) const {
  Require(!Player().BusinessModControl->BusinessModNotFlag->ValueOr(system), Data::ERR_BUSINESS_MOD_IS_NOT_UNLOCK);
}

void Turn::Pay(ItemCost cost) const {
  Require(cost.ItemId >= 0 && cost.Count >= 0, Data::ERR_INVALID_PARAMS);
  if (cost.ItemId == 0 || cost.Count == 0) return;
  Require(Upgrades().CanPay(cost), ShortageOf(cost.ItemId));
  Bag().Items->At(cost.ItemId) -= cost.Count;
}

void Turn::Pay(const UpgradePrice& price) const {
  Require(Level() >= price.PlayerLevel, Data::ERR_PLAYER_LEVEL_LIMITED);
  for (const ItemCost& cost : price.Items) Pay(cost);
}

void Turn::AddGoods(GOODS kind, int id, int count, ItemAddInfo& goods) const {
  if (count <= 0) return;
  if (kind == GOODS::ITEM) {
    Add(goods.Items, id, count);
    return;
  }
  for (int i = 0; i < count; ++i) {
    if (kind == GOODS::WEAPON) {
      goods.Weapons->push_back(NewWeapon(*this, id));
    } else if (kind == GOODS::BIO_CHIP) {
      goods.BioChips->push_back(NewChip(*this, id));
    } else {
      goods.Armors->push_back(NewArmor(*this, id));
    }
  }
}

void Turn::AddGoods(std::string_view text, ItemAddInfo& goods) const {
  for (const std::string& entry : engine::Text::Split(text, "|", engine::Text::EmptyParts::Drop)) {
    const std::vector<std::string> parts = engine::Text::Split(entry, ":");
    AddGoods(GOODS{Parse<int>(parts.at(0))}, Parse<int>(parts.at(1)), Parse<int>(parts.at(2)), goods);
  }
}

void Turn::AddDraw(int group, ItemAddInfo& goods) const {
  const auto named = Tables.RewardGroupConfig->FindFirst([&](const auto& row) { return row.DropoutID == group; });
  const std::vector<int> lists = GameHelper::Text1Split(Found(named, Data::ERR_CONFIG_NOT_FOUND).WeightIDs);
  std::vector<const Vantrel::Data::Model::RewardWeightData*> rows;
  std::vector<float> weights;
  for (const auto& row : *Tables.RewardWeightConfig) {
    if (std::ranges::count(lists, row->WeightID) == 0) continue;
    rows.push_back(row.get());
    weights.push_back(static_cast<float>(row->Weight));
  }
  const auto& drawn = *rows[Pick(weights)];
  AddGoods(GOODS{drawn.Type}, drawn.ItemID, drawn.ltemNumber, goods);
}

ItemAddInfo Turn::Goods(std::string_view text) const {
  auto goods = Blank<ItemAddInfo>();
  AddGoods(text, goods);
  return goods;
}

ItemAddInfo Turn::Gifts(std::string_view text) const {
  auto goods = Blank<ItemAddInfo>();
  for (const std::string& entry : engine::Text::Split(text, "|")) {
    try {
      AddGoods(entry, goods);
    } catch (const Quillet::QuilletServerError& refusal) {
      engine::Log::Warning("The player is not given {0}: {1}", entry, refusal.what());
    }
  }
  return goods;
}

ItemAddInfo Turn::Give(ItemAddInfo goods) const {
  for (const auto& [item, count] : *goods.Items) Store(*this, item, count);
  for (const Shared<Armor>& armor : *goods.Armors) Bag().Armors->Add(armor->Id, armor);
  for (const Shared<Weapon>& weapon : *goods.Weapons) {
    const auto& row = OrBlank(Tables.WeaponFragmentsConfig->GetInfo(weapon->Code));
    StoreOnce(*this, weapon, *Bag().Weapons, {row.FragmentId, row.FragmentsConversion});
  }
  for (const Shared<BioChip>& chip : *goods.BioChips) {
    const auto& row = OrBlank(Tables.ChipPuzzleDatas->GetInfo(chip->Code));
    StoreOnce(*this, chip, *Bag().BioChips, {row.BiochipsFragments, row.FragmentsConversion});
  }
  return goods;
}

ItemAddInfo Turn::Give(ITEM_TYPE item, int count) const {
  auto goods = Blank<ItemAddInfo>();
  AddGoods(GOODS::ITEM, static_cast<int>(item), count, goods);
  return Give(goods);
}

size_t Turn::Pick(const std::vector<float>& weights) const {
  std::optional<size_t> picked;
  float sum = 0;
  for (size_t i = 0; i < weights.size(); ++i) {
    if (weights[i] <= 0) continue;
    sum += weights[i];
    if (Random.Range(0.0f, sum) <= weights[i]) picked = i;
  }
  return picked ? *picked : throw Data::ERR_CONFIG_NOT_FOUND;
}

void Merge(const ItemAddInfo& goods, ItemAddInfo& into) {
  for (const auto& [item, count] : *goods.Items) Add(into.Items, item, count);
  std::ranges::copy(*goods.Weapons, std::back_inserter(*into.Weapons));
  std::ranges::copy(*goods.Armors, std::back_inserter(*into.Armors));
  std::ranges::copy(*goods.BioChips, std::back_inserter(*into.BioChips));
}

}  // namespace Server
