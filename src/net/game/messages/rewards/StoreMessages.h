#pragma once
#include "net/game/messages/Fields.h"

namespace Internet::Data {

// One offer of a store.
struct Transaction : QuilletSerializable {
  int32_t Id = 0;
  int32_t StoreId = 0;
  int32_t Count = 0;

  DESCRIBED(Transaction)
};

struct StoreState : QuilletSerializable {
  int32_t Id = 0;
  DateTime NextAutoRefreshTime;
  int32_t SelfRefreshCount = 0;                      // refreshes by the player
  MapOf<int32_t, Shared<Transaction>> Transactions;  // by id
  ListOf<int32_t> TransactionIds;

  DESCRIBED(StoreState)
};

struct Store : QuilletSerializable {
  MapOf<int32_t, Shared<StoreState>> StoreStates;  // by store id

  DESCRIBED(Store)
};

struct GetStoreState : QuilletSerializable {
  int32_t StoreId = 0;

  DESCRIBED(GetStoreState)
};

struct RefreshStore : QuilletSerializable {
  int32_t StoreId = 0;

  DESCRIBED(RefreshStore)
};

// Buys an offer.
struct Trade : QuilletSerializable {
  int32_t StoreId = 0;
  int32_t TransactionId = 0;
  int32_t Count = 0;

  DESCRIBED(Trade)
};

}  // namespace Internet::Data
