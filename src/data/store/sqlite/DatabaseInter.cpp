#include "data/store/sqlite/DatabaseInter.h"

#include "data/store/sqlite/driver/Sql.h"
#include "data/table/helper/DataPathHelper.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core::Sqlite {
namespace {

using Helper::DataPathHelper::GetDataPath;
using Reader = DatabaseInter::Reader;

template <class F, class R = std::invoke_result_t<F>>
R Silently(F attempt, R failure = {}) {
  try {
    return attempt();
  } catch (const std::exception&) {
    return failure;
  }
}

Reader ReaderOf(const SqliteCommand& command) {
  return Silently([&] { return command.ExecuteReader(); });
}

template <class T>
Task<T> Done(T result) {
  co_return result;
}

}  // namespace

Shared<SqliteInstance> DatabaseInter::Connect(const std::string& database, DataPathType pathType) {
  return Silently([&] {
    const std::string path = GetDataPath(pathType, database);
    if (const Shared<SqliteInstance> shared = open_.ValueOr(path)) {
      shared->AddUser();
      return shared;
    }
    return open_.Add(path, Share(SqliteInstance{std::make_shared<SqliteConnection>(path)}));
  });
}

void DatabaseInter::Close(const std::string& database, DataPathType pathType) {
  const std::string path = GetDataPath(pathType, database);
  const Shared<SqliteInstance> instance = open_.ValueOr(path);
  if (!instance) return Log::Error("Database {0} not found", path);
  if (instance->UserCount > 1) return void(instance->RemoveUser());
  if (instance->Connection) instance->Connection->Close();
  open_.Remove(path);
}

void DatabaseInter::Close(const Shared<SqliteInstance>& instance) {
  const auto entry = std::ranges::find_if(open_, [&](const auto& one) { return one.second.get() == instance.get(); });
  if (entry == open_.end()) {
    Log::Info("Database not found");
  } else if (instance->UserCount > 1) {
    return void(instance->RemoveUser());
  } else {
    open_.Remove(std::string(entry->first));
  }
  if (instance) instance->Dispose();
}

DatabaseInter::Connection DatabaseInter::GetOpenedDatabase(const std::string& fullPath) const {
  const Shared<SqliteInstance> instance = open_.ValueOr(fullPath);
  return instance ? instance->Connection : nullptr;
}

DatabaseInter::Connection DatabaseInter::Opened(const Target& target) const {
  const auto* path = std::get_if<std::string>(&target);
  return path ? GetOpenedDatabase(*path) : std::get<Connection>(target);
}

Reader DatabaseInter::ExecuteReader(const Target& target, const std::string& text) {
  return ReaderOf({text, {}, Opened(target)});
}

int DatabaseInter::ExecuteNonQuery(const Target& target, const std::string& text) {
  return Silently([&] { return Opened(target)->Execute(text); }, Failed);
}

Task<Reader> DatabaseInter::ExecuteReaderAsync(const Target& target, const std::string& text) {
  return Done(ExecuteReader(target, text));
}

Task<int> DatabaseInter::ExecuteNonQueryAsync(const Target& target, const std::string& text) {
  return Done(ExecuteNonQuery(target, text));
}

Task<Reader> DatabaseInter::ConnectAndRun(const Target& target, std::string text, Texts values) {
  SqliteCommand command = SetCommand(std::move(text), std::move(values));
  if (const auto* connection = std::get_if<Connection>(&target)) {
    command.Connection = *connection;
  } else if (const auto instance = Connect(std::get<std::string>(target), DataPathType::LocalDataPath)) {
    command.Connection = instance->Connection;
  }
  return Done(ReaderOf(command));
}

Task<Reader> DatabaseInter::DoSelectAsync(const Target& target, const std::string& table, const ColumnValue& condition,
                                          const Texts& columns) {
  return ConnectAndRun(target, Sql::Select(table, columns) + Sql::Where(condition.Column), {condition.Value});
}

Task<Reader> DatabaseInter::DoSelectAllAsync(const Target& target, const std::string& table) {
  return ConnectAndRun(target, Sql::Select(table));
}

Task<Reader> DatabaseInter::DoInsertColumnAsync(const Target& target, const std::string& table, const Texts& columns,
                                                const Texts& values) {
  return ConnectAndRun(target, Sql::Insert(table, columns, values.size()), values);
}

Task<Reader> DatabaseInter::DoInsertAsync(const Target& target, const std::string& table, const Texts& values) {
  return ConnectAndRun(target, Sql::Insert(table, values.size()), values);
}

Task<Reader> DatabaseInter::DoUpdateAsync(const Target& target, const std::string& table,
                                          const std::vector<ColumnValue>& assignments, const ColumnValue& condition) {
  Texts columns, values;
  for (const ColumnValue& assignment : assignments) {
    columns.push_back(assignment.Column);
    values.push_back(assignment.Value);
  }
  values.push_back(condition.Value);
  return ConnectAndRun(target, Sql::Update(table, columns) + Sql::Where(condition.Column), std::move(values));
}

Task<Reader> DatabaseInter::DoDeleteAsync(const Target& target, const std::string& table,
                                          const ColumnValue& condition) {
  return ConnectAndRun(target, Sql::Delete(table) + Sql::Where(condition.Column), {condition.Value});
}

Task<Reader> DatabaseInter::DoDeleteAllAsync(const Target& target, const std::string& table) {
  return ConnectAndRun(target, Sql::Delete(table));
}

Shared<QueryResult> DatabaseInter::ReadQuery(const Reader& reader) const { return Share(QueryResult(reader, false)); }

Shared<QueryResult> DatabaseInter::ReadQueryAsync(const Reader& reader) const {
  return Share(QueryResult(reader, true));
}

namespace {

// Scripts give a target as a text, a connection, an instance or nil.
DatabaseInter::Target TargetOf(const Value& value) {
  if (const auto* text = value.Find<std::string>()) return *text;
  const auto instance = value.TryAs<Shared<SqliteInstance>>();
  return instance && *instance ? (*instance)->Connection : value.As<DatabaseInter::Connection>();
}

template <auto Method, class Signature = decltype(Method)>
struct ForScripts;

template <auto Method, class R, class... Parameters>
struct ForScripts<Method, R (DatabaseInter::*)(const DatabaseInter::Target&, Parameters...)> {
  static R Call(DatabaseInter& self, const Value& target, Parameters... arguments) {
    return (self.*Method)(TargetOf(target), arguments...);
  }
};

}  // namespace

DESCRIBE(DatabaseInter) {
  using Self = DatabaseInter;
  type.Methods<&Self::Connect, &Self::GetOpenedDatabase, &Self::ReadQuery, &Self::ReadQueryAsync, &Self::SetCommand>()
      .Defaults({Texts()})
      .Method<Overload<void(const std::string&, DataPathType)>(&Self::Close)>("Close")
      .Method<Overload<void(const Shared<SqliteInstance>&)>(&Self::Close)>("Close");
}

DESCRIBE_NAMESPACE(Ashgrove::Data::Core::Sqlite::Statements) {
  using Self = DatabaseInter;
  type.Extension<&ForScripts<&Self::ExecuteReader>::Call>("ExecuteReader")
      .Extension<&ForScripts<&Self::ExecuteNonQuery>::Call>("ExecuteNonQuery")
      .Extension<&ForScripts<&Self::ExecuteReaderAsync>::Call>("ExecuteReaderAsync")
      .Extension<&ForScripts<&Self::ExecuteNonQueryAsync>::Call>("ExecuteNonQueryAsync")
      .Extension<&ForScripts<&Self::DoSelectAsync>::Call>("DoSelectAsync")
      .Extension<&ForScripts<&Self::DoSelectAllAsync>::Call>("DoSelectAllAsync")
      .Extension<&ForScripts<&Self::DoInsertColumnAsync>::Call>("DoInsertColumnAsync")
      .Extension<&ForScripts<&Self::DoInsertAsync>::Call>("DoInsertAsync")
      .Extension<&ForScripts<&Self::DoUpdateAsync>::Call>("DoUpdateAsync")
      .Extension<&ForScripts<&Self::DoDeleteAsync>::Call>("DoDeleteAsync")
      .Extension<&ForScripts<&Self::DoDeleteAllAsync>::Call>("DoDeleteAllAsync");
}

}  // namespace Ashgrove::Data::Core::Sqlite
