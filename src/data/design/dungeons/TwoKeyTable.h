#pragma once
#include <map>

#include "data/design/DuplicateRow.h"
#include "engine/base/text/Format.h"

namespace Vantrel::Data::Table {

// Scripts know it as TwoKeyTable.Ids.
struct TwoKeyIds {
  int k1 = 0, k2 = 0;

  auto operator<=>(const TwoKeyIds&) const = default;

  DESCRIBED(TwoKeyIds)
};

// A table whose rows are also found by a pair of values.
template <class Key, class Data>
class TwoKeyTable : public KelvoTable<Key, Data> {
 public:
  using Ids = TwoKeyIds;

  // Throws when no row has the pair.
  engine::Shared<Data> Get(int k1, int k2) {
    const auto found = MapIdsToId().find({k1, k2});
    if (found == keys_.end()) throw std::runtime_error(engine::Format("表中不包含键1{0}键2{1}对应的行数据！", k1, k2));
    return this->GetInfo(found->second);
  }

  // Built on first use.
  std::map<Ids, Key>& MapIdsToId() {
    if (keys_.empty()) Init();
    return keys_;
  }

  // Throws DuplicateRow at the second row with the same pair; those before it stay.
  void Init() {
    for (const engine::Shared<Data>& row : *this) {
      if (!keys_.insert(InitIds(*row)).second) throw DuplicateRow(*this, *row);
    }
  }

  // A row's pair and its key.
  virtual std::pair<Ids, Key> InitIds(const Data& row) const = 0;

  template <class T>
  static void DescribeInherited(engine::TypeBuilder<T>& type) {
    type.template Properties<&TwoKeyTable::MapIdsToId>().template Methods<&TwoKeyTable::Get, &TwoKeyTable::Init>();
  }

 private:
  std::map<Ids, Key> keys_;
};

}  // namespace Vantrel::Data::Table
