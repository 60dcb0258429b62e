#include "ui/screens/gacha/Draws.h"

#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "data/design/items/SupplyTables.h"
#include "game/progress/RecordView.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "net/game/messages/equipment/BagMessages.h"

using namespace engine;
using namespace Internet::Data;
using Vantrel::Data::LocalData;

DrawCost::DrawCost(GACHA_POOL_TYPE pool, GACHA_PATTERN pattern) {
  constexpr int DrawsOfMany = 5;
  const RecordView record = RecordView::Current();
  const auto band = LocalData().VoucherCostConfig->FindFirst(
      [&](const auto& row) { return row.Applies(static_cast<int>(pool), record.Level()); });
  const auto& each = OrEmpty(band);
  VoucherId = each.VoucherId;
  DiamondsForVoucher = each.VoucherPriceDiamond;
  Needed = each.VoucherNum * (pattern == GACHA_PATTERN::MUTIL ? DrawsOfMany : 1);
  Owned = record.ItemCount(VoucherId);
}

DrawnThing::DrawnThing(const ItemAddInfo& draw) {
  if (!OrEmpty(draw.Weapons).empty()) return;
  if (!OrEmpty(draw.Armors).empty()) {
    Armor = draw.Armors->front();
  } else if (!OrEmpty(draw.BioChips).empty()) {
    Chip = draw.BioChips->front();
  } else if (!OrEmpty(draw.Items).empty()) {
    const auto& [id, count] = *draw.Items->begin();
    FragmentId = id;
    FragmentCount = count;
  }
}

std::string DrawnThing::Name() const {
  if (Armor) return Armor->Name.value_or("");
  if (Chip) return Chip->Name.value_or("");
  const auto item = LocalData().ItemConfig->GetInfo(FragmentId);
  return item ? Format("{0} x{1}", item->ItemName, FragmentCount) : "";
}

int DrawnThing::Quality() const {
  if (Armor) return static_cast<int>(Armor->Quality);
  if (Chip) return static_cast<int>(Chip->Quality);
  return GameDataHelper::GetQualityByColorText(OrEmpty(LocalData().ItemConfig->GetInfo(FragmentId)).ItemQuality);
}
