#pragma once
#include <mutex>

#include "data/table/model/RowMapping.h"
#include "engine/base/Dictionary.h"

namespace Ashgrove::Data::Core {

DESCRIBED_ENUM(DataChangeType, Insert, Remove, Modify);

// The part of a DataDictionary that needs no template, as back-ends and scripts see it.
//
// Any threads may change and walk it at once. A look-up takes no lock, so it must not run beside a change.
class DataDictionaryBase : public engine::Polymorphic {
 public:
  using Snapshot = std::shared_ptr<const std::vector<DataEntry>>;

  engine::Callback<DataChangeType, engine::Value> onValueChanged;

  ~DataDictionaryBase() override;

  const engine::TypeInfo& KeyType() const { return keyType_; }
  int Count() const;
  // In ascending key order; later changes leave it as it is.
  Snapshot Entries() const;

  engine::Shared<DataModelBase> FindRow(const DataKey& key) const;
  // Throws InvalidCast for a row of another class.
  virtual DataChangeType SetRow(const DataKey& key, const engine::Shared<DataModelBase>& row, bool notify);
  virtual void RemoveRow(const DataKey& key) { TakeRow(key); }
  // Removes every row, without a word to anybody.
  void ResetInfo();

 protected:
  DataDictionaryBase(const engine::TypeInfo& keyType, const engine::TypeInfo& rowType);

  // Rows stand in numbered slots. Slot 0 is always empty.
  uint32_t SlotOf(int64_t key) const { return numberSlots_.ValueOr(key); }
  uint32_t SlotOf(const std::string& key) const { return textSlots_.ValueOr(key); }
  virtual engine::Shared<DataModelBase> RowAt(uint32_t slot) const = 0;
  virtual void SetRowAt(uint32_t slot, const engine::Shared<DataModelBase>& row) = 0;
  virtual void SetSlotCount(size_t count) = 0;

  // Like SetRow without notices, for many rows of the right class.
  void PutAll(const std::vector<DataEntry>& entries);
  // Removes a row and gives it; none for an absent key.
  engine::Shared<DataModelBase> TakeRow(const DataKey& key);

 private:
  uint32_t SlotOfAny(const DataKey& key) const;
  DataChangeType Put(const DataKey& key, const engine::Shared<DataModelBase>& row);
  void AddSlots(size_t count);

  const engine::TypeInfo& keyType_;
  const engine::TypeInfo& rowType_;
  engine::Dictionary<int64_t, uint32_t> numberSlots_;
  engine::Dictionary<std::string, uint32_t> textSlots_;
  std::vector<uint32_t> freeSlots_;
  uint32_t slotCount_ = 1;
  mutable std::mutex mutex_;
  mutable Snapshot snapshot_;

  DESCRIBED(DataDictionaryBase)
};

// Rows by key, which is an integer or a std::string. It is walked in ascending key order:
//
//   for (const Shared<ItemData>& item : items) ...
template <class TKey, class TVal, class Base = DataDictionaryBase>
class DataDictionary : public Base {
 public:
  using Row = engine::Shared<TVal>;

  // Walks the rows that were there when it was made.
  class Iterator {
   public:
    explicit Iterator(DataDictionaryBase::Snapshot entries) : entries_(std::move(entries)) {}
    Row operator*() const { return Typed((*entries_)[index_].Row); }
    void operator++() { ++index_; }
    bool operator==(std::default_sentinel_t) const { return index_ == entries_->size(); }

   private:
    DataDictionaryBase::Snapshot entries_;
    size_t index_ = 0;
  };

  DataDictionary() : DataDictionary(engine::TypeOf<TKey>(), TVal::StaticType()) {}

  // None for an absent key. The reference holds until the next change; copy it to keep the row.
  const Row& GetInfo(const TKey& key) const { return rows_[this->SlotOf(key)]; }
  const Row& operator[](const TKey& key) const { return GetInfo(key); }
  bool CheckKey(const TKey& key) const { return this->SlotOf(key) != 0; }

  DataChangeType SetInfo(const TKey& key, const Row& row, bool notify = true) { return this->SetRow(key, row, notify); }
  void RemoveInfo(const TKey& key) { this->RemoveRow(key); }

  engine::Dictionary<TKey, Row> GetAllInfo() const {
    using Stored = std::conditional_t<std::is_integral_v<TKey>, int64_t, std::string>;
    engine::Dictionary<TKey, Row> all;
    for (const auto entries = this->Entries(); const DataEntry& entry : *entries) {
      all.Add(static_cast<TKey>(std::get<Stored>(entry.Key)), Typed(entry.Row));
    }
    return all;
  }

  Iterator begin() const { return Iterator(this->Entries()); }
  std::default_sentinel_t end() const { return {}; }

  // The first row for which `matches(const TVal&)` is true, or none.
  template <class F>
  Row FindFirst(F matches) const {
    for (const auto entries = this->Entries(); const DataEntry& entry : *entries) {
      if (entry.Row && matches(static_cast<const TVal&>(*entry.Row))) return Typed(entry.Row);
    }
    return nullptr;
  }
  template <class F>
  std::vector<Row> FindAll(F matches) const {
    std::vector<Row> found;
    for (Row row : *this) {
      if (row && matches(*row)) found.push_back(std::move(row));
    }
    return found;
  }

 protected:
  template <class... Arguments>
  explicit DataDictionary(const engine::TypeInfo& keyType, const Arguments&... arguments)
      : Base(keyType, arguments...) {}

 private:
  static Row Typed(const engine::Shared<DataModelBase>& row) { return Row(row, static_cast<TVal*>(row.get())); }

  engine::Shared<DataModelBase> RowAt(uint32_t slot) const final { return rows_[slot]; }
  void SetRowAt(uint32_t slot, const engine::Shared<DataModelBase>& row) final { rows_[slot] = Typed(row); }
  void SetSlotCount(size_t count) final { rows_.resize(count); }

  std::vector<Row> rows_ = std::vector<Row>(1);
};

}  // namespace Ashgrove::Data::Core
