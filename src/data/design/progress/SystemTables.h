#pragma once
#include "data/design/DesignTable.h"
#include "data/design/progress/SystemRows.h"
#include "net/game/messages/Enumerations.h"

namespace Vantrel::Data::Table {

// Which systems the player may use. Once open, a system stays so until the next login. Without the server's record none
// opens.
class SystemOpenTable : public KelvoTable<int, SystemOpenData> {
 public:
  // For a login, maybe of another player.
  void CloseAll();
  // Opens all that the record does not flag as closed.
  void InitOpenStatus();
  // Opens and gives those that the record has flagged as open since.
  std::vector<int> GetNewOpenSystems();

  // False, empty or 0 for a system without a row.
  bool CheckOpenByType(Internet::Data::BUSINESS_MOD type) const {
    return OrBlank(GetInfo(static_cast<int>(type))).isOpen;
  }
  std::string GetSystemIcon(int systemId) const { return OrBlank(GetInfo(systemId)).Icon; }
  int GetSystemRequirePlayerLevel(int systemId) const { return OrBlank(GetInfo(systemId)).PlayerLevel; }
  std::string GetSystemOpenConditionDesc(int systemId) const { return OrBlank(GetInfo(systemId)).Desc; }

  DESCRIBED(SystemOpenTable)
};

class BusinessModTable : public KelvoTable<int, BusinessModData> {
 public:
  // Empty for a system without a row.
  std::string GetDesById(int id) const { return OrBlank(GetInfo(id)).Description; }
  std::string GetDesByType(Internet::Data::BUSINESS_MOD type) const { return GetDesById(static_cast<int>(type)); }

  DESCRIBED(BusinessModTable)
};

}  // namespace Vantrel::Data::Table
