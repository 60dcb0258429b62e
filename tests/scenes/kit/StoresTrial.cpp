#include "data/store/json/JsonDatabase.h"
#include "data/store/sqlite/DatabaseInter.h"
#include "data/store/sqlite/table/SqliteDatabase.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"

namespace KitTrial {

using namespace engine;
using namespace Ashgrove::Data::Core;
using Ashgrove::Data::Core::Json::JsonDatabase;

struct Supply : DataModelBase {
  std::string Name;
  int Amount = 0;
  DESCRIBED(Supply)
};
DESCRIBE(Supply) { type.Inherits<DataModelBase>().Key<&Supply::Name>("Name").Columns<&Supply::Amount>(); }

struct SqliteSupplies : Sqlite::SqliteTable<std::string, Supply> {
  DESCRIBED(SqliteSupplies)
};
DESCRIBE(SqliteSupplies) { type.Inherits<SqliteTableBase>().Attribute(DataTableAttribute{"Supplies"}); }

struct SqliteDepot : Sqlite::SqliteDatabase {
  SqliteSupplies Supplies;
  DESCRIBED(SqliteDepot)
};
DESCRIBE(SqliteDepot) {
  type.Inherits<SqliteDatabase>()
      .Attribute(DatabaseAttribute{DataPathType::PersistentDataPath, "trial-depot.db"})
      .State<&SqliteDepot::Supplies>();
}

struct JsonSupplies : Kelvo::JsonTable<std::string, Supply> {
  DESCRIBED(JsonSupplies)
};
DESCRIBE(JsonSupplies) { type.Inherits<JsonTableBase>().Attribute(DataTableAttribute{"Supplies"}); }

struct JsonDepot : JsonDatabase {
  JsonSupplies Supplies;
  DESCRIBED(JsonDepot)
};
DESCRIBE(JsonDepot) {
  type.Inherits<JsonDatabase>()
      .Attribute(DatabaseAttribute{DataPathType::PersistentDataPath, "trial-depot.json"})
      .State<&JsonDepot::Supplies>();
}

// Saves a table to both stores, changes it, and prints what a fresh read finds each time.
class StoresTrial : public Component {
 protected:
  void OnStart() override {
    Files::Write(JsonDepot().FullPath(), R"({"Supplies": []})");
    SqliteDepot depot;
    Sqlite::DatabaseInter::I()->ExecuteNonQuery(
        *depot.OpenDatabase(), "DROP TABLE IF EXISTS Supplies; CREATE TABLE Supplies (Name TEXT, Amount INTEGER)");
    depot.CloseDatabase();

    Exercise<SqliteDepot>("SQLite").Detach();
    Exercise<JsonDepot>("JSON").Detach();
  }

 private:
  template <class Depot>
  static Task<> Exercise(const char* store) {
    const auto depot = std::make_shared<Depot>();
    co_await depot->ReadAllData();
    Stock(depot->Supplies, "fuel", 40);
    Stock(depot->Supplies, "rockets", 6);
    co_await depot->SaveAllData();
    co_await Report<Depot>(store, "saved");

    depot->Supplies["fuel"]->Amount = 25;
    depot->Supplies.RemoveInfo("rockets");
    Stock(depot->Supplies, "shields", 2);
    co_await depot->SaveAllData();
    co_await Report<Depot>(store, "changed");
  }

  static void Stock(DataTableBase& table, const std::string& name, int amount) {
    const auto supply = Share(Supply());
    supply->Name = name;
    supply->Amount = amount;
    table.SetRow(name, supply, true);
  }

  template <class Depot>
  static Task<> Report(const char* store, const char* step) {
    const auto depot = std::make_shared<Depot>();
    co_await depot->ReadAllData();
    std::string found;
    for (const Shared<Supply>& supply : depot->Supplies) found += Format(" {0}={1}", supply->Name, supply->Amount);
    Log::Info("{0} table {1}, read back:{2}", store, step, found);
  }

  DESCRIBED(StoresTrial)
};
DESCRIBE(StoresTrial) { type.Inherits<Component>(); }

}  // namespace KitTrial
