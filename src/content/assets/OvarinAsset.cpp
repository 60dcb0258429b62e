/*
 * Loads an asset or a scene through a fixed sequence: check the manifest's IsScene, make the
 * holder ready, then fetch the asset or hand the scene's path to Scenes. The subclasses supply
 * only the opening and fetching steps, so the scene check cannot differ between bundles and
 * resources.
 */
#include "content/assets/OvarinAsset.h"

#include "content/assets/BundleCatalogue.h"
#include "content/assets/BundleLoader.h"
#include "content/assets/OvarinScene.h"
#include "content/assets/records/OvarinExceptions.h"
#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ovarin {

Ref<Object> OvarinAsset::LoadAs(const TypeInfo& type) const {
  if (Manifest->IsScene) throw LoadSceneAsAssetException(Manifest->Address);
  return Fetch(type);
}

Task<Ref<Object>> OvarinAsset::LoadAsyncAs(const TypeInfo& type) const {
  if (Manifest->IsScene) throw LoadSceneAsAssetException(Manifest->Address);
  co_await OpenAsync();
  // The fetch comes a frame after the opening, even where OpenAsync has nothing to wait for.
  co_await NextFrame();
  const Ref<Object> asset = Fetch(type);
  if (!asset) throw OvarinException(Format("There is no {0} at {1}.", type.Name, Manifest->Address));
  co_return asset;
}

void OvarinAsset::LoadAsScene(LoadMode mode) const {
  if (!Manifest->IsScene) throw LoadAssetAsSceneException(Manifest->Address);
  // The bundle has to be open before the engine is asked for a scene that lies in it.
  Open();
  Scenes::Scene::I()->Load(Manifest->GetScenePath(), mode);
}

Task<> OvarinAsset::LoadAsSceneAsync(LoadMode mode, Scenes::ProgressCallback callback) const {
  if (!Manifest->IsScene) throw LoadAssetAsSceneException(Manifest->Address);
  co_await OpenAsync();
  const Task<> loading = Scenes::Scene::I()->LoadAsync(Manifest->GetScenePath(), mode, callback);
  co_await loading;
}

// The default for assets that need no opening, such as those in resources.
Task<> OvarinAsset::OpenAsync() const { co_return; }

// Called for its effect: the loader's cache keeps the bundle, and BundleOf throws if there is
// none.
void OvarinBundleAsset::Open() const { BundleCatalogue::BundleOf(*Manifest); }

Task<> OvarinBundleAsset::OpenAsync() const { co_await Core::BundleLoader::I()->LoadAsync(Manifest->BundleName); }

Ref<Object> OvarinBundleAsset::Fetch(const TypeInfo& type) const {
  return Assets::LoadFrom(BundleCatalogue::BundleOf(*Manifest)->Source(), Manifest->Address, type);
}

// Resources are found by ResourcePath, not by the Address that bundles use.
Ref<Object> OvarinResourceAsset::Fetch(const TypeInfo& type) const {
  return Assets::Load(Assets::ResourceAddress(Manifest->ResourcePath), type);
}

DESCRIBE(IOvarinAsset) {
  using A = IOvarinAsset;
  type.Method<&A::Load<Object>>("Load")
      .Method<&A::LoadAsync<Object>>("LoadAsync")
      .Methods<&A::GetLocation, &A::LoadAsScene, &A::LoadAsSceneAsync>()
      .Defaults({nullptr});
}

DESCRIBE(OvarinAsset) { type.Inherits<IOvarinAsset>().State<&OvarinAsset::Manifest>(); }
DESCRIBE(OvarinBundleAsset) { type.Inherits<OvarinAsset>(); }
DESCRIBE(OvarinResourceAsset) { type.Inherits<OvarinAsset>(); }

}  // namespace Ovarin
