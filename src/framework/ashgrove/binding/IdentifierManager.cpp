/*
 * Listens for loaded scenes and keeps one dictionary of identifiers for each scene name. Init
 * subscribes and creates the manager before the first scene; from then on OnSceneLoaded fills a
 * new dictionary from the scene's roots and stores it. IdentifierHelper goes from a scene to its
 * dictionary and on to the id, and gives none if either is absent.
 */
#include "framework/ashgrove/binding/IdentifierManager.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ashgrove::Common {

void IdentifierDictionary::SetInfo(Ref<ObjectIdentifier> identifier) {
  // The first identifier keeps the id. The message names the object of the one that was refused.
  if (!identifiers.TryAdd(identifier->Id(), identifier))
    Log::Error("Identifier {0} has already been recorded.", identifier->Owner().Name());
}

DESCRIBE(IdentifierDictionary) {
  using D = IdentifierDictionary;
  type.State<&D::identifiers>()
      .Methods<&D::SetInfo>()
      .Method<static_cast<Ref<ObjectIdentifier> (D::*)(const std::string&) const>(&D::GetInfo)>("GetInfo");
}

void IdentifierManager::Init() {
  // The instance is created only when Add reports success.
  if (Scenes::Loaded().Add(&OnSceneLoaded)) CreateInstance();
}

void IdentifierManager::OnSceneLoaded(Ref<Scene> scene, LoadMode mode) {
  const auto found = std::make_shared<IdentifierDictionary>();
  for (const Ref<SceneObject>& root : scene->Roots()) {
    for (const auto& identifier : root->GetComponentsInChildren<ObjectIdentifier>(Inactive::Include))
      found->SetInfo(identifier);
  }
  // Clearing has to come before Set, or the scene just loaded would be lost too. After A in single
  // mode and B additively both are kept; loading C in single mode then leaves C alone.
  if (mode == LoadMode::Single) I()->objects_.Clear();
  I()->objects_.Set(scene->Name(), found);
}

Shared<IdentifierDictionary> IdentifierManager::GetSceneIdentifiers(const std::string& sceneName) const {
  return objects_.ValueOr(sceneName);
}

Shared<IdentifierDictionary> IdentifierManager::GetSceneIdentifiers(Ref<Scene> scene) const {
  return scene ? GetSceneIdentifiers(scene->Name()) : nullptr;
}

// Subscribing this early lets the first scene's own load be heard.
AT_STAGE(WatchForIdentifiers, Stage::BeforeFirstScene) { IdentifierManager::Init(); }

DESCRIBE(IdentifierManager) {
  using M = IdentifierManager;
  using Found = Shared<IdentifierDictionary>;
  type.Methods<&M::Init>()
      .Method<Overload<Found(const std::string&) const>(&M::GetSceneIdentifiers)>("GetSceneIdentifiers")
      .Method<Overload<Found(Ref<Scene>) const>(&M::GetSceneIdentifiers)>("GetSceneIdentifiers");
}

Ref<ObjectIdentifier> IdentifierHelper::GetElementById(Ref<Scene> scene, const std::string& id) {
  const Shared<IdentifierDictionary> identifiers = IdentifierManager::I()->GetSceneIdentifiers(scene);
  return identifiers ? identifiers->GetInfo(id) : nullptr;
}

DESCRIBE_NAMESPACE(Ashgrove::Common::Helper::IdentifierHelper) {
  using Lookup = Ref<ObjectIdentifier> (*)(Ref<Scene>, const std::string&);
  type.Extension<static_cast<Lookup>(&IdentifierHelper::GetElementById)>("GetElementById");
}

}  // namespace Ashgrove::Common
