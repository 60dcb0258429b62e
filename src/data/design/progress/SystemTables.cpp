#include "data/design/progress/SystemTables.h"

#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/messages/player/PlayerInfo.h"

namespace Vantrel::Data::Table {

// None when the record says nothing of the system.
static std::optional<bool> IsFlaggedClosed(const Internet::Data::PlayerInfo& record, int systemId) {
  const auto& control = record.BusinessModControl;
  if (!control || !control->BusinessModNotFlag) return std::nullopt;
  const bool* flag = control->BusinessModNotFlag->Find(Internet::Data::BUSINESS_MOD{systemId});
  return flag ? std::optional(*flag) : std::nullopt;
}

void SystemOpenTable::CloseAll() {
  for (const Row& row : *this) row->isOpen = false;
}

void SystemOpenTable::InitOpenStatus() {
  const auto record = PlayerModel::ServerRecord();
  if (!record) return;
  for (const Row& row : *this) {
    if (IsFlaggedClosed(*record, row->Id) != true) row->isOpen = true;
  }
}

std::vector<int> SystemOpenTable::GetNewOpenSystems() {
  std::vector<int> opened;
  const auto record = PlayerModel::ServerRecord();
  if (!record) return opened;
  for (const Row& row : *this) {
    if (row->isOpen || IsFlaggedClosed(*record, row->Id) != false) continue;
    row->isOpen = true;
    opened.push_back(row->Id);
  }
  return opened;
}

DESCRIBE(SystemOpenTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"business_mod_enable"})
      .Methods<&SystemOpenTable::InitOpenStatus, &SystemOpenTable::GetNewOpenSystems, &SystemOpenTable::CheckOpenByType,
               &SystemOpenTable::GetSystemIcon, &SystemOpenTable::GetSystemRequirePlayerLevel,
               &SystemOpenTable::GetSystemOpenConditionDesc>();
}

DESCRIBE(BusinessModTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"business_mod_enable"})
      .Methods<&BusinessModTable::GetDesById, &BusinessModTable::GetDesByType>();
}

}  // namespace Vantrel::Data::Table
