#include "framework/game/values/Chance.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace GameHelper {

int GetRandomNumber(int minimum, int maximum) {
  if (minimum > maximum || maximum == INT32_MAX) throw std::out_of_range("no random number lies in that range");
  return Random::Aside().Range(minimum, maximum + 1);
}

Vector3 GetUnitRandomDirXZ() { return Vector3{Random::Range(-1.0f, 1.0f), 0, Random::Range(-1.0f, 1.0f)}.Normalized(); }

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<&GetRandomNumber, &GetUnitRandomDirXZ>().Method<&MapWeightSelectOne<int>>("MapWeightSelectOne");
}

}  // namespace GameHelper
