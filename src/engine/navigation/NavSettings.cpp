/*
 * Provides the list of agent kinds, which is made on the first call and shared by later ones.
 */
#include "engine/navigation/NavSettings.h"

#include "engine/base/types/Describe.h"

namespace engine {

const std::vector<NavSettings>& NavSettings::AgentTypes() {
  // One element with the struct's default values.
  static const std::vector<NavSettings> types(1);
  return types;
}

DESCRIBE(NavSettings) {
  using S = NavSettings;
  type.Fields<&S::AgentTypeId, &S::Name, &S::AgentRadius, &S::AgentHeight, &S::MaxSlope, &S::StepHeight, &S::CellSize>()
      .Methods<&S::AgentTypes>();
}

}  // namespace engine
