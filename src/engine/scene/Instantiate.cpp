/*
 * Copies an object tree in two passes. Build makes the objects and components of the copy and
 * records which stands for which; CopyAsTemplate then fills the components' fields through the
 * copier. The result is a template, so nothing in it wakes until PlaceAt or FillScene links it
 * into the hierarchy and updates its flags.
 */
#include "engine/scene/Instantiate.h"

#include "engine/scene/Scenes.h"
#include "engine/scene/loop/Hooks.h"

namespace engine {

SceneObject& Instantiation::Build(const SceneObject& original) {
  auto& copy = *new SceneObject(*original.name_, *original.tag_);
  copy.isTemplate_ = true;
  copy.activeSelf_ = original.activeSelf_;
  copy.layer_ = original.layer_;
  copier_.Redirect(original, copy);

  // The transform gets no entry in the list that CopyAsTemplate fills from, so its pose is copied
  // by hand. It is adopted first and holds index 0, which is why the loop below starts at 1.
  const Transform& from = *original.transform_;
  Transform& to = *copy.transform_;
  to.localPosition_ = from.localPosition_;
  to.localRotation_ = from.localRotation_;
  to.localScale_ = from.localScale_;
  copy.components_.reserve(original.components_.size());
  copy.Adopt(to, &from);
  copier_.Redirect(from, to);

  for (const Component* component : std::span(original.components_).subspan(1)) {
    const TypeInfo& type = component->GetType();
    if (!type.NewObject) {
      Log::Error("A component of \"{0}\" cannot be copied: its class has no description", original.Path());
      continue;
    }
    auto& twin = *static_cast<Component*>(type.NewObject());
    copy.Adopt(twin, component);
    copier_.Redirect(*component, twin);
    components_.emplace_back(component, &twin);
  }

  to.children_.reserve(from.children_.size());
  for (const Transform* child : from.children_) Build(child->Owner()).transform_->Link(&to, nullptr);
  return copy;
}

Ref<SceneObject> Instantiation::CopyAsTemplate(const SceneObject& original, Transform* parent) {
  Instantiation work;
  work.components_.reserve(64);
  SceneObject& copy = work.Build(original);
  // Fields are filled only now that the whole tree exists, so a reference to an object built late
  // is redirected too. Each component is told of the copy right after its own fields; those later
  // in the list are still unfilled then.
  for (const auto& [from, to] : work.components_) {
    work.copier_.CopyFields(*from, *to);
    detail::Hooks::TellCopied(*to, *from);
  }
  if (parent) copy.transform_->Link(parent, nullptr);
  return copy;
}

Ref<Component> Instantiation::Place(const Component& original, Ref<Transform> parent) {
  return PlaceAt(original, parent, nullptr);
}

Ref<Component> Instantiation::Place(const Component& original, Vector3 position, Quaternion rotation,
                                    Ref<Transform> parent) {
  const std::pair pose(position, rotation);
  return PlaceAt(original, parent, &pose);
}

Ref<Component> Instantiation::PlaceAt(const Component& original, Ref<Transform> parent,
                                      const std::pair<Vector3, Quaternion>* pose) {
  const std::vector<Component*>& siblings = original.Owner().components_;
  const size_t index = std::ranges::find(siblings, &original) - siblings.begin();
  const Ref<SceneObject> copy = CopyAsTemplate(original.Owner());
  // Taken before waking, which may remove components.
  const Ref<Component> counterpart = index < copy->components_.size() ? copy->components_[index] : nullptr;
  Transform& transform = copy->GetTransform();
  transform.Link(parent.Get(), parent ? nullptr : &Scenes::Active());
  // The pose is in the world, so it is set after linking, and before UpdateActivity so that the
  // wake hooks find the object in its place.
  if (pose) {
    transform.SetPosition(pose->first);
    transform.SetRotation(pose->second);
  }
  copy->UpdateActivity();
  if (parent) parent->Owner().Notify(&Component::OnChildrenChanged);
  return counterpart;
}

void Instantiation::FillScene(const SceneObject& content, Scene& scene) {
  const Ref<SceneObject> holder = CopyAsTemplate(content);
  SceneObject::Consequences consequences;
  // With the children taken out, destroying the holder does not take them along. The consequences
  // of all roots are gathered first, so CarryOut sorts and wakes their components as one batch.
  for (Transform* root : std::exchange(holder->transform_->children_, {})) {
    root->Link(nullptr, &scene);
    root->Owner().UpdateFlags(consequences);
  }
  holder->DestroyNow();
  SceneObject::CarryOut(consequences);
}

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<Transform> parent) {
  const Ref<Component> transform = Instantiation::Place(original->GetTransform(), parent);
  return transform ? transform->OwnerIfAny() : nullptr;
}

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Vector3 position, Quaternion rotation, Ref<Transform> parent) {
  const Ref<Component> transform = Instantiation::Place(original->GetTransform(), position, rotation, parent);
  return transform ? transform->OwnerIfAny() : nullptr;
}

}  // namespace engine
