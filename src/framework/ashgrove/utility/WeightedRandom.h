#pragma once
#include <utility>
#include <vector>

#include "engine/base/system/Random.h"

namespace Ashgrove::Common {

// Picks items with chances in proportion to their weights: WeightedRandom<int>().Add(1, rare).Add(9, usual).GetResult()
template <class T>
class WeightedRandom {
 public:
  // A negative weight counts as 0.
  WeightedRandom& Add(int weight, T item) {
    objects_.emplace_back(std::max(weight, 0), std::move(item));
    return *this;
  }

  // Every entry of that item.
  WeightedRandom& Remove(T item) {
    std::erase_if(objects_, [&](const auto& entry) { return entry.second == item; });
    return *this;
  }

  // The index of an entry: the last one when all weights are 0, and 0 when there is none.
  int Get() const {
    int remaining = 0;
    for (const auto& entry : objects_) remaining += entry.first;
    int index = 0;
    for (; index + 1 < std::ssize(objects_); ++index) {
      if (engine::Random::Range(0, remaining) < objects_[index].first) break;
      remaining -= objects_[index].first;
    }
    return index;
  }

  // Throws std::out_of_range when there is no entry.
  T GetResult() const { return objects_.at(Get()).second; }

 private:
  std::vector<std::pair<int, T>> objects_;
};

}  // namespace Ashgrove::Common
