#pragma once
#include <bit>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <optional>
#include <stdexcept>
#include <vector>

namespace engine {

struct KeyNotFound : std::out_of_range {
  KeyNotFound() : std::out_of_range("The given key was not present in the dictionary.") {}
};

struct DuplicateKey : std::invalid_argument {
  DuplicateKey() : std::invalid_argument("An item with the same key has already been added.") {}
};

// A hash map that is walked in slot order: entries stand in order of insertion, the place freed last is taken by the
// next new entry, and replacing a value keeps its place. Entries may be removed and added during a walk; adding moves
// the values, as it does in a vector.
template <class K, class V, class Hash = std::hash<K>>
class Dictionary {
  struct Slot;

 public:
  using key_type = K;
  using mapped_type = V;
  using value_type = std::pair<const K, V>;

  template <class Owner, class Entry>
  class Iterator {
   public:
    using value_type = std::remove_const_t<Entry>;
    using difference_type = std::ptrdiff_t;
    using reference = Entry&;
    using pointer = Entry*;
    using iterator_category = std::forward_iterator_tag;

    Iterator() = default;
    Iterator(Owner* owner, size_t index) : owner_(owner), index_(index) { SkipFree(); }
    Entry& operator*() const { return owner_->slots_.at(index_).Entry.value(); }
    Entry* operator->() const { return &**this; }
    Iterator& operator++() {
      ++index_;
      SkipFree();
      return *this;
    }
    Iterator operator++(int) {
      Iterator before = *this;
      ++*this;
      return before;
    }
    bool operator==(const Iterator& other) const { return index_ == other.index_; }

   private:
    void SkipFree() {
      while (index_ < owner_->slots_.size() && !owner_->slots_[index_].Entry) ++index_;
      if (index_ >= owner_->slots_.size()) index_ = SIZE_MAX;
    }
    Owner* owner_ = nullptr;
    size_t index_ = SIZE_MAX;
  };
  using iterator = Iterator<Dictionary, value_type>;
  using const_iterator = Iterator<const Dictionary, const value_type>;

  Dictionary() = default;
  Dictionary(std::initializer_list<value_type> entries) {
    for (const auto& [key, value] : entries) Add(key, value);
  }
  Dictionary(const Dictionary&) = default;
  Dictionary(Dictionary&& other) noexcept { Swap(other); }
  Dictionary& operator=(Dictionary other) noexcept {
    Swap(other);
    return *this;
  }

  size_t size() const { return count_; }
  bool empty() const { return count_ == 0; }
  iterator begin() { return {this, 0}; }
  iterator end() { return {}; }
  const_iterator begin() const { return {this, 0}; }
  const_iterator end() const { return {}; }

  const V* Find(const K& key) const {
    if (buckets_.empty()) return nullptr;
    for (int32_t i = buckets_[BucketOf(key)]; i >= 0; i = slots_[i].Next) {
      if (slots_[i].Entry->first == key) return &slots_[i].Entry->second;
    }
    return nullptr;
  }
  V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
  bool Contains(const K& key) const { return Find(key) != nullptr; }
  V ValueOr(const K& key, V fallback = V()) const {
    const V* value = Find(key);
    return value ? *value : fallback;
  }

  // Throws KeyNotFound.
  const V& At(const K& key) const {
    const V* value = Find(key);
    return value ? *value : throw KeyNotFound();
  }
  V& At(const K& key) { return const_cast<V&>(std::as_const(*this).At(key)); }

  // Throws DuplicateKey.
  V& Add(K key, V value) {
    if (Contains(key)) throw DuplicateKey();
    return Insert(std::move(key), std::move(value));
  }
  bool TryAdd(K key, V value) {
    if (Contains(key)) return false;
    Insert(std::move(key), std::move(value));
    return true;
  }
  V& Set(K key, V value) {
    V* present = Find(key);
    return present ? *present = std::move(value) : Insert(std::move(key), std::move(value));
  }
  // Adds a default value when the key is new.
  V& operator[](const K& key) {
    V* present = Find(key);
    return present ? *present : Insert(key, V());
  }

  bool Remove(const K& key) {
    if (buckets_.empty()) return false;
    for (int32_t* link = &buckets_[BucketOf(key)]; *link >= 0; link = &slots_[*link].Next) {
      Slot& slot = slots_[*link];
      if (!(slot.Entry->first == key)) continue;
      const int32_t freed = std::exchange(*link, slot.Next);
      slot.Next = std::exchange(firstFree_, freed);
      --count_;
      slot.Entry.reset();
      return true;
    }
    return false;
  }
  void Clear() { *this = Dictionary(); }

  std::vector<K> Keys() const {
    std::vector<K> keys;
    for (const auto& entry : *this) keys.push_back(entry.first);
    return keys;
  }
  std::vector<V> Values() const {
    std::vector<V> values;
    for (const auto& entry : *this) values.push_back(entry.second);
    return values;
  }

 private:
  struct Slot {
    Slot() = default;
    Slot(const Slot&) = default;
    // Without noexcept a growing vector would copy the values because of the constant key.
    Slot(Slot&& other) noexcept : Entry(std::move(other.Entry)), Next(other.Next) {}

    std::optional<std::pair<const K, V>> Entry;
    int32_t Next = -1;  // in the bucket, or among the free slots
  };

  size_t BucketOf(const K& key) const {
    return (Hash()(key) * 0x9E3779B97F4A7C15ull) >> (64 - std::countr_zero(buckets_.size()));
  }

  void Link(int32_t index) {
    slots_[index].Next = std::exchange(buckets_[BucketOf(slots_[index].Entry->first)], index);
  }

  V& Insert(K key, V value) {
    int32_t index = firstFree_;
    if (index >= 0) {
      firstFree_ = slots_[index].Next;
    } else {
      index = static_cast<int32_t>(slots_.size());
      if (slots_.size() == buckets_.size()) {
        buckets_.assign(buckets_.empty() ? 4 : buckets_.size() * 2, -1);
        slots_.reserve(buckets_.size());
        for (int32_t i = 0; i < index; ++i) Link(i);
      }
      slots_.emplace_back();
    }
    slots_[index].Entry.emplace(std::move(key), std::move(value));
    Link(index);
    ++count_;
    return slots_[index].Entry->second;
  }

  void Swap(Dictionary& other) {
    slots_.swap(other.slots_);
    buckets_.swap(other.buckets_);
    std::swap(firstFree_, other.firstFree_);
    std::swap(count_, other.count_);
  }

  std::vector<Slot> slots_;
  std::vector<int32_t> buckets_;
  int32_t firstFree_ = -1;
  uint32_t count_ = 0;
};

}  // namespace engine
