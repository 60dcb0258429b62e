#pragma once
#include "data/store/sqlite/ColumnValue.h"
#include "data/store/sqlite/QueryResult.h"
#include "data/store/sqlite/SqliteInstance.h"
#include "data/store/sqlite/driver/SqliteCommand.h"
#include "data/table/model/DataAttributes.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Data::Core::Sqlite {

// The open SQLite files, one shared connection for each, and statements on them.
//
// Failures are silent: they give none, or `Failed` in place of a count. Statements run on the calling thread, so the
// tasks are done at once.
class DatabaseInter : public Common::Singleton::DCLSingletonBase<DatabaseInter> {
 public:
  using Connection = engine::Shared<SqliteConnection>;
  using Reader = engine::Shared<SqliteReader>;
  using Texts = std::vector<std::string>;
  // A connection, or a text that stands for one.
  using Target = std::variant<Connection, std::string>;

  static constexpr int Failed = -65535;

  // Opens the file, or counts one more user of it. A rooted name may lie anywhere.
  engine::Shared<SqliteInstance> Connect(const std::string& database, DataPathType pathType);
  // One user leaves; the last one closes the file.
  void Close(const std::string& database, DataPathType pathType);
  void Close(const engine::Shared<SqliteInstance>& instance);
  Connection GetOpenedDatabase(const std::string& fullPath) const;

  SqliteCommand SetCommand(std::string text, Texts values = {}) const { return {std::move(text), std::move(values)}; }

  // Here a text is the full path of a file that is open.
  Reader ExecuteReader(const Target& target, const std::string& text);
  int ExecuteNonQuery(const Target& target, const std::string& text);
  engine::Task<Reader> ExecuteReaderAsync(const Target& target, const std::string& text);
  engine::Task<int> ExecuteNonQueryAsync(const Target& target, const std::string& text);

  // Here a text names a file of the local data folder; each call connects to it and never leaves.
  engine::Task<Reader> DoSelectAsync(const Target& target, const std::string& table, const ColumnValue& condition,
                                     const Texts& columns);
  engine::Task<Reader> DoSelectAllAsync(const Target& target, const std::string& table);
  engine::Task<Reader> DoInsertColumnAsync(const Target& target, const std::string& table, const Texts& columns,
                                           const Texts& values);
  engine::Task<Reader> DoInsertAsync(const Target& target, const std::string& table, const Texts& values);
  engine::Task<Reader> DoUpdateAsync(const Target& target, const std::string& table,
                                     const std::vector<ColumnValue>& assignments, const ColumnValue& condition);
  engine::Task<Reader> DoDeleteAsync(const Target& target, const std::string& table, const ColumnValue& condition);
  engine::Task<Reader> DoDeleteAllAsync(const Target& target, const std::string& table);

  // Both release the reader, and throw without one.
  engine::Shared<QueryResult> ReadQuery(const Reader& reader) const;
  engine::Shared<QueryResult> ReadQueryAsync(const Reader& reader) const;

 private:
  Connection Opened(const Target& target) const;
  engine::Task<Reader> ConnectAndRun(const Target& target, std::string text, Texts values = {});

  engine::Dictionary<std::string, engine::Shared<SqliteInstance>> open_;  // by full path

  DESCRIBED(DatabaseInter)
};

}  // namespace Ashgrove::Data::Core::Sqlite
