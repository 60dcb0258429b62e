#pragma once
#include <limits>

#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/types/Described.h"

// A factor of 0.2 adds a fifth of the value at that moment; a value adds itself.
DESCRIBED_ENUM(FloatType, factor, value);

struct TypeFloat {
  FloatType type = FloatType::factor;
  float value = 0;

  DESCRIBED(TypeFloat)
};

// A stat that can be changed for a while: a base value, bounds, and modifiers. Whoever adds a modifier keeps its id and
// removes exactly that id, once: ids are used again.
//
//   FloatCalculator speed(5, 0, FloatCalculator::Unbounded);
//   const int slowed = speed.AddValue(FloatType::factor, -0.3f);
class FloatCalculator {
 public:
  struct TypeFloatGroup {
    engine::Shared<TypeFloat> input;   // what was asked for
    engine::Shared<TypeFloat> output;  // the change that it made within the bounds

    DESCRIBED(TypeFloatGroup)
  };

  static constexpr float Unbounded = std::numeric_limits<float>::infinity();

  // A signed sum that begins at 0.
  FloatCalculator() = default;
  // The base may lie outside the bounds; the first modifier brings the value within them.
  FloatCalculator(float _baseValue, float _minValue, float _maxValue)
      : baseValue(_baseValue), minValue(_minValue), maxValue(_maxValue), mValue(_baseValue) {}

  float baseValue = 0;
  float minValue = -Unbounded;
  float maxValue = Unbounded;

  float Value() const { return mValue; }

  // Gives the least free id from 1.
  int AddValue(FloatType floatType, float value);
  // Applies the other modifiers to the base anew, in the map's order. False for an unknown id.
  bool RemoveValue(int id);
  void RemoveAllValue();
  // Holds until the next removal. Only the lower bound applies.
  void SetValue(float value);

  // The change that a modifier made. An unknown id is logged and gives 0.
  float operator[](int id) const;
  // Only rewrites that record, not the value. Throws KeyNotFound.
  void SetItem(int id, float change) { gainValues.At(id).output->value = change; }

 private:
  // Records the modifier's output, and gives the value after it.
  float Apply(TypeFloatGroup& modifier, float current) const;

  engine::Dictionary<int, TypeFloatGroup> gainValues;
  float mValue = 0;

  DESCRIBED(FloatCalculator)
};
