#pragma once
#include "engine/scene/Component.h"

// Finding the parts of a template by their names, inactive ones too. The nearest is the one with the fewest objects
// between it and the root, and of those the first.
namespace engine::NamedParts {

Ref<SceneObject> Nearest(SceneObject& root, std::string_view name);

// Each unset reference to an object or a component takes the nearest descendant that is named like its field and has
// what the field needs. An empty list takes all descendants of its name, or else the children of the only one.
void Wire(Component& component);

// Whether it is a reference to an object or a component, or a list of such.
bool CanWire(const TypeInfo& field);

}  // namespace engine::NamedParts
