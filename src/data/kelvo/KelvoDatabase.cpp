#include "data/kelvo/KelvoDatabase.h"

#include <map>
#include <numeric>
#include <set>
#include <thread>

#include "data/kelvo/KelvoInstance.h"
#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Data::Core::Kelvo {
namespace {

// A column that is missing or misspelt leaves its field as it was made in every row. Several tables may read one
// document table.
void WarnOfWrongColumns(const KelvoInstance& document, const std::vector<KelvoTableBase*>& tables) {
  std::map<std::string, std::set<std::string>> read;
  for (const KelvoTableBase* table : tables) {
    for (const DataModelProperty& property : table->KnownProperties())
      read[table->TableName()].insert(property.NameMapping);
  }
  for (const auto& [name, columns] : read) {
    const auto& table = document.Get(name);
    for (const auto& [column, metadata] : table.Columns()) {
      if (!columns.contains(column)) Log::Warning("No field reads the column {0} of the table {1}.", column, name);
    }
    for (const std::string& column : columns) {
      if (!table.TryGetColumn(column)) Log::Warning("The table {1} has no column {0}.", column, name);
    }
  }
}

}  // namespace

std::vector<size_t> KelvoDatabase::BatchSizes(size_t tables, size_t processors) {
  std::vector<size_t> sizes(std::max<size_t>(processors, 2) - 1);
  const size_t most = (tables + sizes.size() - 1) / sizes.size();
  for (size_t& size : sizes) {
    size = std::min(most, tables);
    tables -= size;
  }
  return sizes;
}

Task<Shared<KelvoInstance>> KelvoDatabase::ReadDocument() {
  const std::string path = FullPath();
  const Shared<KelvoInstance> document = document_ = Share(KelvoInstance());
  co_await document->Read(path);
  co_return document;
}

Task<> KelvoDatabase::ReadAllData() {
  const std::vector<KelvoTableBase*> tables = ListTables();
  const Shared<KelvoInstance> document = co_await ReadDocument();
  try {
    for (KelvoTableBase* table : tables) co_await table->ReadData(document);
    WarnOfWrongColumns(*document, tables);
  } catch (const std::exception& error) {
    throw Exceptions::DatabaseIOException(DatabaseName(), error);
  }
}

Task<> KelvoDatabase::ReadAllDataMT() {
  const std::vector<KelvoTableBase*> tables = ListTables();
  const Shared<KelvoInstance> document = co_await ReadDocument();
  const std::vector<size_t> sizes = BatchSizes(tables.size(), std::thread::hardware_concurrency());
  try {
    Workers::RunAll(sizes.size(), [&](size_t batch) {
      const size_t first = std::accumulate(sizes.begin(), sizes.begin() + batch, size_t{0});
      for (size_t i = first; i < first + sizes[batch]; ++i) tables[i]->ReadNow(*document);
    });
    WarnOfWrongColumns(*document, tables);
  } catch (const std::exception& error) {
    throw Exceptions::DatabaseIOException(DatabaseName(), error);
  }
}

DESCRIBE(KelvoDatabase) {
  type.Inherits<Database>().Methods<&KelvoDatabase::ReadAllData, &KelvoDatabase::ReadAllDataMT>();
}

}  // namespace Ashgrove::Data::Core::Kelvo
