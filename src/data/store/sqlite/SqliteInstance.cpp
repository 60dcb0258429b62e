#include "data/store/sqlite/SqliteInstance.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::Data::Core::Sqlite {

void SqliteInstance::Dispose() {
  if (Connection) std::exchange(Connection, nullptr)->Close();
}

DESCRIBE(SqliteInstance) {
  type.State<&SqliteInstance::Connection, &SqliteInstance::UserCount>()
      .Methods<&SqliteInstance::AddUser, &SqliteInstance::RemoveUser, &SqliteInstance::Dispose>();
}

}  // namespace Ashgrove::Data::Core::Sqlite
