/*
 * Times saving 10,000 rows and reading them back, once through the described table classes and
 * once with the same SQL issued by hand on the sqlite3 API. Both stores get equal values and the
 * same schema, each in a file of its own. Every round writes all rows out and loads them again, so
 * it ends with the rows it began with and can be repeated. The engine's side returns tasks, which
 * have to be driven to their end from the calling thread.
 */
#include <sqlite3.h>

#include "Bench.h"
#include "data/store/sqlite/DatabaseInter.h"
#include "data/store/sqlite/table/SqliteDatabase.h"
#include "engine/base/types/Describe.h"
#include "support/Sandbox.h"

namespace SqliteBench {

using namespace engine;
using namespace Ashgrove::Data::Core;
using namespace Ashgrove::Data::Core::Sqlite;

constexpr int RowCount = 10'000;
// Both stores create their table from this text. The column order matters, because BareStore reads
// columns by position.
constexpr char Schema[] = "CREATE TABLE Runs (Id INTEGER PRIMARY KEY, Pilot TEXT, Score INTEGER, Seconds REAL)";

struct RunRow : DataModelBase {
  int Id = 0;
  std::string Pilot;
  int Score = 0;
  float Seconds = 0;
  DESCRIBED(RunRow)
};
DESCRIBE(RunRow) {
  type.Inherits<DataModelBase>().Key<&RunRow::Id>("Id").Columns<&RunRow::Pilot, &RunRow::Score, &RunRow::Seconds>();
}

struct RunTable : SqliteTable<int, RunRow> {
  DESCRIBED(RunTable)
};
DESCRIBE(RunTable) { type.Inherits<SqliteTableBase>().Attribute(DataTableAttribute{"Runs"}); }

struct RunDatabase : SqliteDatabase {
  RunTable Runs;
  DESCRIBED(RunDatabase)
};
DESCRIBE(RunDatabase) {
  type.Inherits<SqliteDatabase>()
      .Attribute(DatabaseAttribute{DataPathType::PersistentDataPath, "ours.db"})
      .State<&RunDatabase::Runs>();
}

// Alternates between waiting for the workers and running what they queued for the main thread,
// because the task may need both to get on. Merely blocking here would leave the main thread's
// share undone.
void Finish(const Task<>& task) {
  while (!task.IsDone()) {
    Workers::WaitUntilIdle();
    MainThread::Drain();
  }
  task.Result();
}

// The same statements by hand, with typed values and plain records.
class BareStore {
 public:
  struct Row {
    int Id;
    std::string Pilot;
    int Score;
    float Seconds;
  };
  std::vector<Row> Rows;

  explicit BareStore(const std::filesystem::path& path) {
    sqlite3_open(path.c_str(), &file_);
    Execute(Schema);
  }
  // Closing needs every statement finalized first, which Save and Read each do before they return.
  ~BareStore() { sqlite3_close(file_); }

  void Save() {
    // One transaction spans the delete and all inserts, so the file is committed once and not for
    // each row. Without the delete, a second round would insert Ids that the primary key already
    // holds.
    Execute("BEGIN; DELETE FROM Runs");
    sqlite3_stmt* insert = Prepare("INSERT INTO Runs (Id, Pilot, Score, Seconds) VALUES (?, ?, ?, ?)");
    for (const Row& row : Rows) {
      sqlite3_bind_int(insert, 1, row.Id);
      // SQLITE_STATIC makes SQLite keep the pointer without copying the text. That holds because
      // the row outlives the step below. Parameters count from 1, while the columns in Read count
      // from 0.
      sqlite3_bind_text(insert, 2, row.Pilot.data(), row.Pilot.size(), SQLITE_STATIC);
      sqlite3_bind_int(insert, 3, row.Score);
      sqlite3_bind_double(insert, 4, row.Seconds);
      sqlite3_step(insert);
      // A stepped statement must be reset before it can take new values and run again.
      sqlite3_reset(insert);
    }
    sqlite3_finalize(insert);
    Execute("COMMIT");
  }

  void Read() {
    Rows.clear();
    sqlite3_stmt* select = Prepare("SELECT * FROM Runs");
    while (sqlite3_step(select) == SQLITE_ROW) {
      // The text pointer is valid only until the next step, so it is copied into the row's string
      // here.
      Rows.push_back({sqlite3_column_int(select, 0), reinterpret_cast<const char*>(sqlite3_column_text(select, 1)),
                      sqlite3_column_int(select, 2), static_cast<float>(sqlite3_column_double(select, 3))});
    }
    sqlite3_finalize(select);
  }

 private:
  void Execute(const char* text) { sqlite3_exec(file_, text, nullptr, nullptr, nullptr); }
  sqlite3_stmt* Prepare(const char* text) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(file_, text, -1, &statement, nullptr);
    return statement;
  }

  sqlite3* file_ = nullptr;
};

BENCH(SqliteStore) {
  const Sandbox sandbox;
  RunDatabase ours;
  BareStore bare(sandbox.UserFolder() / "bare.db");
  // The table must exist before the first read, which finds it empty.
  DatabaseInter::I()->ExecuteNonQuery(*ours.OpenDatabase(), Schema);
  Finish(ours.ReadAllData());
  // Row 2, for example, is "Pilot number 2" with a score of 74 and 0.346 seconds.
  for (int id = 0; id < RowCount; ++id) {
    const auto row = Share(RunRow());
    row->Id = id;
    row->Pilot = Format("Pilot number {0}", id);
    row->Score = id * 37;
    row->Seconds = id * 0.173f;
    ours.Runs.SetInfo(id, row);
    bare.Rows.push_back({id, row->Pilot, row->Score, row->Seconds});
  }

  // Not by the time that passes: both wait for the disk, and ours also for a thread that does the work. Alone on the
  // machine it is about 1.5. Our rows are objects that a table holds by key, so ours suffers more when others take the
  // cache.
  bench::Compare("save and read 10,000 rows", {[&] {
                   Finish(ours.SaveAllData());
                   Finish(ours.ReadAllData());
                 }},
                 "bare SQLite", {[&] {
                   bare.Save();
                   bare.Read();
                 }},
                 bench::AtMost(2.5), bench::Counts::ProcessorTime);
  if (ours.Runs.Count() != RowCount || bare.Rows.size() != RowCount) throw std::logic_error("rows were lost");
}

}  // namespace SqliteBench
