#include "net/game/messages/rewards/StoreMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(Transaction) {
  type.Inherits<QuilletSerializable>()
      .Message(13802)
      .Fields<&Transaction::Id, &Transaction::StoreId, &Transaction::Count>();
}

DESCRIBE(StoreState) {
  type.Inherits<QuilletSerializable>()
      .Message(13801)
      .Fields<&StoreState::Id, &StoreState::NextAutoRefreshTime, &StoreState::SelfRefreshCount,
              &StoreState::Transactions, &StoreState::TransactionIds>();
}

DESCRIBE(Store) { type.Inherits<QuilletSerializable>().Message(13800).Fields<&Store::StoreStates>(); }

DESCRIBE(GetStoreState) { type.Inherits<QuilletSerializable>().Message(13805).Fields<&GetStoreState::StoreId>(); }

DESCRIBE(RefreshStore) { type.Inherits<QuilletSerializable>().Message(13804).Fields<&RefreshStore::StoreId>(); }

DESCRIBE(Trade) {
  type.Inherits<QuilletSerializable>().Message(13803).Fields<&Trade::StoreId, &Trade::TransactionId, &Trade::Count>();
}

}  // namespace Internet::Data
