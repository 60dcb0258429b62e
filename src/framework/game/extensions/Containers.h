#pragma once
// Operations on maps and lists.
#include <stack>

#include "engine/base/Dictionary.h"
#include "engine/base/Log.h"
#include "engine/base/system/Random.h"

namespace ExtensionMethods {

template <class K, class V>
void AddOrSet(engine::Dictionary<K, V>& map, std::type_identity_t<K> key, std::type_identity_t<V> value) {
  map.Set(std::move(key), std::move(value));
}

template <class K, class V>
void AddOrAddValue(engine::Dictionary<K, V>& map, const std::type_identity_t<K>& key, std::type_identity_t<V> value) {
  map[key] += value;
}

// A missing key stays missing, and one that reaches 0 stays too.
template <class K, class V>
void RemoveOrMinusValue(engine::Dictionary<K, V>& map, const std::type_identity_t<K>& key,
                        std::type_identity_t<V> value) {
  if (V* stored = map.Find(key)) *stored -= value;
}

template <class K, class T>
void DictionaryAddStack(engine::Dictionary<K, std::stack<T>>& map, const std::type_identity_t<K>& key,
                        std::type_identity_t<T> item) {
  map[key].push(std::move(item));
}

template <class K, class T>
void Add(engine::Dictionary<K, std::stack<T>>& map, const std::type_identity_t<K>& key, std::type_identity_t<T> item) {
  DictionaryAddStack(map, key, std::move(item));
}

// The key at that position of a walk. Throws when there is none.
template <class K, class V>
K Index(const engine::Dictionary<K, V>& map, int idx) {
  if (idx > std::ssize(map))
    throw std::runtime_error(engine::Format("传入的索引值{0}大于字典数量{1}！！", idx, map.size()));
  return map.Keys().at(idx);
}

// The least number from 1 that is not yet a key.
template <class V>
int NewId(const engine::Dictionary<int, V>& map) {
  int id = 1;
  while (map.Contains(id)) ++id;
  return id;
}

// Keys and values swapped; empty, with an error logged, when a value occurs twice.
template <class K, class V>
engine::Dictionary<V, K> Converse(const engine::Dictionary<K, V>& map) {
  engine::Dictionary<V, K> swapped;
  for (const auto& [key, value] : map) {
    if (swapped.TryAdd(value, key)) continue;
    engine::Log::Error("需要键值对一一对应的字典才可取反！");
    return {};
  }
  return swapped;
}

template <class Pairs, class K>
bool ContainsKey(const Pairs& pairs, const K& key) {
  return std::ranges::any_of(pairs, [&](const auto& pair) { return pair.first == key; });
}

template <class Pairs, class V>
bool ContainsValue(const Pairs& pairs, const V& value) {
  return std::ranges::any_of(pairs, [&](const auto& pair) { return pair.second == value; });
}

// Each distinct element once, in the order of first occurrence.
template <class T>
std::vector<T> GetUnSameItem(const std::vector<T>& items) {
  std::vector<T> distinct;
  for (const T& item : items) {
    if (std::find(distinct.begin(), distinct.end(), item) == distinct.end()) distinct.push_back(item);
  }
  return distinct;
}

// Throws std::out_of_range on an empty list.
template <class T>
T SelectOne(const std::vector<T>& items) {
  return items.at(engine::Random::Range(0, static_cast<int>(items.size())));
}

}  // namespace ExtensionMethods
