/*
 * Rolls once against a percentage chance and returns the value either scaled as a critical hit or
 * unchanged.
 */
#include "battle/objects/parts/CalcHelper.h"

#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"

namespace CalcHelper {

float CalcCritAtk(int value, float cri, float criRate) {
  const auto plain = static_cast<float>(value);
  // With value 200, cri 150 and criRate 30, a roll up to 0.3 gives 300 and a higher one 200.
  return engine::Random::Value() <= criRate * 0.01f ? plain * cri * 0.01f : plain;
}

DESCRIBE_NAMESPACE(CalcHelper) { type.Methods<&CalcCritAtk>(); }

}  // namespace CalcHelper
