/*
 * Collects the instance members of a description for the search templates in the header, and finds
 * the class behind a member's declared type. The lists hold pointers into the description itself,
 * so they are valid only as long as its member lists stay unchanged.
 */
#include "framework/ashgrove/utility/ReflectUtilities.h"

#include "engine/base/types/Value.h"

using namespace engine;

namespace Ashgrove::Utility::ReflectUtilities::detail {
namespace {

// Unwraps every layer by recursion: an optional Ref to a Texture leads to the Ref, then to
// Texture. Other kinds, containers included, are returned as they are.
const TypeInfo& Referred(const TypeInfo& type) {
  const bool refers =
      type.Kind == Kind::Ref || type.Kind == Kind::Shared || type.Kind == Kind::Pointer || type.Kind == Kind::Optional;
  return refers ? Referred(*type.Element) : type;
}

}  // namespace

std::vector<const FieldInfo*> FieldsOf(const TypeInfo& type) {
  std::vector<const FieldInfo*> fields;
  for (const auto* list : {&type.Fields, &type.State}) {
    for (const FieldInfo& field : *list) {
      // A static field is known by having an address of its own.
      if (!field.StaticAddress) fields.push_back(&field);
    }
  }
  return fields;
}

std::vector<const PropertyInfo*> PropertiesOf(const TypeInfo& type) {
  std::vector<const PropertyInfo*> properties;
  for (const PropertyInfo& property : type.Properties) {
    if (!property.Getter.IsStatic) properties.push_back(&property);
  }
  return properties;
}

std::vector<const MethodInfo*> MethodsOf(const TypeInfo& type) {
  std::vector<const MethodInfo*> methods;
  for (const MethodInfo& method : type.Methods) {
    if (!method.IsStatic) methods.push_back(&method);
  }
  return methods;
}

const TypeInfo& DeclaredClassOf(const FieldInfo& field) { return Referred(*field.Type); }
// A property has the type that its getter returns.
const TypeInfo& DeclaredClassOf(const PropertyInfo& property) { return Referred(*property.Getter.Result); }

}  // namespace Ashgrove::Utility::ReflectUtilities::detail
