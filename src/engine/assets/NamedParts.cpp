#include "engine/assets/NamedParts.h"

#include "engine/assets/ContentReader.h"

namespace engine::NamedParts {
namespace {

using Objects = std::vector<Ref<SceneObject>>;

// Nearest first.
Objects Named(SceneObject& root, std::string_view name) {
  Objects named;
  std::vector<Transform*> queue{&root.GetTransform()};
  for (size_t next = 0; next < queue.size(); ++next) {
    for (int i = 0; i < queue[next]->ChildCount(); ++i) {
      SceneObject& child = queue.emplace_back(&queue[next]->GetChild(i))->Owner();
      if (child.Name() == name) named.push_back(child);
    }
  }
  return named;
}

std::vector<Ref<Object>> Fitting(const Objects& objects, const TypeInfo& type) {
  std::vector<Ref<Object>> fitting;
  for (const Ref<SceneObject>& object : objects) {
    if (const Ref<Object> found = ContentReader::ObjectOrComponent(*object, type)) fitting.push_back(found);
  }
  return fitting;
}

Objects ChildrenOf(SceneObject& parent) {
  Objects children;
  for (const Ref<Transform>& child : parent.GetTransform().Children()) children.push_back(child->Owner());
  return children;
}

void WireOne(const TypeInfo& type, void* reference, const Objects& named) {
  const std::vector<Ref<Object>> found = Fitting(named, *type.Element);
  if (!found.empty() && !type.Target(reference)) type.SetRef(reference, found[0].Get());
}

void WireList(const TypeInfo& type, void* list, const Objects& named) {
  const ListOperations& operations = *type.List;
  for (size_t i = 0; i < operations.Size(list); ++i) {
    if (type.Element->Target(operations.At(list, i))) return;
  }
  const TypeInfo& wanted = *type.Element->Element;
  std::vector<Ref<Object>> found = Fitting(named.size() == 1 ? ChildrenOf(*named[0]) : named, wanted);
  if (found.empty()) found = Fitting(named, wanted);
  if (operations.Resize && !found.empty()) operations.Resize(list, found.size());
  for (size_t i = 0; i < std::min(found.size(), operations.Size(list)); ++i)
    type.Element->SetRef(operations.At(list, i), found[i].Get());
}

}  // namespace

Ref<SceneObject> Nearest(SceneObject& root, std::string_view name) {
  const Objects named = Named(root, name);
  return named.empty() ? nullptr : named[0];
}

bool CanWire(const TypeInfo& field) {
  const TypeInfo& one = field.Kind == Kind::List ? *field.Element : field;
  return one.Kind == Kind::Ref && (one.Element->Is(TypeOf<Component>()) || one.Element->Is(TypeOf<SceneObject>()));
}

void Wire(Component& component) {
  const Instance instance = TypeOf<Object>().Resolve(static_cast<Object*>(&component));
  for (const FieldInfo& field : instance.Type->Fields) {
    if (!CanWire(*field.Type)) continue;
    const auto wire = field.Type->Kind == Kind::List ? WireList : WireOne;
    wire(*field.Type, field.At(instance.Address), Named(component.Owner(), field.Name));
  }
}

}  // namespace engine::NamedParts
