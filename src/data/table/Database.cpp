/*
 * Works out where a database's file lies and gathers its tables from the type description. Path
 * type and name come from the setters or else from the nearest DatabaseAttribute, and FullPath
 * joins them. CollectTables walks the described members of the actual object, so it needs the
 * subclass to be constructed.
 */
#include "data/table/Database.h"

#include "data/table/helper/DataPathHelper.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data {

using namespace Core;

DataPathType Database::DatabasePathType() const {
  const auto* attribute = FindInherited<DatabaseAttribute>(GetType());
  // With neither setter nor attribute this is DataPath.
  return pathType_.value_or(attribute ? attribute->DataPathType : DataPathType::DataPath);
}

std::string Database::DatabaseName() const {
  const auto* attribute = FindInherited<DatabaseAttribute>(GetType());
  return name_.value_or(attribute ? attribute->FileName.value_or("") : "");
}

std::string Database::FullPath() const {
  return Helper::DataPathHelper::GetDataPath(DatabasePathType(), DatabaseName());
}

std::vector<DataTableBase*> Database::CollectTables() {
  const Instance self = StaticType().Resolve(this);
  std::vector<DataTableBase*> tables;
  for (const FieldInfo& member : self.Type->State) {
    const bool isShared = member.Type->Kind == Kind::Shared;
    // Judged by the declared type, for a Shared by its element, so an empty Shared still counts as
    // a table and throws below instead of being left out.
    if (!FindInherited<DataTableAttribute>(isShared ? *member.Type->Element : *member.Type)) continue;
    void* const address = member.At(self.Address);
    const Instance held = isShared ? member.Type->Target(address) : Instance{member.Type, address};
    auto* table =
        static_cast<DataTableBase*>(held ? held.Type->CastTo(DataTableBase::StaticType(), held.Address) : nullptr);
    if (!table) throw std::logic_error(self.Type->FullName + "." + member.Name + " holds no table");
    table->SetDataContext(this);
    tables.push_back(table);
  }
  return tables;
}

DESCRIBE(Database) {
  type.Property<&Database::DatabasePathType, &Database::SetDatabasePathType>()
      .Property<&Database::DatabaseName, &Database::SetDatabaseName>();
}

}  // namespace Ashgrove::Data
