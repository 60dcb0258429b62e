/*
 * Serves buffs and chips by walking a list for a field's value, and talents by position. The
 * results are shared pointers to the list's own records, so a change made through one shows in the
 * asset.
 */
#include "data/config/LegacyStaticData.h"

#include "data/player/Chip.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"

using namespace engine;

Shared<BuffData> BuffStaticData::GetBuffData(int id) const {
  const auto found = std::ranges::find(StaticBuffDatas, id, [](const auto& buff) { return buff->ID; });
  return found == StaticBuffDatas.end() ? nullptr : *found;
}

Shared<Chip> ChipStaticData::GetFrag(ChipPosType type) const {
  const auto found = std::ranges::find(Chips, type, [](const auto& chip) { return chip->PosType; });
  return found == Chips.end() ? nullptr : *found;
}

Shared<TalentDes> TalentDesStaticData::GetData(int idx) const {
  // std::ssize keeps the comparison signed. With three entries, 2 gives the last and 3 none, while
  // -1 passes the test and at() throws; an unsigned comparison would return none for it.
  return idx < std::ssize(TalentDesDatas) ? TalentDesDatas.at(idx) : nullptr;
}

float TalentDesStaticData::GetValue(int idx) const {
  const Shared<TalentDes> talent = GetData(idx);
  // A missing talent and one whose Value is 0 look the same to the caller.
  return talent ? talent->Value : 0;
}

DESCRIBE(BuffData) {
  using T = BuffData;
  type.Fields<&T::ID, &T::Icon, &T::Value, &T::Name, &T::Des, &T::Cost>();
}

DESCRIBE(BuffStaticData) {
  type.Inherits<Asset>().Fields<&BuffStaticData::StaticBuffDatas>().Methods<&BuffStaticData::GetBuffData>();
}

DESCRIBE(ChipStaticData) {
  type.Inherits<Asset>().Fields<&ChipStaticData::Chips>().Methods<&ChipStaticData::GetFrag>();
}

DESCRIBE(TalentDes) {
  using T = TalentDes;
  type.Fields<&T::Icon, &T::Name, &T::Des, &T::Factor, &T::Value, &T::Cost>();
}

DESCRIBE(TalentDesStaticData) {
  using T = TalentDesStaticData;
  type.Inherits<Asset>().Fields<&T::TalentDesDatas>().Methods<&T::GetData, &T::GetValue>();
}
