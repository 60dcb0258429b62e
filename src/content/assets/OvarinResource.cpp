/*
 * Holds the current asset manifest and the catalogue made from it, and turns addresses and ids
 * into asset handles. LoadManifest swaps in a new manifest, fills it from the file that the
 * settings point to and mounts its catalogue with Assets. The lookups go straight to the shared
 * manifest, so LoadManifest has to be called before them.
 */
#include "content/assets/OvarinResource.h"

#include "content/assets/BundleCatalogue.h"
#include "content/assets/BundleLoader.h"
#include "content/assets/OvarinSettings.h"
#include "content/assets/records/OvarinExceptions.h"
#include "engine/assets/Assets.h"
#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ovarin {
namespace OvarinResource {
namespace {

constinit Shared<OvarinManifest> manifest;
constinit std::shared_ptr<AssetSource> catalogue;

Shared<IOvarinAsset> HandleOn(const AssetDictionary::Record& record) {
  switch (record->Location) {
    case AssetLocation::BundlePackage:
      return std::make_shared<OvarinBundleAsset>(record);
    case AssetLocation::Resources:
      return std::make_shared<OvarinResourceAsset>(record);
    case AssetLocation::Editor:
      throw OvarinException("Editor assets can only be loaded in debug mode.");
  }
  // The number in a manifest file is cast to AssetLocation without a range check, so a record with
  // location 7 matches no case and ends here.
  return nullptr;
}

}  // namespace

const Shared<OvarinManifest>& Manifest() { return manifest; }

Task<> LoadManifest() {
  // The empty manifest is published before the file is read, so a lookup in the meantime throws
  // AssetNotFoundException instead of answering from the old one. The local copy marks which
  // manifest belongs to this call.
  const Shared<OvarinManifest> loading = manifest = std::make_shared<OvarinManifest>();
  Assets::Unmount(std::exchange(catalogue, nullptr), false);

  const Shared<AssetBundleSettings> settings = OvarinSettings::Current;
  const std::string path = PathUtilities::GetFullPath(settings->basePath, settings->ovarinManifest + ".ovarin");
  if (OvarinSettings::EmulateEnable && !std::filesystem::exists(path)) co_return;
  co_await loading->LoadFromFileAsync(path);
  // A second LoadManifest, or the shutdown stage, may have replaced the manifest during the wait.
  // This call then stops, so that its catalogue does not displace the newer one.
  if (loading != manifest) co_return;
  catalogue = std::make_shared<BundleCatalogue>(*loading->Assets);
  Assets::Mount(catalogue);
}

Shared<IOvarinAsset> Get(const std::string& address) { return HandleOn(manifest->GetAsset(address)); }
Shared<IOvarinAsset> GetByGuid(const std::string& guid) { return HandleOn(manifest->GetAssetByGuid(guid)); }

Task<Shared<IOvarinAsset>> GetAsync(std::string address) {
  // Assets is taken here on the calling thread, so the background work does not read the shared
  // manifest variable, which LoadManifest may reassign meanwhile. The lookup finishes on the
  // records that were current at the call.
  return InBackground([assets = manifest->Assets, address] { return HandleOn(assets->GetAsset(address)); });
}

Task<Shared<IOvarinAsset>> GetByGuidAsync(std::string guid) {
  return InBackground([assets = manifest->Assets, guid] { return HandleOn(assets->GetAssetByGuid(guid)); });
}

void UnloadUnusedAssets() { Core::BundleLoader::I()->UnloadUnusedAssets(); }
void UnloadBundles(bool unloadLoadedObjects) { Core::BundleLoader::I()->ReleaseAll(unloadLoadedObjects); }

AT_STAGE(ForgetManifest, Stage::EngineShutdown) {
  manifest = nullptr;
  catalogue = nullptr;
}

DESCRIBE_NAMESPACE(Ovarin::OvarinResource) {
  type.Properties<&Manifest>()
      .Methods<&LoadManifest, &Get, &GetByGuid, &GetAsync, &GetByGuidAsync, &UnloadUnusedAssets, &UnloadBundles>();
}

}  // namespace OvarinResource

DESCRIBE(OvarinLinker) {
  type.Fields<&OvarinLinker::guid>().Methods<&OvarinLinker::ToAsset, &OvarinLinker::ToAssetAsync>();
}

}  // namespace Ovarin
