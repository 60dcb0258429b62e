#include "data/store/sqlite/ColumnValue.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::Data::Core::Sqlite {

DESCRIBE(ColumnValue) { type.Fields<&ColumnValue::Column, &ColumnValue::Value>(); }

}  // namespace Ashgrove::Data::Core::Sqlite
