#pragma once
#include <map>

#include "data/design/DuplicateRow.h"
#include "engine/base/text/Format.h"

namespace Vantrel::Data::Table {

// A table whose rows are also found by a pair of values.
template <class K1, class K2, class Key, class Data>
class TwoKeyTable : public KelvoTable<Key, Data> {
 public:
  struct Ids {
    K1 k1;
    K2 k2;

    auto operator<=>(const Ids&) const = default;
  };

  // Throws when no row has the pair.
  engine::Shared<Data> Get(K1 k1, K2 k2) {
    const auto found = MapIdsToId().find({k1, k2});
    if (found == keys_.end()) throw std::runtime_error(engine::Format("表中不包含键1{0}键2{1}对应的行数据！", k1, k2));
    return this->GetInfo(found->second);
  }

  // Built on first use.
  const std::map<Ids, Key>& MapIdsToId() {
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
    type.template Methods<&TwoKeyTable::Get, &TwoKeyTable::Init>();
  }

 private:
  std::map<Ids, Key> keys_;
};

}  // namespace Vantrel::Data::Table
