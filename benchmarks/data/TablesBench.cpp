#include <malloc.h>
#include <sqlite3.h>
#include <zlib.h>

#include <fstream>
#include <random>
#include <thread>
#include <unordered_map>

#include "Bench.h"
#include "data/kelvo/KelvoDatabase.h"
#include "data/kelvo/KelvoInstance.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "support/Sandbox.h"

namespace TablesBench {

using namespace engine;
using namespace Ashgrove::Data::Core;
using namespace Ashgrove::Data::Core::Kelvo;
using Torvane::IO::Kelvo::KelvoDocument;
using Torvane::IO::Kelvo::Core::KelvoConstraint;
using Torvane::IO::Kelvo::Core::KelvoDataType;
namespace Gzip = Torvane::IO::Kelvo::Utilities::GzipUtilities;

constexpr int TableCount = 76;
constexpr int RowCount = 100'000;

// Fifteen columns, in the mix of types that the design tables have.
struct Record : DataModelBase {
  int Id = 0, Type = 0, Grade = 0, Level = 0, Price = 0, Target = 0, Flag = 0;
  float Value = 0, Rate = 0;
  std::string Name, Icon, Description, Quality, Cost, Unlock;
  DESCRIBED(Record)
};
DESCRIBE(Record) {
  using R = Record;
  type.Inherits<DataModelBase>()
      .Key<&R::Id>("Id")
      .Columns<&R::Type, &R::Grade, &R::Level, &R::Price, &R::Target, &R::Flag, &R::Value, &R::Rate, &R::Name, &R::Icon,
               &R::Description, &R::Quality, &R::Cost, &R::Unlock>();
}
using Table = KelvoTable<int, Record>;

std::string NameOf(int table) { return Format("Table{0}", table); }

class Tables : public KelvoDatabase {
 public:
  explicit Tables(const std::string& path) {
    SetDatabasePathType(DataPathType::Absolute);
    SetDatabaseName(path);
  }

  void Load() {
    const Task<> reading = ReadAllDataMT();
    while (!reading.IsDone()) {
      Workers::WaitUntilIdle();
      MainThread::Drain();
    }
    reading.Result();
  }

  std::array<Table, TableCount> All;

 private:
  std::vector<DataTableBase*> CollectTables() override {
    std::vector<DataTableBase*> tables;
    for (Table& table : All) {
      table.SetTableName(NameOf(tables.size()));
      tables.push_back(&table);
    }
    return tables;
  }
};

Args MakeCells(int id, std::mt19937& random) {
  const auto below = [&](int most) { return static_cast<int>(random() % most); };
  const auto words = [&](int count) {
    constexpr const char* known[] = {"攻击", "生命", "提高", "降低", "敌人", "伤害", "持续", "冲刺",
                                     "护盾", "能量", "武器", "芯片", "每次", "获得", "造成", "装甲"};
    std::string text;
    while (count-- > 0) text += known[below(16)];
    return text;
  };
  constexpr const char* qualities[] = {"白", "绿", "蓝", "紫", "橙", "红"};
  return {id,
          below(8),
          below(12),
          below(60),
          below(500) * 10,
          100000 + below(900),
          below(2),
          below(4000) / 4.0,
          below(100) / 100.0,
          words(2),
          Format("Icon_Item_{0}", id),
          words(below(14)),
          qualities[below(6)],
          Format("{0}:{1}", 122000 + below(20), below(200)),
          below(2) ? "" : Format("{0}|{1}", 1100 + below(40), 1100 + below(40))};
}

using Connection = std::unique_ptr<sqlite3, int (*)(sqlite3*)>;

Connection Open(const std::string& path) {
  sqlite3* connection = nullptr;
  sqlite3_open_v2(path.c_str(), &connection, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
  return {connection, &sqlite3_close};
}

// The same rows as a document and as a SQLite file.
struct Sample {
  Sample() {
    const Table model;
    const Connection connection = Open(SqlitePath);
    KelvoDocument document;
    std::mt19937 random(5);
    for (int number = 0; number < TableCount; ++number) {
      auto& table = document.AddTable(NameOf(number));
      std::string sql = "BEGIN; CREATE TABLE " + table.Name;
      for (const DataModelProperty& column : model.KnownProperties()) {
        const Kind kind = column.Type().Kind;
        const auto type = kind == Kind::Text    ? KelvoDataType::Text
                          : kind == Kind::Float ? KelvoDataType::Double
                                                : KelvoDataType::Int;
        table.AddColumn(column.NameMapping, {type, column.IsKey ? KelvoConstraint::Unique : KelvoConstraint::None});
        sql += column.IsKey ? "(Id INTEGER PRIMARY KEY" : Format(", {0} {1}", column.NameMapping, type);
      }
      for (int index = number; index < RowCount; index += TableCount) {
        auto& row = table.CreateRow();
        sql += Format("); INSERT INTO {0} VALUES(", table.Name);
        for (size_t i = 0; const engine::Value& cell : MakeCells(100'000 + index / TableCount, random)) {
          sql += Format(i ? ",'{0}'" : "{0}", cell);
          row.Set(model.KnownProperties()[i++].NameMapping, cell);
        }
      }
      sqlite3_exec(connection.get(), (sql + "); COMMIT").c_str(), nullptr, nullptr, nullptr);
      Blobs.push_back(table.GetBytes());
      Unpacked.push_back(Gzip::Decompress(Blobs.back()));
    }
    File = document.GetBytes();
    Content = Gzip::Decompress(File);
    Files::Write(DocumentPath, File);
  }

  TemporaryFolder Folder;
  std::string DocumentPath = Folder.Path() / "tables.klv";
  std::string SqlitePath = Folder.Path() / "tables.db";
  std::string File, Content;
  std::vector<std::string> Blobs, Unpacked;
};

// Into memory that is there already.
void Inflate(std::string& packed, std::string& unpacked) {
  z_stream stream{.next_in = reinterpret_cast<Bytef*>(packed.data()),
                  .avail_in = static_cast<uInt>(packed.size()),
                  .next_out = reinterpret_cast<Bytef*>(unpacked.data()),
                  .avail_out = static_cast<uInt>(unpacked.size())};
  inflateInit2(&stream, MAX_WBITS + 16);
  const int outcome = inflate(&stream, Z_FINISH);
  inflateEnd(&stream);
  if (outcome != Z_STREAM_END) throw std::runtime_error("zlib did not unpack the sample");
}

using PlainTable = std::unordered_map<int, std::shared_ptr<Record>>;

std::vector<PlainTable> ReadSqlite(const std::string& path) {
  const Connection connection = Open(path);
  std::vector<PlainTable> tables(TableCount);
  for (int number = 0; PlainTable & table : tables) {
    sqlite3_stmt* query = nullptr;
    sqlite3_prepare_v2(connection.get(), ("SELECT * FROM " + NameOf(number++)).c_str(), -1, &query, nullptr);
    while (sqlite3_step(query) == SQLITE_ROW) {
      auto row = std::make_shared<Record>();
      int column = 0;
      for (int* cell : {&row->Id, &row->Type, &row->Grade, &row->Level, &row->Price, &row->Target, &row->Flag})
        *cell = sqlite3_column_int(query, column++);
      for (float* cell : {&row->Value, &row->Rate}) *cell = static_cast<float>(sqlite3_column_double(query, column++));
      for (std::string* cell : {&row->Name, &row->Icon, &row->Description, &row->Quality, &row->Cost, &row->Unlock}) {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(query, column));
        cell->assign(text, sqlite3_column_bytes(query, column++));
      }
      table.emplace(row->Id, row);
    }
    sqlite3_finalize(query);
  }
  return tables;
}

void AssertSameRows(const Tables& ours, const std::vector<PlainTable>& theirs) {
  int rows = 0;
  for (int number = 0; number < TableCount; ++number) {
    for (const auto& [id, row] : theirs[number]) {
      const Record& own = *ours.All[number][id];
      rows += own.Price == row->Price && own.Rate == row->Rate && own.Description == row->Description &&
              own.Unlock == row->Unlock;
    }
  }
  if (rows != RowCount) throw std::runtime_error("the two readers disagree");
}

// A line of the process's status, in bytes.
double Status(std::string_view name) {
  std::ifstream status("/proc/self/status");
  for (std::string line; std::getline(status, line);) {
    if (line.starts_with(name)) return std::stod(line.substr(name.size())) * 1024;
  }
  throw std::runtime_error("the system does not tell the memory in use");
}

// By how much the resident memory rises at most while `run` runs.
double PeakMemoryOf(const std::function<void()>& run) {
  malloc_trim(0);
  if (!(std::ofstream("/proc/self/clear_refs") << "5" << std::flush))
    throw std::runtime_error("the peak cannot be reset");
  const double before = Status("VmRSS:");
  run();
  return Status("VmHWM:") - before;
}

// The allocator merges small freed blocks only at the next large request. Without one here, each side would be timed
// tidying up after the other.
template <class T>
void Discard(T& tables) {
  tables = T();
  bench::DoNotOptimize(std::string(64 << 10, '\0'));
}

BENCH(TablesLoad) {
  Sample sample;
  std::shared_ptr<Tables> ours;
  std::vector<PlainTable> theirs;
  const bench::Contender load{[&] { (ours = std::make_shared<Tables>(sample.DocumentPath))->Load(); },
                              [&] { Discard(ours); }};

  const double peak = PeakMemoryOf(load.Run);
  AssertSameRows(*ours, ReadSqlite(sample.SqlitePath));
  load.Tidy();

  const auto unpack = [&] {
    Inflate(sample.File, sample.Content);
    Workers::RunAll(TableCount, [&](size_t i) { Inflate(sample.Blobs[i], sample.Unpacked[i]); });
  };
  constexpr std::string_view what = "load 76 tables, 100,000 rows, 1.5 million cells";
  bench::Compare(what, load, "zlib alone, as many threads", {unpack}, bench::AtMost(2.5));
  bench::Compare(what, load, "SQLite, one connection",
                 {[&] { theirs = ReadSqlite(sample.SqlitePath); }, [&] { Discard(theirs); }}, bench::FasterBy(3));

  double unpacked = 0;
  for (const std::string& bytes : sample.Unpacked) unpacked += bytes.size();
  bench::Report("peak memory of that load", peak / 1e6, "the unpacked bytes", unpacked / 1e6, bench::AtMost(4), "MB");
}

BENCH(TablesGetInfo) {
  Table table;
  PlainTable plain;
  std::vector<int> ids;
  std::mt19937 random(5);
  // Ids come in runs, as designers number them.
  for (int i = 0; i < 10'000; ++i) {
    const int id = 100'001 + i / 50 * 1000 + i % 50;
    table.SetInfo(id, std::make_shared<Record>());
    plain.emplace(id, std::make_shared<Record>());
    ids.push_back(id);
  }
  std::ranges::shuffle(ids, random);
  const auto ours = [&] {
    for (const int id : ids) bench::DoNotOptimize(table.GetInfo(id).get());
  };
  const auto theirs = [&] {
    for (const int id : ids) bench::DoNotOptimize(plain.find(id)->second.get());
  };
  bench::Compare("GetInfo of each of 10,000 rows", {ours}, "std::unordered_map::find", {theirs}, bench::AtMost(1.5));
}

}  // namespace TablesBench
