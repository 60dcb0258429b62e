#pragma once
#include "data/table/Database.h"

namespace Ashgrove::Data::Core {

namespace Json {
class JsonInstance;

inline namespace Attribute {
// Keeps a row's stored field out of the file: type.Fields<&Score::Cache>().With(JsonIgnore{}).
struct JsonIgnore {};
}  // namespace Attribute
}  // namespace Json

using IJsonIO = IDatabaseIO<Json::JsonInstance>;

namespace Kelvo {

// The rows of the root member of its name: an array of objects, whose members are named like the row's stored fields.
class JsonTableBase : public DataTableBase, public IJsonIO {
 public:
  // Adds the document's rows; a later one with the same key wins. Those before a failure stay.
  engine::Task<> ReadData(engine::Shared<Json::JsonInstance> instance) override;
  // Replaces the member, in memory, by the rows as they are now.
  engine::Task<> ApplyData(engine::Shared<Json::JsonInstance> instance) override;
  // Applies, then rewrites the whole file.
  engine::Task<> SaveData(engine::Shared<Json::JsonInstance> instance) override;
  // Always throws.
  engine::Task<> Flush(engine::Shared<Json::JsonInstance> instance) override;

 protected:
  using DataTableBase::DataTableBase;

  DESCRIBED(JsonTableBase)
};

// DESCRIBE(ScoreTable) { type.Inherits<JsonTableBase>().Attribute(DataTableAttribute{"Scores"}); }
template <class TKey, class TVal>
using JsonTable = DataTable<TKey, TVal, JsonTableBase>;

}  // namespace Kelvo
}  // namespace Ashgrove::Data::Core
