#pragma once
#include "engine/base/types/TypeOf.h"

namespace Ashgrove::Pipeliner {

inline namespace Attribute {

// In spite of its name, the requests that a class of units rejects:
// type.Attribute(RequireRequestAttribute::Of<HealRequest>()).
struct RequireRequestAttribute {
  std::vector<const engine::TypeInfo*> RequiredType;

  template <class... Requests>
  static RequireRequestAttribute Of() {
    return {{&engine::detail::Named<Requests>()...}};
  }
};

}  // namespace Attribute

inline namespace Core {

DESCRIBED_ENUM(UnitExecuteStatus, Unknown, Passed, Ignored, Rejected);
DESCRIBED_ENUM(UnitPriority, Higher, EqualOrLower);

// Requests are told apart by their descriptions.
class IPipelineRequest : public engine::Polymorphic {
  DESCRIBED(IPipelineRequest)
};

// One step of a pipeline.
class PipelineUnit : public engine::Polymorphic {
 public:
  UnitExecuteStatus LastExecuteStatus = UnitExecuteStatus::Unknown;

  // Of its class's RequireRequestAttribute.
  std::span<const engine::TypeInfo* const> RequiredType() const;
  std::string GetUnitType() const { return GetType().FullName; }

  // Executes it, unless the request's exact class is among RequiredType.
  void TryMatch(IPipelineRequest& request);
  virtual UnitExecuteStatus Execute(IPipelineRequest& request) = 0;

  DESCRIBED(PipelineUnit)
};

class IPipelineSequencer : public engine::Polymorphic {
 public:
  // Higher moves `item1` behind `item2`.
  virtual UnitPriority Sort(const PipelineUnit& item1, const PipelineUnit& item2) = 0;

  DESCRIBED(IPipelineSequencer)
};

}  // namespace Core
}  // namespace Ashgrove::Pipeliner
