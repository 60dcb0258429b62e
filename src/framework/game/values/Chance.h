#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/system/Random.h"

namespace GameHelper {

// Both ends are included. It leaves the game's shared generator alone.
int GetRandomNumber(int minimum, int maximum);
engine::Vector3 GetUnitRandomDirXZ();

// A key with a chance in proportion to its weight; the first when all weights are 0. Throws on an empty map.
template <class T>
T MapWeightSelectOne(const engine::Dictionary<T, float>& weights) {
  float sum = 0;
  for (const auto& entry : weights) sum += entry.second;
  const float drawn = engine::Random::Range(0.0f, sum);
  float total = 0;
  for (const auto& [key, weight] : weights) {
    if ((total += weight) >= drawn) return key;
  }
  throw std::runtime_error("权重随机失败！！");
}

}  // namespace GameHelper
