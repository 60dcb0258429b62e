/*
 * Names the source of each settings table and adds two typed ways to reach particular rows, one by
 * a fixed row number and one by an enumeration value.
 */
#include "data/design/settings/SettingTables.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

const std::vector<std::string>& GameConfigTable::GetElementTags() {
  constexpr int elementTagsRow = 17;
  // An empty list means not yet read. A value of "a|b" gives two tags, and later changes to the
  // row are not picked up. Row 17 has to exist by the first call.
  if (elementTags_.empty()) elementTags_ = Text::Split(GetInfo(elementTagsRow)->Value, "|");
  return elementTags_;
}

DESCRIBE(GameConfigTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"GameConfig"})
      .Methods<&GameConfigTable::GetElementTags>();
}

Shared<TimeConfigData> TimeTable::GetByType(Internet::Data::TIME_TYPE type) const {
  const Row& row = GetInfo(static_cast<int>(type));
  // The missing row is logged but still returned as null, so a caller has to check before reading
  // from it.
  if (!row) Log::Error("【时间表读取报错】:  TryType => {0}", type);
  return row;
}

DESCRIBE(TimeTable) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"time_config"}).Methods<&TimeTable::GetByType>();
}

DESCRIBE(RandNameTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"random_name"}); }

DESCRIBE(LocalizationTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"localization"}); }

DESCRIBE(CharacterTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"pro_character"}); }

}  // namespace Vantrel::Data::Table
