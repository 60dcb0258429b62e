#include "ui/framework/screen/Widgets.h"

#include <set>

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/resources/Resources.h"

using namespace engine;

namespace Widgets {
namespace {

// The addresses spare the search, and the texts keep the copies of one template quiet.
struct Reported {
  std::set<const void*> Addresses;
  std::set<std::string> Texts;
} reported;

// ".list[2].icon": the way from a value to the reference at that address.
std::optional<std::string> PathTo(const void* address, const TypeInfo& type, void* value) {
  if (type.Kind == Kind::Ref && value == address) return "";
  if (type.Kind == Kind::Record) {
    for (const FieldInfo& field : type.Fields) {
      if (const auto rest = PathTo(address, *field.Type, field.At(value))) return '.' + field.Name + *rest;
    }
  } else if (type.Kind == Kind::List && type.List->At) {
    for (size_t i = 0; i < type.List->Size(value); ++i) {
      if (const auto rest = PathTo(address, *type.Element, type.List->At(value, i)))
        return Format("[{0}]{1}", i, *rest);
    }
  }
  return std::nullopt;
}

}  // namespace

AT_STAGE(ForgetUnsetFields, Stage::EngineShutdown) { reported = {}; }

void detail::ReportUnset(const void* field) {
  if (!reported.Addresses.insert(field).second) return;
  for (const Ref<Component>& component : Scenes::FindAll<Component>(Inactive::Include)) {
    const Instance whole = Component::StaticType().Resolve(component.Get());
    if (const auto path = PathTo(field, *whole.Type, whole.Address)) {
      const std::string name = whole.Type->Name + *path;
      if (reported.Texts.insert(name).second)
        Log::Error("The layout \"{0}\" does not set {1}", component->Owner().Path(), name);
      return;
    }
  }
  Log::Error("A screen uses a widget that its layout does not set");
}

void detail::FillRows(Transform& list, Ref<SceneObject> prefab, size_t count,
                      const std::function<void(SceneObject&)>& fill) {
  if (!prefab) prefab = list.GetChild(0).Owner();
  for (const Ref<Transform>& child : list.Children()) {
    if (prefab == &child->Owner()) {
      prefab->SetActive(false);
    } else {
      child->Owner().Destroy();
    }
  }
  for (size_t i = 0; i < count; ++i) AddRow(list, prefab, fill);
}

void AddRow(Transform& list, const Ref<SceneObject>& prefab, const std::function<void(SceneObject&)>& fill) {
  const Ref<SceneObject> row = Instantiate(prefab, list);
  row->SetActive(true);
  try {
    fill(*row);
  } catch (...) {
    row->Destroy();
    const std::string problem =
        Format("\"{0}\" leaves out an entry: {1}", list.Owner().Path(), MessageOf(std::current_exception()));
    if (reported.Texts.insert(problem).second) Log::Error("{0}", problem);
  }
}

void SetText(const Ref<Label>& label, std::string text) {
  if (IsSet(label)) label->SetText(std::move(text));
}

void SetSprite(const Ref<Image>& image, Ref<Sprite> sprite) {
  if (IsSet(image)) image->SetSprite(sprite);
}

void SetIcon(const Ref<Image>& image, const std::string& name) {
  if (IsSet(image)) image->SetSprite(GameHelper::LoadIconSprite(name));
}

std::string CostText(int64_t owned, int64_t needed, std::string_view red) {
  return owned < needed ? Format("<color={0}>{1}</color>/{2}", red, owned, needed) : Format("{0}/{1}", owned, needed);
}

}  // namespace Widgets
