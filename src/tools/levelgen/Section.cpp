#include "tools/levelgen/Section.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "tools/levelgen/LevelGenerator.h"

using namespace engine;

namespace Morrowgate::LevelGen {

std::vector<Ref<Transform>> Exits::ExitSpots() const {
  std::vector<Ref<Transform>> spots = GetComponentsInChildren<Transform>();
  spots.erase(spots.begin());
  return spots;
}

std::vector<Ref<Collider>> Bounds::Colliders() const { return GetComponentsInChildren<Collider>(); }

DESCRIBE(Exits) { type.Inherits<Component>(); }
DESCRIBE(AdvancedExit) { type.Inherits<Component>().Fields<&AdvancedExit::CreatesTags>(); }
DESCRIBE(Bounds) { type.Inherits<Component>(); }
DESCRIBE(DeadEnd) { type.Inherits<Component>().Fields<&DeadEnd::Bounds>(); }
DESCRIBE(Door) { type.Inherits<Component>().Fields<&Door::Tag1s, &Door::Tag2s>(); }

DESCRIBE(Section) {
  using T = Section;
  type.Inherits<Component>()
      .Fields<&T::SectionType, &T::Tags, &T::CreatesTags, &T::Exits, &T::Bounds, &T::DeadEndChance>();
}

}  // namespace Morrowgate::LevelGen
