/*
 * Decides whether a unit runs for a request and records the outcome. TryMatch asks RequiredType
 * for the rejected classes, and calls Execute when the request's class is not listed.
 */
#include "framework/ashgrove/pipeliner/PipelineUnit.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Pipeliner::inline Core {

std::span<const TypeInfo* const> PipelineUnit::RequiredType() const {
  // The nearest attribute wins: a derived class's list replaces its base's.
  for (const TypeInfo* type = &GetType(); type; type = type->Base) {
    if (const auto* attribute = type->Attributes.Find<RequireRequestAttribute>()) return attribute->RequiredType;
  }
  return {};
}

void PipelineUnit::TryMatch(IPipelineRequest& request) {
  // Stays Unknown if Execute throws.
  LastExecuteStatus = UnitExecuteStatus::Unknown;
  const bool isListed = std::ranges::count(RequiredType(), &request.GetType()) > 0;
  LastExecuteStatus = isListed ? UnitExecuteStatus::Rejected : Execute(request);
}

DESCRIBE(IPipelineRequest) {}
DESCRIBE(IPipelineSequencer) { type.Methods<&IPipelineSequencer::Sort>(); }

DESCRIBE(PipelineUnit) {
  type.State<&PipelineUnit::LastExecuteStatus>()
      .Methods<&PipelineUnit::GetUnitType, &PipelineUnit::TryMatch, &PipelineUnit::Execute>();
}

}  // namespace Ashgrove::Pipeliner::inline Core
