#pragma once
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Common {

// Templates and other assets by their names. It registers itself when it wakes, for the rest of the run.
class PrefabBinder : public engine::Component {
 public:
  std::string prefabPath;  // a note for whoever keeps the list
  std::string binderName = "default";
  bool dontDestroy = false;
  std::vector<engine::Ref<engine::Object>> items;

  // None for an unknown name. The registry pins its binders, so one whose scene is gone still serves its assets.
  static PrefabBinder* Get(const std::string& name);
  static PrefabBinder* Default() { return Get("default"); }
  // A name that was ever taken is refused with an error.
  static void Set(engine::Ref<PrefabBinder> binder);

  // Throws when there is no asset of that name; none when it is no T.
  template <class T = engine::Object>
  engine::Ref<T> GetObject(const std::string& name) const {
    return (*this)[name].template As<T>();
  }
  engine::Ref<engine::Object> operator[](const std::string& name) const;

 protected:
  void OnWake() override;

 private:
  engine::Dictionary<std::string, engine::Ref<engine::Object>> itemsByName_;

  DESCRIBED(PrefabBinder)
};

}  // namespace Ashgrove::Common
