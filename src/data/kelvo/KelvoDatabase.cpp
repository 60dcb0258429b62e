#include "data/kelvo/KelvoDatabase.h"

#include <numeric>
#include <thread>

#include "data/kelvo/KelvoInstance.h"
#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Data::Core::Kelvo {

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
  } catch (const std::exception& error) {
    throw Exceptions::DatabaseIOException(DatabaseName(), error);
  }
}

DESCRIBE(KelvoDatabase) {
  type.Inherits<Database>().Methods<&KelvoDatabase::ReadAllData, &KelvoDatabase::ReadAllDataMT>();
}

}  // namespace Ashgrove::Data::Core::Kelvo
