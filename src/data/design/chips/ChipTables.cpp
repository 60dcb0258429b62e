/*
 * Ties five chip tables to their source tables and adds lookups that the integer row key can't
 * serve. Star rows and slot rows are indexed by a pair of values, and a lookup that finds the
 * index empty fills it first, so callers need not call Init. The next and last star go through
 * GetChipStarData, and the level test builds on the next star.
 */
#include "data/design/chips/ChipTables.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

DESCRIBE(ChipTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Biochips"}); }

void ChipStarTable::Init() {
  MapIDToData.Fill(*this, [](const ChipStarData& row) { return Ids{row.BiochipsID, row.BiochipsStar}; });
}

Shared<ChipStarData> ChipStarTable::GetChipStarData(int chipId, int star) {
  if (MapIDToData.empty()) Init();
  return MapIDToData.Find({chipId, star});
}

// Star 14 gives min(14, 14) + 1 = 15, and star 15 gives the same, so the step can't pass the top.
// The first lookup guards the clamp: without it, star 20 would yield the row of star 15, and star
// -1 that of star 0.
Shared<ChipStarData> ChipStarTable::GetChipNextStarData(int chipId, int star) {
  constexpr int highestStar = 15;
  return GetChipStarData(chipId, star) ? GetChipStarData(chipId, std::min(star, highestStar - 1) + 1) : nullptr;
}

// Star 1 gives star 0, and max lifts star 0 to 1 before the subtraction, so it gives star 0 too.
Shared<ChipStarData> ChipStarTable::GetChipLastStarData(int chipId, int star) {
  return GetChipStarData(chipId, star) ? GetChipStarData(chipId, std::max(star, 1) - 1) : nullptr;
}

// A level equal to LV is enough. False when there is no next row; at star 15 that row is star 15
// itself, so its own LV is tested.
bool ChipStarTable::GetIsUnLockByLv(int chipId, int star) {
  const Row next = GetChipNextStarData(chipId, star);
  return next && PlayerData::LocalLevel() >= next->LV;
}

DESCRIBE(ChipStarTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"BiochipsStar"})
      .Methods<&ChipStarTable::Init, &ChipStarTable::GetChipStarData, &ChipStarTable::GetChipNextStarData,
               &ChipStarTable::GetChipLastStarData, &ChipStarTable::GetIsUnLockByLv>();
}

void ChipSlotTable::Init() {
  MapIDToData.Fill(*this, [](const ChipSlotData& row) { return Ids{row.BioChipSlotType, row.Vacancy}; });
}

Shared<ChipSlotData> ChipSlotTable::GetChipSlotData(int slotType, int vacancy) {
  if (MapIDToData.empty()) Init();
  return MapIDToData.Find({slotType, vacancy});
}

DESCRIBE(ChipSlotTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"Biochips_vacancy"})
      .Methods<&ChipSlotTable::Init, &ChipSlotTable::GetChipSlotData>();
}

DESCRIBE(ChipFusionTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Biochips_vacancy"}); }

// Levels count from 1 and the list from 0, so level 5 reads element 4. The range is tested before
// the row is fetched.
std::string MasteryTable::GetDescription(int id, int lv) const {
  if (lv < 1 || lv > 5) throw std::runtime_error(Format("该专精芯片id ：{0}无对应等级：{1}的描述", id, lv));
  return GetAllDescription(id)[lv - 1];
}

std::vector<std::string> MasteryTable::GetAllDescription(int id) const {
  const MasteryData& row = *GetInfo(id);
  return {row.Description1, row.Description2, row.Description3, row.Description4, row.Description5};
}

DESCRIBE(MasteryTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"Biochips"})
      .Methods<&MasteryTable::GetDescription, &MasteryTable::GetAllDescription>();
}

}  // namespace Vantrel::Data::Table
