#pragma once
#include <deque>

#include "engine/assets/Asset.h"
#include "engine/assets/ContentNode.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"

namespace engine {

// Reads one content file through the descriptions. What is wrong with one object or field is logged with its place and
// left out; only a file that makes no sense as a whole throws.
class ContentReader {
 public:
  struct Result {
    Ref<Object> Main;               // set before any field is filled
    std::vector<Ref<Asset>> Inner;  // the assets that are written inside the file
  };

  ContentReader(std::string address, std::string name, Result& result)
      : address_(std::move(address)), name_(std::move(name)), result_(result) {}

  void ReadTemplate(const std::string& text);
  void ReadScene(const std::string& text);
  void ReadAsset(const std::string& text);

  // The object itself or its first component of that type.
  static Ref<Object> ObjectOrComponent(SceneObject& object, const TypeInfo& type);

 private:
  struct Problem {
    const ContentNode& Place;
    std::string Text;
  };

  // Fields that wait until all objects are there.
  struct Unfilled {
    const ContentNode* Fields;
    Ref<Component> Target;
    Ref<SceneObject> Writer;  // where its paths start
  };

  // Runs one step; a problem in it is logged and ends only that step.
  template <class F>
  void Attempt(const ContentNode& node, F step);

  // First all objects and components are made, so that fields can refer to any of them.
  Ref<SceneObject> BuildObject(const ContentNode& node, SceneObject* parent, std::vector<Ref<Transform>>& inherited);
  Ref<SceneObject> CopyTemplate(const ContentNode& address, Transform* parent);
  void BuildEntries(const ContentNode& node, SceneObject& object);
  void BuildPart(const ContentNode& entry, SceneObject& object);
  void ChangeParts(const ContentNode& parts, SceneObject& object);
  void DeclareParameters(const ContentNode& parameters, SceneObject& object);
  // False when the object has no such parameter.
  bool SetParameter(const ContentNode& entry, SceneObject& object);
  void BuildChildren(const ContentNode& list, SceneObject& parent);
  void BuildComponent(const ContentNode& node, SceneObject& object, std::vector<Component*>& unclaimed);
  void FillComponents();

  void Fill(const ContentNode& node, const TypeInfo& type, void* value);
  void FillRecord(const ContentNode& node, const TypeInfo& type, void* record);
  void FillList(const ContentNode& node, const TypeInfo& type, void* list);
  void FillMap(const ContentNode& node, const TypeInfo& type, void* map);
  void FillShared(const ContentNode& node, const TypeInfo& type, void* holder);
  Value ReadValue(const ContentNode& node);
  BoundCall ReadCall(const ContentNode& node);
  Ref<Object> ReadReference(const ContentNode& node, const TypeInfo& type);
  Ref<Asset> NewAsset(const ContentNode& node, const TypeInfo& base);
  void FillObject(const ContentNode& node, Object& object);
  const TypeInfo& ClassOf(const ContentNode& node, const TypeInfo& base);

  template <class T>
  T Read(const ContentNode& node) {
    T value{};
    Fill(node, TypeOf<T>(), &value);
    return value;
  }

  std::string address_;
  std::string name_;
  Result& result_;
  std::vector<Unfilled> unfilled_;
  std::deque<ContentNode> parameterFields_;
  Ref<SceneObject> current_;  // whose component is being filled
};

}  // namespace engine
