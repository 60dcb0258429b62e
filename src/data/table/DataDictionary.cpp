#include "data/table/DataDictionary.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core {

DataDictionaryBase::DataDictionaryBase(const TypeInfo& keyType, const TypeInfo& rowType)
    : keyType_(keyType), rowType_(rowType) {}

DataDictionaryBase::~DataDictionaryBase() = default;

int DataDictionaryBase::Count() const {
  const std::lock_guard lock(mutex_);
  return static_cast<int>(numberSlots_.size() + textSlots_.size());
}

DataDictionaryBase::Snapshot DataDictionaryBase::Entries() const {
  const std::lock_guard lock(mutex_);
  if (!snapshot_) {
    std::vector<DataEntry> entries;
    entries.reserve(numberSlots_.size() + textSlots_.size());
    for (const auto& [key, slot] : numberSlots_) entries.push_back({key, RowAt(slot)});
    for (const auto& [key, slot] : textSlots_) entries.push_back({key, RowAt(slot)});
    if (!std::ranges::is_sorted(entries, {}, &DataEntry::Key)) std::ranges::sort(entries, {}, &DataEntry::Key);
    snapshot_ = std::make_shared<std::vector<DataEntry>>(std::move(entries));
  }
  return snapshot_;
}

uint32_t DataDictionaryBase::SlotOfAny(const DataKey& key) const {
  return std::visit([this](const auto& held) { return SlotOf(held); }, key);
}

Shared<DataModelBase> DataDictionaryBase::FindRow(const DataKey& key) const { return RowAt(SlotOfAny(key)); }

void DataDictionaryBase::AddSlots(size_t count) {
  slotCount_ += count;
  SetSlotCount(slotCount_);
  for (uint32_t i = 1; i <= count; ++i) freeSlots_.push_back(slotCount_ - i);
}

DataChangeType DataDictionaryBase::Put(const DataKey& key, const Shared<DataModelBase>& row) {
  snapshot_.reset();
  const auto* number = std::get_if<int64_t>(&key);
  uint32_t& slot = number ? numberSlots_[*number] : textSlots_[std::get<std::string>(key)];
  const bool isNew = slot == 0;
  if (isNew) {
    if (freeSlots_.empty()) AddSlots(1);
    slot = freeSlots_.back();
    freeSlots_.pop_back();
  }
  SetRowAt(slot, row);
  return isNew ? DataChangeType::Insert : DataChangeType::Modify;
}

void DataDictionaryBase::PutAll(const std::vector<DataEntry>& entries) {
  const std::lock_guard lock(mutex_);
  if (entries.size() > freeSlots_.size()) AddSlots(entries.size() - freeSlots_.size());
  for (const DataEntry& entry : entries) Put(entry.Key, entry.Row);
  freeSlots_.shrink_to_fit();
}

DataChangeType DataDictionaryBase::SetRow(const DataKey& key, const Shared<DataModelBase>& row, bool notify) {
  if (row && !row->GetType().Is(rowType_)) throw InvalidCast(&row->GetType(), rowType_);
  std::unique_lock lock(mutex_);
  const DataChangeType change = Put(key, row);
  lock.unlock();
  if (notify && onValueChanged) onValueChanged(change, FromDataKey(keyType_, key));
  return change;
}

Shared<DataModelBase> DataDictionaryBase::TakeRow(const DataKey& key) {
  const std::lock_guard lock(mutex_);
  const uint32_t slot = SlotOfAny(key);
  if (slot == 0) return nullptr;
  const Shared<DataModelBase> row = RowAt(slot);
  const auto* number = std::get_if<int64_t>(&key);
  number ? numberSlots_.Remove(*number) : textSlots_.Remove(std::get<std::string>(key));
  SetRowAt(slot, nullptr);
  freeSlots_.push_back(slot);
  snapshot_.reset();
  return row;
}

void DataDictionaryBase::ResetInfo() {
  const std::lock_guard lock(mutex_);
  numberSlots_.Clear();
  textSlots_.Clear();
  freeSlots_.clear();
  SetSlotCount(slotCount_ = 1);
  snapshot_.reset();
}

// What scripts call. One untyped set serves all tables; a row still shows its own class.
namespace ForScripts {

using Row = Shared<DataModelBase>;

Row GetInfo(const DataDictionaryBase& table, const Value& key) {
  return table.FindRow(ToDataKey(table.KeyType(), key));
}

bool CheckKey(const DataDictionaryBase& table, const Value& key) { return GetInfo(table, key) != nullptr; }

DataChangeType SetInfo(DataDictionaryBase& table, const Value& key, const Row& row, bool notify) {
  return table.SetRow(ToDataKey(table.KeyType(), key), row, notify);
}

void RemoveInfo(DataDictionaryBase& table, const Value& key) { table.RemoveRow(ToDataKey(table.KeyType(), key)); }

template <class Key>
Value AllOf(const DataDictionaryBase& table) {
  Dictionary<Key, Row> all;
  for (const auto entries = table.Entries(); const DataEntry& entry : *entries)
    all.Add(std::get<Key>(entry.Key), entry.Row);
  return all;
}

Value GetAllInfo(const DataDictionaryBase& table) {
  return table.KeyType().Kind == Kind::Text ? AllOf<std::string>(table) : AllOf<int64_t>(table);
}

// A script's table keeps no order, so this is the way to walk the rows by ascending key.
std::vector<Row> GetEnumerator(const DataDictionaryBase& table) {
  std::vector<Row> rows;
  for (const auto entries = table.Entries(); const DataEntry& entry : *entries) rows.push_back(entry.Row);
  return rows;
}

}  // namespace ForScripts

DESCRIBE_NAMESPACE(Ashgrove::Data::Core::DataDictionary) {
  type.Extensions<&ForScripts::GetInfo, &ForScripts::CheckKey, &ForScripts::RemoveInfo, &ForScripts::GetAllInfo,
                  &ForScripts::GetEnumerator, &ForScripts::SetInfo>()
      .Defaults({true})
      .Extension<&ForScripts::GetInfo>("Indexer")
      .Extension<&ForScripts::SetInfo>("SetIndexer")
      .Defaults({true});
}

DESCRIBE(DataDictionaryBase) {
  type.State<&DataDictionaryBase::onValueChanged>()
      .Properties<&DataDictionaryBase::Count>()
      .Methods<&DataDictionaryBase::ResetInfo>();
}

}  // namespace Ashgrove::Data::Core
