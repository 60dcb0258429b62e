#pragma once
// Finds the members that a description marks with an attribute of type T:
//
//   FindAttributeInMethods<Receiver>(*this, [&](const MethodInfo& method, const Receiver& mark) { ... });
//
// Members come in the order of the description, a base's first and stored fields before run-time ones. Static members
// are left out.
#include "engine/base/types/TypeOf.h"

namespace Ashgrove::Utility::ReflectUtilities {

// What is searched: a described object's most derived class, or a description itself.
struct Subject {
  Subject(const engine::TypeInfo& type) : Type(type) {}
  template <class Described>
  requires requires(const Described& obj) { obj.GetType(); }
  Subject(const Described& obj) : Type(obj.GetType()) {}

  const engine::TypeInfo& Type;
};

template <class Member, class T>
using OnFound = engine::Callback<const Member&, const T&>;

namespace detail {

std::vector<const engine::FieldInfo*> FieldsOf(const engine::TypeInfo& type);
std::vector<const engine::PropertyInfo*> PropertiesOf(const engine::TypeInfo& type);
std::vector<const engine::MethodInfo*> MethodsOf(const engine::TypeInfo& type);
const engine::TypeInfo& DeclaredClassOf(const engine::FieldInfo& field);
const engine::TypeInfo& DeclaredClassOf(const engine::PropertyInfo& property);

template <class Member, class T>
void Report(const Member& member, const engine::Attributes& attributes, const OnFound<Member, T>& onFound) {
  if (const T* attribute = attributes.Find<T>()) onFound(member, *attribute);
}

}  // namespace detail

template <class T>
void FindAttributeInFields(Subject obj, const OnFound<engine::FieldInfo, T>& onFound) {
  for (const auto* field : detail::FieldsOf(obj.Type)) detail::Report(*field, field->Attributes, onFound);
}

template <class T>
void FindAttributeInProperties(Subject obj, const OnFound<engine::PropertyInfo, T>& onFound) {
  for (const auto* property : detail::PropertiesOf(obj.Type)) detail::Report(*property, property->Attributes, onFound);
}

template <class T>
void FindAttributeInMethods(Subject obj, const OnFound<engine::MethodInfo, T>& onFound) {
  for (const auto* method : detail::MethodsOf(obj.Type)) detail::Report(*method, method->Attributes, onFound);
}

// These two look for the attribute on the class that a member holds or refers to.
template <class T>
void FindAttributeInFieldsType(Subject obj, const OnFound<engine::FieldInfo, T>& onFound) {
  for (const auto* field : detail::FieldsOf(obj.Type))
    detail::Report(*field, detail::DeclaredClassOf(*field).Attributes, onFound);
}

template <class T>
void FindAttributeInPropertiesType(Subject obj, const OnFound<engine::PropertyInfo, T>& onFound) {
  for (const auto* property : detail::PropertiesOf(obj.Type))
    detail::Report(*property, detail::DeclaredClassOf(*property).Attributes, onFound);
}

}  // namespace Ashgrove::Utility::ReflectUtilities
