#include "engine/scene/Instantiate.h"

#include "engine/scene/Scenes.h"

namespace engine {

SceneObject& Instantiation::Build(const SceneObject& original) {
  auto& copy = *new SceneObject(*original.name_, *original.tag_);
  copy.isTemplate_ = true;
  copy.activeSelf_ = original.activeSelf_;
  copy.layer_ = original.layer_;
  copier_.Redirect(original, copy);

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
  for (const auto& [from, to] : work.components_) work.copier_.CopyFields(*from, *to);
  if (parent) copy.transform_->Link(parent, nullptr);
  return copy;
}

Ref<SceneObject> Instantiation::Place(const SceneObject& original, Transform* parent,
                                      const std::pair<Vector3, Quaternion>* pose) {
  const Ref<SceneObject> copy = CopyAsTemplate(original);
  Transform& transform = copy->GetTransform();
  transform.Link(parent, parent ? nullptr : &Scenes::Active());
  if (pose) {
    transform.SetPosition(pose->first);
    transform.SetRotation(pose->second);
  }
  const Ref<Transform> holder = parent;
  copy->UpdateActivity();
  if (holder) holder->Owner().Notify(&Component::OnChildrenChanged);
  return copy;
}

void Instantiation::FillScene(const SceneObject& content, Scene& scene) {
  const Ref<SceneObject> holder = CopyAsTemplate(content);
  std::vector<Component*> concerned;
  for (Transform* root : std::exchange(holder->transform_->children_, {})) {
    root->Link(nullptr, &scene);
    root->Owner().UpdateFlags(concerned);
  }
  holder->DestroyNow();
  SceneObject::SyncAll(concerned);
}

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<Transform> parent) {
  return Instantiation::Place(*original, parent.Get(), nullptr);
}

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Vector3 position, Quaternion rotation, Ref<Transform> parent) {
  const std::pair pose(position, rotation);
  return Instantiation::Place(*original, parent.Get(), &pose);
}

}  // namespace engine
