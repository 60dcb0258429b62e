#pragma once
#include "data/table/Database.h"

namespace Ashgrove::Data::Core {

namespace Kelvo {
class KelvoInstance;
}
using IKelvoIO = IDatabaseIO<Kelvo::KelvoInstance>;

namespace Kelvo {

// Fills a table from the document table of its name. Columns match by their exact names: one that the document lacks
// leaves the property as it was made, one that no property maps is ignored.
class KelvoTableBase : public DataTableBase, public IKelvoIO {
 public:
  // Adds the document's rows; a later one with the same key wins. A read that fails adds none.
  engine::Task<> ReadData(engine::Shared<KelvoInstance> instance) override;
  // The same on the calling thread.
  void ReadNow(const KelvoInstance& instance);
  // Replaces the rows of the document table, which must have all the columns, in memory.
  engine::Task<> ApplyData(engine::Shared<KelvoInstance> instance) override;
  // Applies, then rewrites the whole file.
  engine::Task<> SaveData(engine::Shared<KelvoInstance> instance) override;
  // Always throws.
  engine::Task<> Flush(engine::Shared<KelvoInstance> instance) override;

 protected:
  using DataTableBase::DataTableBase;

  DESCRIBED(KelvoTableBase)
};

// DESCRIBE(ArmorTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Armor"}); }
template <class TKey, class TVal>
using KelvoTable = DataTable<TKey, TVal, KelvoTableBase>;

}  // namespace Kelvo
}  // namespace Ashgrove::Data::Core
