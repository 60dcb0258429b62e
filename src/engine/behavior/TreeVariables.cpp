/*
 * Keeps a tree's variables, each loose until its first Bind and typed from then on. Bind converts
 * the loose value into memory that it hands to the fields, and a later Set writes into that same
 * memory, so bound fields see the change.
 */
#include "engine/behavior/TreeVariables.h"

#include "engine/base/text/Format.h"

namespace engine {
namespace {

// `target` is a new value, which none leaves as it is. Content and scripts give lists as untyped items.
bool Convert(const Value& value, const TypeInfo& type, void* target) {
  if (value.IsNone()) return true;
  const Args* items = value.Find<Args>();
  if (!items || type.Kind != Kind::List) return value.ConvertTo(type, target);
  type.List->Resize(target, items->size());
  for (size_t i = 0; i < items->size(); ++i) {
    // Items convert one by one, nested lists included: 1 and 2.5 fill a float list as 1.0 and 2.5.
    // One misfit fails the whole list.
    if (!Convert((*items)[i], *type.Element, type.List->At(target, i))) return false;
  }
  return true;
}

std::shared_ptr<void> Converted(const std::string& name, const Value& value, const TypeInfo& type) {
  // Built apart from the variable, so a failed conversion leaves the old value whole. None yields
  // a fresh value, so setting it resets a typed variable.
  std::shared_ptr<void> converted = type.NewShared();
  if (Convert(value, type, converted.get())) return converted;
  throw std::invalid_argument(Format("the variable {0} is a {1} and cannot hold {2}", name, type.Name, value));
}

}  // namespace

void TreeVariables::Declare(const std::string& name, Value initial) {
  variables_.Set(name, {.Loose = std::move(initial)});
}

Value TreeVariables::Get(const std::string& name) const {
  Require(name);
  const Variable& variable = variables_.At(name);
  return variable.Type ? Value::Copy(*variable.Type, variable.Memory.get()) : variable.Loose;
}

void TreeVariables::Set(const std::string& name, const Value& value) {
  Require(name);
  Variable& variable = variables_.At(name);
  if (variable.Type) {
    // Assigned in place, because bound fields hold this memory and would miss a new pointer.
    variable.Type->Assign(variable.Memory.get(), Converted(name, value, *variable.Type).get());
  } else {
    variable.Loose = value;
  }
}

std::shared_ptr<void> TreeVariables::Bind(const std::string& name, const TypeInfo& type) {
  Require(name);
  Variable& variable = variables_.At(name);
  if (!variable.Type) variable = {.Type = &type, .Memory = Converted(name, variable.Loose, type)};
  // Types must be identical: a variable first bound to a float field refuses an int field, though
  // the numbers would convert.
  if (variable.Type != &type) {
    throw std::invalid_argument(Format("the variable {0} is a {1}, not a {2}", name, variable.Type->Name, type.Name));
  }
  return variable.Memory;
}

void TreeVariables::Require(const std::string& name) const {
  if (!Contains(name)) throw std::invalid_argument("the tree has no variable " + name);
}

}  // namespace engine
