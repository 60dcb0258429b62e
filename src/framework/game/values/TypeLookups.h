#pragma once
// Look-ups in the descriptions of enumerations and classes.
#include "engine/base/text/Format.h"
#include "engine/base/types/TypeOf.h"

namespace GameHelper {

template <class T>
int EnumLength() {
  return static_cast<int>(engine::TypeOf<T>().Enumerators.size());
}

// By its position in ascending order. Throws std::out_of_range.
template <class T>
T GetEnumIdx(int idx) {
  std::vector<engine::Enumerator> values = engine::TypeOf<T>().Enumerators;
  std::ranges::sort(values, {}, &engine::Enumerator::Number);
  return static_cast<T>(values.at(idx).Number);
}

// By its number. Throws when there is none.
template <class T>
T GetEnumPos(int pos) {
  if (!engine::TypeOf<T>().FindEnumerator(pos)) throw std::runtime_error("无该位置的枚举值：" + engine::ToString(pos));
  return static_cast<T>(pos);
}

// The classes that derive from it directly.
inline std::vector<const engine::TypeInfo*> GetChildTypes(const engine::TypeInfo& parentType) {
  std::vector<const engine::TypeInfo*> children = engine::Types::DerivedFrom(parentType);
  std::erase_if(children, [&](const engine::TypeInfo* type) { return type->Base != &parentType; });
  return children;
}

// One entry for each type of the program, of which T is one: its attribute of that kind, or none.
template <class T, class Attribute>
std::vector<const Attribute*> GetClassAttributeInfo() {
  std::vector<const Attribute*> attributes;
  for (const engine::TypeInfo* type : engine::Types::All()) attributes.push_back(type->Attributes.Find<Attribute>());
  return attributes;
}

}  // namespace GameHelper

namespace ExtensionMethods {

// The described fields of the model's own class that are exactly a T: the stored ones, then the run-time ones.
template <class T, class Model>
std::vector<const engine::FieldInfo*> GetFieldInfo(const Model& model) {
  std::vector<const engine::FieldInfo*> found;
  for (const auto* fields : {&model.GetType().Fields, &model.GetType().State}) {
    for (const engine::FieldInfo& field : *fields) {
      if (field.Type == &engine::TypeOf<T>()) found.push_back(&field);
    }
  }
  return found;
}

template <class Model>
const engine::FieldInfo* GetFieldInfo(const Model& model, std::string_view fieldName) {
  const engine::TypeInfo& type = model.GetType();
  const auto state = std::ranges::find(type.State, fieldName, &engine::FieldInfo::Name);
  return state != type.State.end() ? &*state : type.FindField(fieldName);
}

template <class T, class Model>
std::vector<const engine::PropertyInfo*> GetPropertyInfo(const Model& model) {
  std::vector<const engine::PropertyInfo*> found;
  for (const engine::PropertyInfo& property : model.GetType().Properties) {
    if (property.Getter.Result == &engine::TypeOf<T>()) found.push_back(&property);
  }
  return found;
}

template <class Model>
const engine::PropertyInfo* GetPropertyInfo(const Model& model, std::string_view propName) {
  const auto& properties = model.GetType().Properties;
  const auto found = std::ranges::find(properties, propName, &engine::PropertyInfo::Name);
  return found != properties.end() ? &*found : nullptr;
}

}  // namespace ExtensionMethods
