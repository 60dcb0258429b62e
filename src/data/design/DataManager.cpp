#include "data/design/DataManager.h"

#include <chrono>

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data {

Task<> DataManager::AutoReader(Callback<>) {
  const Ref<DataManager> manager = I();
  if (!manager->reading_.IsValid() || manager->reading_.HasFailed()) manager->reading_ = manager->Read();
  return manager->reading_;
}

Task<> DataManager::Read() {
  const auto start = std::chrono::steady_clock::now();
  const Shared<VantrelData> database = LocalData = std::make_shared<VantrelData>();
  co_await database->ReadAllDataMT();

  int rows = 0;
  for (const auto* table : database->ListTables()) rows += table->Count();
  const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
  Log::Info("Design data: {0} tables with {1} rows read in {2:F1} ms", database->ListTables().size(), rows,
            time.count());
}

DESCRIBE(DataManager) { type.State<&DataManager::LocalData>().Methods<&DataManager::AutoReader>().Defaults({nullptr}); }

}  // namespace Vantrel::Data
