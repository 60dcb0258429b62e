/*
 * Stores units, sorts a copy of them into a queue and runs that queue on a request. BuildQueue
 * leaves the collection itself as it was.
 */
#include "framework/ashgrove/pipeliner/UnitCollection.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Pipeliner {

void UnitCollection::Remove(const Shared<PipelineUnit>& unit) {
  // For an absent unit this is the size, which RemoveAt ignores.
  RemoveAt(static_cast<int>(std::find(begin(), end(), unit) - begin()));
}

void UnitCollection::RemoveAt(int index) {
  if (index >= 0 && index < std::ssize(units_)) units_.erase(units_.begin() + index);
}

void UnitQueue::Execute(IPipelineRequest& request) const {
  // Runs over a copy, so a unit that changes this queue does not disturb the loop.
  for (const Shared<PipelineUnit>& unit : UnitCollection(units_)) unit->TryMatch(request);
}

UnitQueue PipelineSequencer::BuildQueue(const UnitCollection& collection, const Shared<IPipelineSequencer>& sequencer) {
  std::vector<Shared<PipelineUnit>> units = collection.Units();
  // A bubble sort, because a sequencer need not be a strict order.
  for (size_t unsorted = sequencer ? units.size() : 0; unsorted > 1; --unsorted) {
    for (size_t i = 0; i + 1 < unsorted; ++i) {
      // Each pass settles the last open place: if the larger number is Higher, 3, 1, 2 becomes 1,
      // 2, 3 in the first pass. Three units take three calls, even when the answers contradict
      // each other.
      if (sequencer->Sort(*units[i], *units[i + 1]) == UnitPriority::Higher) units[i].swap(units[i + 1]);
    }
  }
  UnitQueue queue;
  for (Shared<PipelineUnit>& unit : units) queue.Enqueue(std::move(unit));
  return queue;
}

DESCRIBE(UnitCollection) {
  using Self = UnitCollection;
  type.Constructor<Self>()
      .Properties<&Self::Units>()
      .Methods<&Self::Add, &Self::Remove, &Self::RemoveAt, &Self::Clear>();
}

DESCRIBE(UnitQueue) { type.Properties<&UnitQueue::Units>().Methods<&UnitQueue::Enqueue, &UnitQueue::Execute>(); }

DESCRIBE_NAMESPACE(Ashgrove::Pipeliner::PipelineSequencer) { type.Methods<&PipelineSequencer::BuildQueue>(); }

}  // namespace Ashgrove::Pipeliner
