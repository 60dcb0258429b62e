#include "data/store/sqlite/DatabaseInter.h"
#include "data/store/sqlite/table/SqliteDatabase.h"
#include "engine/base/json/Json.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "support/EngineTest.h"

namespace SqliteTests {

using namespace engine;
using namespace Ashgrove::Data::Core;
using namespace Ashgrove::Data::Core::Sqlite;
using namespace Ashgrove::Exceptions;
using enum DataChangeType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;
using Texts = std::vector<std::string>;

DESCRIBED_ENUM(RivetFinish, Raw, Painted);

struct Rivet : DataModelBase {
  int Id = 0;
  std::string Label;
  DESCRIBED(Rivet)
};
DESCRIBE(Rivet) { type.Inherits<DataModelBase>().Key<&Rivet::Id>("id").Column<&Rivet::Label>("la`bel"); }

struct Gauge : DataModelBase {
  std::string Name;
  float Small = 0;
  double Large = 0;
  bool On = false;
  RivetFinish Finish = RivetFinish::Raw;
  Optional<std::string> Note = "";
  DESCRIBED(Gauge)
};
DESCRIBE(Gauge) {
  type.Inherits<DataModelBase>()
      .Key<&Gauge::Name>("Name")
      .Columns<&Gauge::Small, &Gauge::Large, &Gauge::On, &Gauge::Finish, &Gauge::Note>();
}

struct RivetTable : SqliteTable<int, Rivet> {
  DESCRIBED(RivetTable)
};
DESCRIBE(RivetTable) { type.Inherits<SqliteTableBase>().Attribute(DataTableAttribute{"Rivets"}); }

struct GaugeTable : SqliteTable<std::string, Gauge> {
  DESCRIBED(GaugeTable)
};
DESCRIBE(GaugeTable) { type.Inherits<SqliteTableBase>().Attribute(DataTableAttribute{"Gauges"}); }

struct Hangar : SqliteDatabase {
  Hangar() { GetDataModel(); }
  RivetTable Rivets;
  GaugeTable Gauges;
  DESCRIBED(Hangar)
};
DESCRIBE(Hangar) {
  type.Inherits<SqliteDatabase>()
      .Attribute(DatabaseAttribute{DataPathType::PersistentDataPath, "hangar.db"})
      .State<&Hangar::Rivets, &Hangar::Gauges>();
}

class SqliteTest : public EngineTest {
 protected:
  SqliteTest() {
    Run("CREATE TABLE Rivets (id INTEGER PRIMARY KEY, `la``bel` TEXT CHECK (`la``bel` <> 'bad'), spare);"
        "CREATE TABLE Gauges (Name TEXT, Small REAL, Large REAL, `On`, Finish, Note TEXT);"
        "INSERT INTO Rivets VALUES (1, 'one', NULL), (2, 'two', 2.5)");
  }

  int Run(const std::string& text) { return Inter->ExecuteNonQuery(*File, text); }
  Texts Stored() {
    Texts rows;
    const auto result = Inter->ReadQuery(Inter->ExecuteReader(*File, "SELECT * FROM Rivets ORDER BY id"));
    result->ForEach([&](const Shared<DataRow>& row) { rows.push_back((*row)[0] + '=' + (*row)[1]); });
    return rows;
  }
  void Put(int id, std::string label) {
    const auto row = Share(Rivet());
    row->Id = id;
    row->Label = std::move(label);
    Db.Rivets.SetInfo(id, row);
  }

  Ref<DatabaseInter> Inter = DatabaseInter::I();
  Hangar Db;
  Shared<SqliteInstance> File = Inter->Connect("hangar.db", DataPathType::PersistentDataPath);
};

TEST_F(SqliteTest, UsersShareOneConnectionAndTheLastClosesIt) {
  EXPECT_EQ(Inter->Connect("hangar.db", DataPathType::PersistentDataPath), File);
  Inter->Close(File);
  EXPECT_EQ(Inter->ExecuteNonQuery("hangar.db", "SELECT 1"), -65535);
  const auto reader = Inter->ExecuteReader(Db.FullPath(), "SELECT * FROM Rivets");

  Inter->Close("hangar.db", DataPathType::PersistentDataPath);
  EXPECT_EQ(Run("SELECT 1"), -65535);
  EXPECT_THROW(reader->Read(), SqliteError);
  Inter->Close("hangar.db", DataPathType::PersistentDataPath);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("Database " + Db.FullPath() + " not found"));
  EXPECT_FALSE(Inter->Connect("no/folder.db", DataPathType::PersistentDataPath));
}

TEST_F(SqliteTest, APathCarriesNoOptions) {
  std::filesystem::current_path(App.UserFolder());
  for (const std::string name : {"file:a.db?mode=memory", ":memory:", "b.db;Version=3"}) {
    EXPECT_EQ(Inter->ExecuteNonQuery(*Inter->Connect(name, DataPathType::Absolute), "CREATE TABLE T (a)"), 0);
    EXPECT_TRUE(std::filesystem::exists(App.UserFolder() / name)) << name;
  }
}

TEST_F(SqliteTest, CountsChangedRowsAndFailsSilently) {
  const std::pair<std::string, int> cases[] = {{"UPDATE Rivets SET spare = 1", 2},
                                               {"CREATE TABLE More (a); -- nothing else", 0},
                                               {"INSERT INTO More VALUES (1); DELETE FROM Rivets;", 3},
                                               {"", 0},
                                               {"no sql", -65535},
                                               {"DELETE FROM More WHERE a = ?", -65535},
                                               {std::string("SELECT 1;\0SELECT 2", 18), -65535}};
  for (const auto& [text, count] : cases) EXPECT_EQ(Run(text), count) << text;
}

TEST_F(SqliteTest, BuildersBindValuesAndQuoteNames) {
  const std::string path = Db.FullPath(), hostile = "'); DROP TABLE Rivets; --";
  EXPECT_TRUE(Await(Inter->DoInsertColumnAsync(path, "Rivets", {"id", "la`bel"}, {"3", hostile})));
  EXPECT_TRUE(Await(Inter->DoInsertAsync(path, "Rivets", {"4", "four", ""})));
  EXPECT_TRUE(Await(Inter->DoUpdateAsync(path, "Rivets", {{"la`bel", "uno"}}, {"id", "1"})));
  EXPECT_EQ(File->UserCount, 4);
  EXPECT_TRUE(Await(Inter->DoDeleteAsync(*File, "Rivets", {"la`bel", "two"})));
  EXPECT_FALSE(Await(Inter->DoDeleteAsync(*File, "Rivets", {"id` > 0 OR `id", "0"})));
  EXPECT_FALSE(Await(Inter->DoDeleteAllAsync(*File, "Rivets WHERE 1")));
  EXPECT_THAT(Stored(), ElementsAre("1=uno", "3=" + hostile, "4=four"));

  const auto none = Inter->ReadQuery(Await(Inter->DoSelectAsync(*File, "Rivets", {"id", "9"}, {"spare", "id"})));
  EXPECT_EQ(none->Count(), 0);
  EXPECT_THAT(*none->ColumnNames, ElementsAre("spare", "id"));
}

TEST_F(SqliteTest, AResultIsTextByPlaceNameAndCursor) {
  QueryResult result(Await(Inter->DoSelectAllAsync(*File, "Rivets")));
  result.Set(nullptr);
  EXPECT_THAT((Texts{result.Cell(0, 2), result.Cell(1, 2), result.Cell(7, 0), result.Cell(0, 9)}),
              ElementsAre("", "2.5", "", ""));
  EXPECT_EQ(result["2"], result[1]);
  EXPECT_FALSE(result[5] || result.GetByName(0, "other"));
  EXPECT_THROW(result[-1], std::out_of_range);
  EXPECT_THROW(result.Current(), std::out_of_range);
  while (result.MoveNext()) continue;
  EXPECT_FALSE(result.GetEnumerator().MoveNext());
  result.Reset();
  EXPECT_TRUE(result.MoveNext());
  result.Dispose();
  EXPECT_TRUE(result.ColumnNames->empty());

  EXPECT_THROW(Inter->ReadQuery(nullptr), AbsentValue);
  EXPECT_THROW(Inter->ReadQuery(Inter->ExecuteReader(*File, "SELECT 1 FROM Rivets")), DuplicateKey);
}

TEST_F(SqliteTest, ScriptsRunStatements) {
  const Args results = Lua::Run(R"(
    local inter = Types.DatabaseInter.I
    local file = inter:Connect("hangar.db", Types.DataPathType.PersistentDataPath)
    inter:DoUpdateAsync(file.Connection, "Rivets", {{"la`bel", "uno"}}, {"id", 1})
    local result = inter:ReadQuery(inter:ExecuteReader(file, "SELECT * FROM Rivets"))
    return result:GetByName(0, "la`bel"), inter:ExecuteNonQuery(nil, "SELECT 1"))",
                                "test");
  EXPECT_EQ(results.at(0).As<std::string>(), "uno");
  EXPECT_EQ(results.at(1).As<int>(), -65535);
}

TEST_F(SqliteTest, SavedValuesComeBackExactly) {
  EXPECT_THROW(Await(Db.Rivets.SaveData(File)), DataKeyNotFoundException);
  Await(Db.ReadAllData());
  const auto gauge = Share(Gauge());
  gauge->Name = "油压";
  gauge->Small = 1.0000001f;
  gauge->Large = 0.1 + 0.2;
  gauge->On = true;
  gauge->Finish = RivetFinish::Painted;
  Db.Gauges.SetInfo(gauge->Name, gauge);
  Db.Rivets.RemoveInfo(1);
  Await(Db.SaveAllData());

  Hangar again;
  Await(again.ReadAllData());
  EXPECT_EQ(engine::Json::Write(*again.Gauges["油压"]), engine::Json::Write(*gauge));
  EXPECT_THAT(again.Rivets.GetAllInfo().Keys(), ElementsAre(2));
  EXPECT_EQ(File->UserCount, 1);

  gauge->Note = std::nullopt;
  EXPECT_THROW(Await(Db.Gauges.SaveData(nullptr)), AbsentValue);
}

TEST_F(SqliteTest, AFailedSaveLosesNothingAndLeavesNoTransaction) {
  Await(Db.ReadAllData());
  Put(2, "bad");
  EXPECT_THAT([&] { Await(Db.SaveAllData()); }, ThrowsMessage<DatabaseIOException>(HasSubstr("hangar.db")));
  EXPECT_THROW(Await(Db.Rivets.SaveData(nullptr)), SqliteError);
  EXPECT_THAT(Stored(), ElementsAre("1=one", "2=two"));
  EXPECT_EQ(File->UserCount, 1);

  ASSERT_EQ(Run("BEGIN"), 0);
  Db.Rivets.RemoveInfo(2);
  Await(Db.Rivets.SaveData(File));
  EXPECT_THAT(Stored(), ElementsAre("1=one"));
  Run("ROLLBACK");
  EXPECT_THAT(Stored(), ElementsAre("1=one", "2=two"));
}

TEST_F(SqliteTest, OfOverlappingSavesTheLastOneStays) {
  Await(Db.ReadAllData());
  std::vector<Task<>> saves;
  for (int i = 0; i < 12; ++i) {
    Put(2, ToString(i));
    saves.push_back(Db.Rivets.SaveData(nullptr));
  }
  Await(WhenAll(saves));
  EXPECT_THAT(Stored(), ElementsAre("1=one", "2=11"));
}

TEST_F(SqliteTest, RecordedChangesOfOneKeyMerge) {
  const struct {
    int Key;
    std::vector<DataChangeType> Changes;
    Texts Expected;
  } cases[] = {{3, {Insert, Modify}, {"2=two", "3=new"}}, {3, {Insert, Remove}, {"2=two"}},
               {2, {Modify, Insert}, {"2=new"}},          {2, {Modify, Remove}, {}},
               {2, {Modify, Modify}, {"2=new"}},          {2, {Remove, Modify}, {}},
               {2, {Remove, Insert}, {"2=new"}}};
  for (const auto& [key, changes, expected] : cases) {
    Run("DELETE FROM Rivets; INSERT INTO Rivets VALUES (2, 'two', 0)");
    Await(Db.Rivets.ReadData(File));
    for (const DataChangeType change : changes) {
      Put(key, "recorded");
      Db.Rivets.RecordModifiedAction(key, change);
    }
    Db.Rivets[key]->Label = "new";
    Await(Db.FlushAllData());
    EXPECT_EQ(Stored(), expected);
  }
}

TEST_F(SqliteTest, AFailedFlushKeepsItsChangesAndThoseRecordedMeanwhile) {
  Await(Db.ReadAllData());
  Put(3, "three");
  Put(4, "bad");
  for (const int key : {3, 4}) Db.Rivets.RecordModifiedAction(key, Insert);
  const Task<> flushing = Db.Rivets.Flush(nullptr);
  Db.Rivets.RecordModifiedAction(1, Remove);
  EXPECT_THROW(Await(flushing), SqliteError);
  EXPECT_THAT(Stored(), ElementsAre("1=one", "2=two"));

  Db.Rivets[4]->Label = "four";
  ColumnValue key;
  EXPECT_THAT(Db.Rivets.GetColumns(4, true, key), ElementsAre(ColumnValue{"id", "4"}, ColumnValue{"la`bel", "four"}));
  Await(Db.Rivets.Flush(nullptr));
  Await(Db.Rivets.Flush(nullptr));
  EXPECT_THAT(Stored(), ElementsAre("2=two", "3=three", "4=four"));
}

TEST_F(SqliteTest, ReadsFailOnWhatDoesNotFit) {
  const std::pair<std::string, std::string> cases[] = {
      {"", "no such table"},
      {"CREATE TABLE Gauges AS SELECT 1 AS Small", "Key is null on row 0 of table Gauges."},
      {"CREATE TABLE Gauges AS SELECT 'a' AS Name, NULL AS Small", "onvert"},
      {"CREATE TABLE Gauges AS SELECT 'a' AS Name FROM Rivets", "same key"},
      {"CREATE TABLE Gauges AS SELECT 2 AS Name UNION ALL SELECT 1 UNION ALL SELECT 2", "same key"},
      {"CREATE TABLE Gauges AS SELECT 1 AS Name UNION ALL SELECT '1'", "same key"}};
  for (const auto& [statement, message] : cases) {
    Run("DROP TABLE IF EXISTS Gauges;" + statement);
    EXPECT_THAT([&] { Await(Db.ReadAllData()); }, ThrowsMessage<DatabaseIOException>(HasSubstr(message)));
    EXPECT_EQ(Db.Rivets.Count(), 2);
    EXPECT_EQ(File->UserCount, 1);
  }
  EXPECT_THAT(Logged.TakeWarnings(), testing::Contains("Column will be ignored. Unknown column Name in Gauges."));
}

TEST_F(SqliteTest, SingleRowsAreRefreshedOrPushed) {
  Await(Db.ReadAllData());
  Run("UPDATE Rivets SET `la``bel` = 'changed'");
  Db.Rivets.ReadRow(2);
  ASSERT_TRUE(Sandbox::StepUntil([&] { return File->UserCount == 1; }));
  EXPECT_EQ(Db.Rivets[1]->Label, "one");
  EXPECT_EQ(Db.Rivets[2]->Label, "changed");
  Db.Rivets.ReadRow(9);
  EXPECT_EQ(Logged.TakeErrors().size(), 1u);

  const auto result = Inter->ReadQuery(Inter->ExecuteReader(*File, "SELECT 7 AS id, 8 AS `la``bel`"));
  const Task<> pushing = Db.Rivets.PushData(result);
  result->Dispose();
  Await(pushing);
  EXPECT_EQ(Db.Rivets[7]->Label, "8");
}

}  // namespace SqliteTests
