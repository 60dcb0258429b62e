#include "data/store/sqlite/QueryResult.h"

#include "data/store/sqlite/driver/SqliteCommand.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core::Sqlite {

QueryResult::QueryResult(const Shared<SqliteReader>& reader, bool /*async*/) {
  try {
    Set(reader);
  } catch (...) {
    reader->Dispose();
    throw;
  }
  reader->Dispose();
}

void QueryResult::Set(const Shared<SqliteReader>& reader) {
  if (!reader) return;
  ResultList.clear();
  ResultDictionary.Clear();
  ColumnNames = Share(GetColumnNames(reader));
  while (reader->Read()) {
    ResultList.push_back(Share(DataRow(ColumnNames, reader->Cells())));
    ResultDictionary.Add(reader->Cells().front(), ResultList.back());
  }
}

Task<> QueryResult::SetAsync(Shared<SqliteReader> reader) { co_return Set(reader); }

std::vector<std::string> QueryResult::GetColumnNames(const Shared<SqliteReader>& reader) {
  return reader->ColumnNames();
}

std::string QueryResult::Cell(int row, int cell) const {
  const Row found = (*this)[row];
  return found && cell < found->Count() ? (*found)[cell] : std::string();
}

Optional<std::string> QueryResult::GetByName(int row, const std::string& column) const {
  const Row found = (*this)[row];
  return found ? (*found)[column] : std::nullopt;
}

void QueryResult::ForEach(const Callback<Row>& action) const {
  for (const Row& row : std::vector(ResultList)) action(row);
}

void QueryResult::Dispose() {
  for (const Row& row : ResultList) row->Dispose();
  ResultList.clear();
  ResultDictionary.Clear();
}

DESCRIBE(QueryResult) {
  using Self = QueryResult;
  type.Constructor<Shared<SqliteReader>, bool>()
      .State<&Self::ResultList, &Self::ResultDictionary, &Self::ColumnNames>()
      .Properties<&Self::Count, &Self::Current>()
      .Method<Overload<Row(int) const>(&Self::operator[])>("Indexer")
      .Method<Overload<Row(const std::string&) const>(&Self::operator[])>("Indexer")
      .Method<&Self::Cell>("Indexer")
      .Method<&Self::GetByName>("Indexer")
      .Methods<&Self::Set, &Self::SetAsync, &Self::GetColumnNames, &Self::GetByName, &Self::ForEach,
               &Self::GetEnumerator, &Self::MoveNext, &Self::Reset, &Self::Dispose>();
}

}  // namespace Ashgrove::Data::Core::Sqlite
