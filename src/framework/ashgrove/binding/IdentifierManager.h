#pragma once
#include "engine/base/Dictionary.h"
#include "engine/scene/Scenes.h"
#include "framework/ashgrove/binding/ObjectIdentifier.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Common {
inline namespace Internal {

// One scene's identifiers by id. Look-ups give none for what is not there.
class IdentifierDictionary {
 public:
  // An id that is taken is refused with an error.
  void SetInfo(engine::Ref<ObjectIdentifier> identifier);
  engine::Ref<ObjectIdentifier> GetInfo(const std::string& id) const { return identifiers.ValueOr(id); }
  template <class T>
  engine::Ref<T> GetInfo(const std::string& id) const {
    const engine::Ref<ObjectIdentifier> identifier = GetInfo(id);
    return identifier ? identifier->Get<T>() : nullptr;
  }

  auto begin() const { return identifiers.begin(); }
  auto end() const { return identifiers.end(); }

 private:
  engine::Dictionary<std::string, engine::Ref<ObjectIdentifier>> identifiers;

  DESCRIBED(IdentifierDictionary)
};

}  // namespace Internal

inline namespace Controller {

// Collects a scene's identifiers, inactive ones too, when it has loaded; those that come later are not recorded. A load
// in single mode forgets all other scenes, and an additive one replaces a scene of the same name.
class IdentifierManager : public Singleton::DCLSingletonBase<IdentifierManager> {
 public:
  // Runs by itself before the first scene.
  static void Init();

  // None for a scene that is not recorded.
  engine::Shared<IdentifierDictionary> GetSceneIdentifiers(const std::string& sceneName) const;
  engine::Shared<IdentifierDictionary> GetSceneIdentifiers(engine::Ref<engine::Scene> scene) const;

 private:
  static void OnSceneLoaded(engine::Ref<engine::Scene> scene, engine::LoadMode mode);

  engine::Dictionary<std::string, engine::Shared<IdentifierDictionary>> objects_;

  DESCRIBED(IdentifierManager)
};

}  // namespace Controller

inline namespace Helper {
namespace IdentifierHelper {

// The identifier, or the component T beside its target; none when there is no such id.
engine::Ref<ObjectIdentifier> GetElementById(engine::Ref<engine::Scene> scene, const std::string& id);
template <class T>
engine::Ref<T> GetElementById(engine::Ref<engine::Scene> scene, const std::string& id) {
  const engine::Ref<ObjectIdentifier> identifier = GetElementById(scene, id);
  return identifier ? identifier->Get<T>() : nullptr;
}

}  // namespace IdentifierHelper
}  // namespace Helper
}  // namespace Ashgrove::Common
