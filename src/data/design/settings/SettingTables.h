#pragma once
#include "data/design/DesignTable.h"
#include "data/design/settings/SettingRows.h"
#include "net/game/messages/Enumerations.h"

namespace Vantrel::Data::Table {

class GameConfigTable : public KelvoTable<int, GameConfigData> {
 public:
  // The names of the element damage tags, kept from the first call on.
  const std::vector<std::string>& GetElementTags();

 private:
  std::vector<std::string> elementTags_;

  DESCRIBED(GameConfigTable)
};

class TimeTable : public KelvoTable<int, TimeConfigData> {
 public:
  // Logs an error and gives none when there is no such row.
  Row GetByType(Internet::Data::TIME_TYPE type) const;

  DESCRIBED(TimeTable)
};

class RandNameTable : public KelvoTable<int, RandNameData> {
  DESCRIBED(RandNameTable)
};

class LocalizationTable : public KelvoTable<std::string, LocalizationData> {
  DESCRIBED(LocalizationTable)
};

// Not in the design database; scripts may make one.
class CharacterTable : public KelvoTable<int, Character> {
  DESCRIBED(CharacterTable)
};

}  // namespace Vantrel::Data::Table
