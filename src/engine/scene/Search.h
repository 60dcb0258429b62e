#pragma once
// The indexes behind the look-ups. Only engine/scene includes this.
#include "engine/scene/Component.h"

namespace engine::detail {

// A name or a tag, kept once for all objects that carry it.
struct Label {
  std::string Text;
  std::vector<SceneObject*> Carriers;  // the living ones, in no order
  uint32_t Holders = 0;                // those whose memory still points here
};

class Search {
 public:
  static Label& NameLabel(std::string_view name);
  static Label& TagLabel(std::string_view tag);

  static void Enter(SceneObject& object, Label& name, Label& tag);
  static void Relabel(SceneObject& object, Label& name, Label& tag);
  // When it is destroyed, and when its memory goes.
  static void Leave(SceneObject& object);
  static void Forget(SceneObject& object);

  static Component* First(const SceneObject& object, const Query& query);
  static std::vector<Component*> All(const SceneObject& object, const Query& query);

  // In all loaded scenes, in the order of the hierarchy.
  static std::vector<Component*> AllInScenes(const Query& query);
  static std::vector<Ref<SceneObject>> Named(std::string_view name, Inactive inactive);
  static std::vector<Ref<SceneObject>> Tagged(std::string_view tag, Inactive inactive);
  // The first of those, without the cost of sorting them.
  static Component* FirstInScenes(const Query& query);
  static Ref<SceneObject> FirstNamed(std::string_view name, Inactive inactive);
  static Ref<SceneObject> FirstTagged(std::string_view tag, Inactive inactive);

 private:
  template <class Visitor>
  static bool Visit(const SceneObject& object, const Query& query, bool isStart, Visitor& visitor);
  static bool Precedes(const SceneObject& a, const SceneObject& b);
  static bool ComponentPrecedes(const Component* a, const Component* b);
  static SceneObject* FirstOf(const Label* label, Inactive inactive);
  static std::vector<Ref<SceneObject>> InOrder(const Label* label, Inactive inactive);
};

// Queues an object or a component for the end of the frame, now or after a delay.
void Doom(Object& object, float delay);

}  // namespace engine::detail
