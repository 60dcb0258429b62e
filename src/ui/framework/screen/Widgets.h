#pragma once
// What every screen does with the widgets of its layout. Pass the field itself, not a copy: one that the layout left
// unset is then reported by its class and name, once, and skipped, so that the rest of the screen works.
#include <functional>
#include <iterator>
#include <string>

#include "engine/base/text/Format.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
class Sprite;
}  // namespace engine

namespace Widgets {

namespace detail {
void ReportUnset(const void* field);
inline engine::SceneObject& ObjectOf(engine::SceneObject& object) { return object; }
inline engine::SceneObject& ObjectOf(engine::Component& component) { return component.Owner(); }
void FillRows(engine::Transform& list, engine::Ref<engine::SceneObject> prefab, size_t count,
              const std::function<void(engine::SceneObject&)>& fill);
}  // namespace detail

// Adds a copy of `prefab` to the list. What `fill` cannot show, such as a piece that the tables lack, is reported once
// and left out, so that the rest of the list stands.
void AddRow(engine::Transform& list, const engine::Ref<engine::SceneObject>& prefab,
            const std::function<void(engine::SceneObject&)>& fill);

template <class T>
bool IsSet(const engine::Ref<T>& field) {
  if (!field && !field.WasDestroyed()) detail::ReportUnset(&field);
  return static_cast<bool>(field);
}

// An object, or a component's object.
template <class T>
void SetActive(const engine::Ref<T>& field, bool active) {
  if (IsSet(field)) detail::ObjectOf(*field).SetActive(active);
}

void SetText(const engine::Ref<engine::Label>& label, std::string text);
template <class Number>
requires std::is_arithmetic_v<Number>
void SetText(const engine::Ref<engine::Label>& label, Number number) { SetText(label, engine::ToString(number)); }

void SetSprite(const engine::Ref<engine::Image>& image, engine::Ref<engine::Sprite> sprite);
// By its name among the icons.
void SetIcon(const engine::Ref<engine::Image>& image, const std::string& name);

// "100/8", with the first number red when less is owned than needed.
std::string CostText(int64_t owned, int64_t needed, std::string_view red = "#FF0000");

// Makes the list show a copy of `prefab`, or else of its first child, for each entry, in place of the copies that it
// had. When that is a child of the list, it stays hidden. `Row` is a component of it, or SceneObject. An entry that
// cannot be shown is left out, as by AddRow.
//
//   Widgets::FillRows<PropRow>(propList, props, [](PropRow& row, const Prop& prop) { row.Set(prop); });
template <class Row, class List, class Entries, class Fill>
void FillRows(const engine::Ref<List>& list, engine::Ref<engine::SceneObject> prefab, const Entries& entries,
              Fill fill) {
  if (!IsSet(list)) return;
  auto entry = std::begin(entries);
  detail::FillRows(list->GetTransform(), prefab, std::size(entries), [&](engine::SceneObject& row) {
    const auto& shown = *entry++;
    if constexpr (std::same_as<Row, engine::SceneObject>) {
      fill(row, shown);
    } else {
      fill(*row.GetComponent<Row>(), shown);
    }
  });
}
template <class Row, class List, class Entries, class Fill>
void FillRows(const engine::Ref<List>& list, const Entries& entries, Fill fill) {
  FillRows<Row>(list, nullptr, entries, fill);
}

}  // namespace Widgets
