#pragma once
#include "framework/ashgrove/pipeliner/PipelineUnit.h"

namespace Ashgrove::Pipeliner {

inline namespace Collection {

// Units in the order they were added.
class UnitCollection {
 public:
  void Add(engine::Shared<PipelineUnit> unit) { units_.push_back(std::move(unit)); }
  // Its first occurrence.
  void Remove(const engine::Shared<PipelineUnit>& unit);
  // Nothing happens where there is none.
  void RemoveAt(int index);
  void Clear() { units_.clear(); }

  const std::vector<engine::Shared<PipelineUnit>>& Units() const { return units_; }
  auto begin() const { return units_.begin(); }
  auto end() const { return units_.end(); }

 private:
  std::vector<engine::Shared<PipelineUnit>> units_;

  DESCRIBED(UnitCollection)
};

// Units in the order they run.
class UnitQueue {
 public:
  void Enqueue(engine::Shared<PipelineUnit> unit) { units_.Add(std::move(unit)); }
  // Tries every unit, whatever the others' outcome. An exception ends it.
  void Execute(IPipelineRequest& request) const;

  const std::vector<engine::Shared<PipelineUnit>>& Units() const { return units_.Units(); }
  auto begin() const { return units_.begin(); }
  auto end() const { return units_.end(); }

 private:
  UnitCollection units_;

  DESCRIBED(UnitQueue)
};

}  // namespace Collection

namespace PipelineSequencer {

// A stable order. Without a sequencer it is the collection's own.
UnitQueue BuildQueue(const UnitCollection& collection, const engine::Shared<IPipelineSequencer>& sequencer);

}  // namespace PipelineSequencer
}  // namespace Ashgrove::Pipeliner
