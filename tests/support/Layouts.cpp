/*
 * Loads or shows screens and lists what is wrong with them as readable lines. UnsetReferences
 * walks the fields of the loaded template by reflection, without making a copy of it. TextFaults
 * needs a screen in place on a canvas, such as one from Show; it converts the text areas to units
 * of the root canvas, which makes areas under different parents comparable.
 */
#include "support/Layouts.h"

#include "engine/assets/Assets.h"
#include "engine/assets/NamedParts.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/text/Label.h"
#include "support/Sandbox.h"

using namespace engine;

namespace Layouts {
namespace {

constexpr float Slack = 4;  // canvas units; a line is higher than its letters

Ref<SceneObject> Load(const std::string& address) {
  const Ref<SceneObject> content = Assets::Load<SceneObject>(address);
  return content ? content : throw std::runtime_error("there is no template or scene " + address);
}

// A reference is unset when it has no target. A list is unset when it is empty or when one element
// is, found by recursion: three entries with an empty second one give true at i = 1. Types that
// CanWire turns down count as set.
bool IsUnset(const TypeInfo& type, void* value) {
  if (type.Kind == Kind::Ref) return !type.Target(value);
  if (!NamedParts::CanWire(type)) return false;
  for (size_t i = 0; i < type.List->Size(value); ++i) {
    if (IsUnset(*type.Element, type.List->At(value, i))) return true;
  }
  return type.List->Size(value) == 0;
}

// The engine's references are optional, also in a class of the game that inherits them.
bool IsOfTheEngine(const TypeInfo* type, const std::string& field) {
  while (type->Base && type->Base->FindField(field)) type = type->Base;
  return type->FullName.starts_with("engine.");
}

Rect InCanvas(const Component& widget, Rect area) {
  const Transform& canvas = Canvas::Of(widget)->Root().GetTransform();
  const auto convert = [&](Vector2 point) {
    return canvas.InverseTransformPoint(widget.GetTransform().TransformPoint({point.x, point.y, 0})).XY();
  };
  // Two opposite corners give the rect, which holds as long as the widget is not rotated against
  // its canvas.
  const Vector2 least = convert(area.Min()), size = convert(area.Max()) - least;
  return {least.x, least.y, size.x, size.y};
}

// Areas that do not meet give a negative size: spans 0 to 10 and 15 to 20 give x = 15 and width
// -5. IsSizeable then rejects them.
Rect Overlap(Rect a, Rect b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::min(a.Max().x, b.Max().x) - x, std::min(a.Max().y, b.Max().y) - y};
}

bool IsSizeable(Rect area) { return area.Width > Slack && area.Height > Slack; }

Rect SeenArea(Label& label) {
  Rect area = InCanvas(label, label.TextArea());
  for (const Ref<RectMask>& mask : label.GetComponentsInParent<RectMask>())
    area = Overlap(area, InCanvas(*mask, mask->GetRectTransform().GetRect()));
  return area;
}

std::string NameOf(const Label& label) { return Format("\"{0}\" at {1}", label.GetText(), label.Owner().Path()); }

}  // namespace

Ref<SceneObject> Show(const std::string& address) {
  const Ref<SceneObject> canvas = Instantiate(Load("UI/Kit/Canvas.prefab"));
  const Ref<SceneObject> shown = Instantiate(Load(address), canvas->GetTransform());
  shown->SetActive(true);
  Sandbox::Step();
  return shown;
}

std::vector<std::string> UnsetReferences(const std::string& address, const std::vector<std::string>& unused) {
  std::vector<std::string> faults;
  for (const Ref<Component>& component : Load(address)->GetComponentsInChildren<Component>(Inactive::Include)) {
    const Instance instance = TypeOf<Object>().Resolve(static_cast<Object*>(component.Get()));
    for (const FieldInfo& field : instance.Type->Fields) {
      const std::string name = instance.Type->Name + '.' + field.Name;
      if (IsOfTheEngine(instance.Type, field.Name) || std::ranges::count(unused, name)) continue;
      if (IsUnset(*field.Type, field.At(instance.Address))) faults.push_back(name + " at " + component->Owner().Path());
    }
  }
  return faults;
}

std::vector<std::string> TextFaults(SceneObject& shown) {
  Layout::RebuildMarked();
  std::vector<std::string> faults;
  std::vector<std::pair<Ref<Label>, Rect>> seen;
  for (const Ref<Label>& label : shown.GetComponentsInChildren<Label>()) {
    if (!label->IsActiveAndEnabled() || label->GetText().empty() || label->Owner().IsDoomed()) continue;
    if (!label->Fits()) faults.push_back(NameOf(*label) + " does not fit");
    const Rect area = SeenArea(*label);
    if (!IsSizeable(area)) continue;
    const Rect onScreen = Overlap(area, Canvas::Of(*label)->Root().GetRectTransform().GetRect());
    // The part on screen may fall short of the whole by up to Slack: 97 by 20 of 100 by 20 passes,
    // 90 by 20 is reported.
    if (Distance(onScreen.Size(), area.Size()) > Slack) faults.push_back(NameOf(*label) + " leaves the screen");
    // The label joins `seen` only after this loop, so it is not compared with itself and each pair
    // is looked at once.
    for (const auto& [other, otherArea] : seen) {
      if (IsSizeable(Overlap(area, otherArea))) faults.push_back(NameOf(*label) + " lies over " + NameOf(*other));
    }
    seen.emplace_back(label, area);
  }
  return faults;
}

}  // namespace Layouts
