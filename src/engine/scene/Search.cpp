/*
 * Finds objects by name or tag and components by type, either from one object through the
 * hierarchy or across all scenes. Names and tags are shared Labels, each listing its living
 * carriers, and every object stores its own position in those two lists. Scene-wide look-ups
 * collect matches from these lists or from the instances of each component class, which have no
 * order, and then rank them with Precedes. Look-ups from one object walk the tree in Visit and
 * meet components in the right order already.
 */
#include "engine/scene/Search.h"

#include <unordered_map>

#include "engine/scene/Scenes.h"
#include "engine/scene/loop/Hooks.h"

namespace engine::detail {
namespace {

// The keys point into the labels.
using Labels = std::unordered_map<std::string_view, std::unique_ptr<Label>>;
// Both maps are never deleted, so objects that are released late during exit can still reach their
// labels.
Labels& names = *new Labels;
Labels& tags = *new Labels;

Label* Find(const Labels& labels, std::string_view text) {
  const auto found = labels.find(text);
  return found == labels.end() ? nullptr : found->second.get();
}

Label& FindOrAdd(Labels& labels, std::string_view text) {
  if (Label* label = Find(labels, text)) return *label;
  auto label = std::make_unique<Label>(std::string(text));
  // The key must view the label's own text, as the caller's may be gone after the call. The label
  // lives on the heap, so the view stays valid when the map grows.
  const std::string_view key = label->Text;
  return *labels.emplace(key, std::move(label)).first->second;
}

void Release(Labels& labels, Label& label) {
  // With the last holder the label itself is destroyed, and the caller's reference to it must not
  // be used again.
  if (--label.Holders == 0) labels.erase(labels.find(label.Text));
}

// Removes in constant time by moving the last carrier into the gap. From [A, B, C], removing A
// sets C's index to 0 and leaves [C, B]. When the object is itself the last, the first two steps
// change nothing.
void RemoveCarrier(Label& label, SceneObject& object, uint32_t SceneObject::*index) {
  label.Carriers.back()->*index = object.*index;
  label.Carriers[object.*index] = label.Carriers.back();
  label.Carriers.pop_back();
}

bool Matches(Component& component, const Query& query) {
  // Without a Cast the query must have a Type, which is not checked for null.
  return query.Cast ? query.Cast(&component) != nullptr : component.GetType().Is(*query.Type);
}

bool IsFindable(const SceneObject& object, Inactive inactive) {
  // The second case needs no test for templates, since they are never active.
  return inactive == Inactive::Include ? !object.IsTemplate() : object.ActiveInHierarchy();
}

// In no order.
std::vector<Component*> Findable(const Query& query) {
  std::vector<Component*> all;
  for (const ComponentClass* shared : Hooks::Classes()) {
    // All instances of one entry are of the same class, so testing the first settles it for the
    // rest.
    if (shared->Instances.empty() || !Matches(*shared->Instances.front(), query)) continue;
    for (Component* component : shared->Instances) {
      if (IsFindable(component->Owner(), query.WithInactive)) all.push_back(component);
    }
  }
  return all;
}

}  // namespace

Label& Search::NameLabel(std::string_view name) { return FindOrAdd(names, name); }
Label& Search::TagLabel(std::string_view tag) { return FindOrAdd(tags, tag); }

void Search::Enter(SceneObject& object, Label& name, Label& tag) {
  object.name_ = &name;
  object.tag_ = &tag;
  // The index is the size before the object is added, which is the place it is about to take.
  object.nameIndex_ = static_cast<uint32_t>(name.Carriers.size());
  object.tagIndex_ = static_cast<uint32_t>(tag.Carriers.size());
  for (Label* label : {&name, &tag}) {
    label->Carriers.push_back(&object);
    ++label->Holders;
  }
}

void Search::Relabel(SceneObject& object, Label& name, Label& tag) {
  Label& oldName = *object.name_;
  Label& oldTag = *object.tag_;
  Leave(object);
  Enter(object, name, tag);
  // Released only after Enter has counted the new labels. When just the tag changes, the name
  // label is both old and new: with a single holder it goes from 1 to 2 and back to 1, where
  // releasing first would delete it while in use.
  Release(names, oldName);
  Release(tags, oldTag);
}

// Takes the object out of the look-ups only. Its labels stay held, so its name and tag can still
// be read until Forget.
void Search::Leave(SceneObject& object) {
  RemoveCarrier(*object.name_, object, &SceneObject::nameIndex_);
  RemoveCarrier(*object.tag_, object, &SceneObject::tagIndex_);
}

void Search::Forget(SceneObject& object) {
  Release(names, *object.name_);
  Release(tags, *object.tag_);
}

// False once the visitor has had enough. Downwards, "inactive" is judged from the start of the search, so that a
// template and a hidden page can be searched like a shown one.
template <class Visitor>
bool Search::Visit(const SceneObject& object, const Query& query, bool isStart, Visitor& visitor) {
  // Going down, each object's own flag is enough, because the walk does not enter a child that is
  // switched off. Going up there is no such cut, so the flag for the whole hierarchy is asked; in
  // a template that one is always false, and its own flag stands in.
  const bool shown =
      query.Where == Reach::Parents && !object.isTemplate_ ? object.activeInHierarchy_ : object.activeSelf_;
  const bool counts = isStart || shown || query.WithInactive == Inactive::Include;
  if (counts) {
    for (Component* component : object.components_) {
      if (Matches(*component, query) && !visitor(component)) return false;
    }
  }
  if (query.Where == Reach::Parents && object.transform_->parent_) {
    return Visit(object.transform_->parent_->Owner(), query, false, visitor);
  }
  if (query.Where == Reach::Children && counts) {
    for (const Transform* child : object.transform_->children_) {
      if (!Visit(child->Owner(), query, false, visitor)) return false;
    }
  }
  return true;
}

Component* Search::First(const SceneObject& object, const Query& query) {
  Component* first = nullptr;
  // Gives false for the first component it is handed, which ends the walk.
  auto take = [&](Component* component) { return (first = component) == nullptr; };
  Visit(object, query, true, take);
  return first;
}

std::vector<Component*> Search::All(const SceneObject& object, const Query& query) {
  std::vector<Component*> all;
  auto take = [&](Component* component) { return all.emplace_back(component) != nullptr; };
  Visit(object, query, true, take);
  return all;
}

// Lifts the deeper object to the level of the other, then both until they share a parent, and
// compares them there. If a is at depth 3 and b at depth 1, a climbs two levels; should it arrive
// at b, then b is its ancestor and comes first. An object does not precede itself, as sorting
// requires.
bool Search::Precedes(const SceneObject& a, const SceneObject& b) {
  const auto depth = [](const Transform* transform) {
    int levels = 0;
    while ((transform = transform->parent_)) ++levels;
    return levels;
  };
  const Transform* left = &a.GetTransform();
  const Transform* right = &b.GetTransform();
  const int difference = depth(left) - depth(right);
  for (int i = difference; i > 0; --i) left = left->parent_;
  for (int i = difference; i < 0; ++i) right = right->parent_;
  if (left == right) return difference < 0;
  while (left->parent_ != right->parent_) {
    left = left->parent_;
    right = right->parent_;
  }
  const auto rank = [](const Transform* transform) {
    // Roots of different scenes are told apart by the scene's id; within one scene the sibling
    // order decides.
    return std::pair(transform->scene_.InstanceId(), transform->order_);
  };
  return rank(left) < rank(right);
}

// Components of one object have their ids in their order.
bool Search::ComponentPrecedes(const Component* a, const Component* b) {
  return &a->Owner() == &b->Owner() ? a->InstanceId() < b->InstanceId() : Precedes(a->Owner(), b->Owner());
}

std::vector<Component*> Search::AllInScenes(const Query& query) {
  std::vector<Component*> all = Findable(query);
  std::ranges::sort(all, &ComponentPrecedes);
  return all;
}

Component* Search::FirstInScenes(const Query& query) {
  const std::vector<Component*> all = Findable(query);
  // The minimum of an empty range is undefined, hence the test.
  return all.empty() ? nullptr : std::ranges::min(all, &ComponentPrecedes);
}

SceneObject* Search::FirstOf(const Label* label, Inactive inactive) {
  if (!label) return nullptr;
  SceneObject* first = nullptr;
  for (SceneObject* object : label->Carriers) {
    if (IsFindable(*object, inactive) && (!first || Precedes(*object, *first))) first = object;
  }
  return first;
}

Ref<SceneObject> Search::FirstNamed(std::string_view name, Inactive inactive) {
  // Find rather than FindOrAdd, so that asking for an unknown name leaves no label without holders
  // behind.
  return FirstOf(Find(names, name), inactive);
}
Ref<SceneObject> Search::FirstTagged(std::string_view tag, Inactive inactive) {
  return FirstOf(Find(tags, tag), inactive);
}

std::vector<Ref<SceneObject>> Search::InOrder(const Label* label, Inactive inactive) {
  // Sorts a copy, because the objects remember their positions in Carriers.
  std::vector<SceneObject*> all;
  if (label)
    std::ranges::copy_if(label->Carriers, std::back_inserter(all),
                         [&](auto* object) { return IsFindable(*object, inactive); });
  std::ranges::sort(all, [](const SceneObject* a, const SceneObject* b) { return Precedes(*a, *b); });
  return {all.begin(), all.end()};
}

std::vector<Ref<SceneObject>> Search::Named(std::string_view name, Inactive inactive) {
  return InOrder(Find(names, name), inactive);
}
std::vector<Ref<SceneObject>> Search::Tagged(std::string_view tag, Inactive inactive) {
  return InOrder(Find(tags, tag), inactive);
}

}  // namespace engine::detail
