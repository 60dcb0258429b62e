#include "engine/assets/TemplateParameters.h"

#include <map>
#include <ranges>

#include "engine/assets/NamedParts.h"
#include "engine/base/text/Text.h"
#include "engine/scene/Application.h"

namespace engine::TemplateParameters {
namespace {

using Parameters = std::map<std::string, std::vector<Target>>;

// Copies share their original's until they declare one of their own.
std::map<Ref<SceneObject>, std::shared_ptr<const Parameters>> declared;

// Takes the text up to the separator off the front.
std::string TakeUntil(std::string_view& text, char separator) {
  const std::string taken(text.substr(0, text.find(separator)));
  text.remove_prefix(std::min(taken.size() + 1, text.size()));
  return taken;
}

}  // namespace

Target Target::Parse(SceneObject& root, std::string_view text) {
  const std::string name = TakeUntil(text, ':');
  const Ref<SceneObject> part = name == "." ? Ref<SceneObject>(root) : NamedParts::Nearest(root, name);
  if (!part) throw std::runtime_error("there is no part " + name);

  Target target;
  for (Ref<Transform> step = part->GetTransform(); step != &root.GetTransform(); step = step->Parent())
    target.Way.insert(target.Way.begin(), step->SiblingIndex());
  if (text.empty()) return target;

  const std::string className = TakeUntil(text, '.'), field = TakeUntil(text, '=');
  target.Class = Types::Find(className);
  if (!target.Class) throw std::runtime_error("there is no class " + className);
  for (std::string_view rest = field; !rest.empty();) target.Field.push_back(TakeUntil(rest, '.'));
  target.Pattern = text;
  return target;
}

SceneObject& Target::PartOf(SceneObject& root) const {
  Transform* part = &root.GetTransform();
  for (const int index : Way) part = &part->GetChild(index);
  return part->Owner();
}

ContentNode Target::AsFields(ContentNode value) const {
  if (!Pattern.empty()) value.Text = Text::Replace(Pattern, "{0}", value.Text);
  for (const std::string& name : std::views::reverse(Field)) {
    value.Key = name;
    value = {.Is = ContentNode::Form::Map, .Items = {value}, .Line = value.Line, .Column = value.Column};
  }
  return value;
}

void Declare(SceneObject& object, const std::string& name, std::vector<Target> targets) {
  std::shared_ptr<const Parameters>& entry = declared[object];
  Parameters parameters = entry ? *entry : Parameters();
  parameters[name] = std::move(targets);
  entry = std::make_shared<Parameters>(std::move(parameters));
}

std::vector<Target> Find(SceneObject& object, const std::string& name) {
  const auto entry = declared.find(object);
  return entry != declared.end() && entry->second->contains(name) ? entry->second->at(name) : std::vector<Target>();
}

void PassOn(SceneObject& original, SceneObject& copy) {
  if (const auto entry = declared.find(original); entry != declared.end()) declared[copy] = entry->second;
  const Transform &from = original.GetTransform(), &to = copy.GetTransform();
  for (int i = 0; i < from.ChildCount(); ++i) PassOn(from.GetChild(i).Owner(), to.GetChild(i).Owner());
}

void ForgetDestroyed() {
  std::erase_if(declared, [](const auto& entry) { return !entry.first; });
}

AT_STAGE(ForgetTemplateParameters, Stage::EngineShutdown) { declared.clear(); }

}  // namespace engine::TemplateParameters
