#pragma once
#include <iterator>

#include "engine/base/Dictionary.h"
#include "engine/base/Log.h"

namespace Morrowgate::LevelGen {

// The one source of all that is drawn for a level. It seeds itself when it is first used.
namespace RandomService {

int Seed();
// The same seed gives the same draws.
void SetSeed(int seed);
// `chance` is in percent.
bool RollD100(int chance);
// `max` is excluded.
int GetRandom(int min, int max);

}  // namespace RandomService

namespace Helpers::ExtensionMethods {

bool IsEmpty(const auto& collection) { return std::empty(collection); }

// Throws std::out_of_range when there is nothing to pick.
auto PickOne(const auto& collection) {
  if (IsEmpty(collection)) {
    engine::Log::Info("0");
    throw std::out_of_range("There is nothing to pick from.");
  }
  return *std::next(std::begin(collection), RandomService::GetRandom(0, static_cast<int>(std::size(collection))));
}

}  // namespace Helpers::ExtensionMethods

struct WeightedListItem {
  int Weight = 0;
  std::string Key;
};

// Draws each key with a chance in proportion to its weight.
class WeightedList {
 public:
  WeightedListItem GetItem() const;
  void RemoveItem(const std::string& key) { keyedItems.Remove(key); }

 protected:
  WeightedList() = default;

  engine::Dictionary<std::string, WeightedListItem> keyedItems;
};

class WeightedSectionList : public WeightedList {
 public:
  explicit WeightedSectionList(std::vector<WeightedListItem> items);

  const std::vector<WeightedListItem> Items;
};

}  // namespace Morrowgate::LevelGen
