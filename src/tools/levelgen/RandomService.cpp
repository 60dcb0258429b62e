#include "tools/levelgen/RandomService.h"

#include "engine/base/system/Random.h"
#include "framework/core/Singleton.h"

using namespace engine;

namespace Morrowgate::LevelGen {
namespace {

struct Draws : Singleton<Draws> {
  int Seed = Random::Aside().Range(INT32_MIN, INT32_MAX);
  RandomSource Source{static_cast<uint64_t>(Seed)};
};

}  // namespace

int RandomService::Seed() { return Draws::Instance().Seed; }

void RandomService::SetSeed(int seed) {
  Draws::Instance().Seed = seed;
  Draws::Instance().Source = RandomSource(static_cast<uint64_t>(seed));
}

bool RandomService::RollD100(int chance) { return GetRandom(1, 101) <= chance; }

int RandomService::GetRandom(int min, int max) { return Draws::Instance().Source.Range(min, max); }

WeightedListItem WeightedList::GetItem() const {
  std::vector<std::string> lots;
  for (const auto& [key, item] : keyedItems) lots.insert(lots.end(), std::max(item.Weight, 0), key);
  return keyedItems.At(Helpers::ExtensionMethods::PickOne(lots));
}

WeightedSectionList::WeightedSectionList(std::vector<WeightedListItem> items) : Items(std::move(items)) {
  for (const WeightedListItem& item : Items) keyedItems.Add(item.Key, item);
}

}  // namespace Morrowgate::LevelGen
