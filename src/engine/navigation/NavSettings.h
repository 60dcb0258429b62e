#pragma once
#include <string>
#include <vector>

#include "engine/base/types/Described.h"

namespace engine {

// The kind of agent that a mesh is built for.
struct NavSettings {
  int AgentTypeId = 0;
  std::string Name = "Walker";
  float AgentRadius = 0.5f;
  float AgentHeight = 2;
  float MaxSlope = 45;      // degrees
  float StepHeight = 0.4f;  // what it walks over
  float CellSize = 0.125f;  // how exact the mesh's edges are; the time for a build grows with the number of cells

  // The kinds that the game has. The first has the id 0 and the values above.
  static const std::vector<NavSettings>& AgentTypes();

  bool operator==(const NavSettings&) const = default;

  DESCRIBED(NavSettings)
};

}  // namespace engine
