#pragma once
#include "engine/assets/ContentNode.h"
#include "engine/scene/Component.h"

// What an object of a template lets those who build on it set in one word. Only content sees them: instances have none.
namespace engine::TemplateParameters {

// Where a parameter's value goes.
struct Target {
  std::vector<int> Way;             // to the part, as the places among siblings; it survives renaming
  const TypeInfo* Class = nullptr;  // none: the value is a list of children for the part
  std::vector<std::string> Field;   // with the fields within it
  std::string Pattern;              // "{0}" stands for the value; empty takes it as it is

  // "Part", "Part:Class.Field" or "Part:Class.Field=pattern"; the part "." is the root. Throws std::runtime_error.
  static Target Parse(SceneObject& root, std::string_view text);

  SceneObject& PartOf(SceneObject& root) const;
  // The value as the component's fields would be written.
  ContentNode AsFields(ContentNode value) const;
};

void Declare(SceneObject& object, const std::string& name, std::vector<Target> targets);
// Empty when the object has no such parameter.
std::vector<Target> Find(SceneObject& object, const std::string& name);
// Those of the descendants too.
void PassOn(SceneObject& original, SceneObject& copy);
// Lets go of those whose object is gone.
void ForgetDestroyed();

}  // namespace engine::TemplateParameters
