#include "game/progress/properties/FloatCalculator.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "framework/game/extensions/Containers.h"

using namespace engine;

namespace {

float ChangeBy(TypeFloat modifier, float current) {
  if (modifier.type == FloatType::factor) return current * modifier.value;
  return modifier.type == FloatType::value ? modifier.value : 0;
}

}  // namespace

float FloatCalculator::Apply(TypeFloatGroup& modifier, float current) const {
  const float change = ChangeBy(*modifier.input, current);
  const float wished = current + change;
  const float reached = wished > maxValue ? maxValue : wished < minValue ? minValue : wished;
  *modifier.output = {FloatType::value, reached == wished ? change : reached - current};
  return reached;
}

int FloatCalculator::AddValue(FloatType floatType, float value) {
  const int id = ExtensionMethods::NewId(gainValues);
  mValue = Apply(gainValues.Add(id, {Share(TypeFloat{floatType, value}), Share(TypeFloat())}), mValue);
  return id;
}

bool FloatCalculator::RemoveValue(int id) {
  if (!gainValues.Remove(id)) return false;
  mValue = baseValue;
  for (auto& [other, modifier] : gainValues) mValue = Apply(modifier, mValue);
  return true;
}

void FloatCalculator::RemoveAllValue() {
  gainValues.Clear();
  mValue = baseValue;
}

void FloatCalculator::SetValue(float value) { mValue = std::max(minValue, value); }

float FloatCalculator::operator[](int id) const {
  if (const TypeFloatGroup* modifier = gainValues.Find(id)) return modifier->output->value;
  Log::Error("增益列表中无该增益id项！");
  return 0;
}

DESCRIBE(TypeFloat) { type.Fields<&TypeFloat::type, &TypeFloat::value>(); }

DESCRIBE(FloatCalculator::TypeFloatGroup) { type.Fields<&TypeFloatGroup::input, &TypeFloatGroup::output>(); }

DESCRIBE(FloatCalculator) {
  using T = FloatCalculator;
  type.Constructor<float, float, float>()
      .State<&T::baseValue, &T::minValue, &T::maxValue, &T::gainValues>()
      .Properties<&T::Value>()
      .Property<&T::Value>("mValue")
      .Methods<&T::AddValue, &T::RemoveValue, &T::RemoveAllValue, &T::SetValue>()
      .Method<(&T::operator[])>("Indexer")
      .Method<&T::SetItem>("SetIndexer");
}
