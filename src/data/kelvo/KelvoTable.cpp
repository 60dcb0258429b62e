#include "data/kelvo/KelvoTable.h"

#include "data/kelvo/KelvoInstance.h"
#include "data/kelvo/RowTransfer.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core::Kelvo {
namespace {

// Workers get copies of all they need, so a table may be gone before its job is done.
Task<std::vector<DataEntry>> ReadInBackground(Shared<KelvoInstance> instance, std::string name, RowMapping mapping) {
  return instance->Jobs.Run([=, document = instance->Document] { return ReadRows(document->Get(name), mapping); });
}

}  // namespace

Task<> KelvoTableBase::ReadData(Shared<KelvoInstance> instance) {
  const auto life = Watch();
  const auto reading = ReadInBackground(instance, TableName(), Mapping());
  const std::vector<DataEntry> rows = co_await reading;
  if (!life.expired()) StoreRows(rows);
}

void KelvoTableBase::ReadNow(const KelvoInstance& instance) {
  StoreRows(ReadRows(instance.Get(TableName()), Mapping()));
}

Task<> KelvoTableBase::ApplyData(Shared<KelvoInstance> instance) {
  return instance->Jobs.Run([document = instance->Document, name = TableName(), mapping = Mapping(),
                             rows = CellsOf(*Entries(), Mapping())] { WriteRows(rows, mapping, document->Get(name)); });
}

Task<> KelvoTableBase::SaveData(Shared<KelvoInstance> instance) {
  co_await ApplyData(instance);
  co_await instance->Save();
}

Task<> KelvoTableBase::Flush(Shared<KelvoInstance>) { throw std::runtime_error("Kelvo does not support data flush."); }

DESCRIBE(KelvoTableBase) {
  type.Inherits<DataTableBase>()
      .Methods<&KelvoTableBase::ReadData, &KelvoTableBase::ApplyData, &KelvoTableBase::SaveData,
               &KelvoTableBase::Flush>();
}

}  // namespace Ashgrove::Data::Core::Kelvo
