/*
 * Forwards to the shared BundleLoader, to the manifest that OvarinResource holds, or to an
 * OvarinEncoder made for the call. It keeps no state of its own, so bundle names and addresses
 * mean whatever the last loaded settings and manifests say. LoadOvarinForCurrentPlatform is the
 * call that replaces them.
 */
#include "content/assets/OvarinMLAPI.h"

#include "content/assets/BundleLoader.h"
#include "content/assets/OvarinResource.h"
#include "content/assets/OvarinSettings.h"
#include "content/assets/records/OvarinEncoder.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ovarin::OvarinMLAPI {

using Core::BundleLoader;

bool IsLoaded(const std::string& fileName) { return BundleLoader::I()->IsLoaded(fileName); }
// Can give an empty pointer, where BundleCatalogue::BundleOf would throw.
Shared<AssetBundle> Load(const std::string& fileName) { return BundleLoader::I()->Load(fileName); }
Task<Shared<AssetBundle>> LoadAsync(std::string fileName) { return BundleLoader::I()->LoadAsync(std::move(fileName)); }
void Unload(const std::string& fileName, bool force) { BundleLoader::I()->Unload(fileName, force); }

void UnloadBundleOfAsset(const std::string& address, bool force) {
  // The whole bundle is unloaded, so the other assets packed in it are affected too.
  Unload(OvarinResource::Manifest()->GetAsset(address)->BundleName, force);
}

Ref<Object> LoadAsset(const std::string& bundleName, const std::string& assetName) {
  return BundleLoader::I()->LoadAsset(bundleName, assetName);
}

Task<Ref<Object>> LoadAssetAsync(std::string bundleName, std::string assetName) {
  return BundleLoader::I()->LoadAssetAsync(std::move(bundleName), std::move(assetName));
}

std::string EncodeManifest(const OvarinManifest& manifest) { return OvarinEncoder().EncodeManifest(*manifest.Assets); }
// Gives a separate dictionary and leaves the manifest in OvarinResource as it is.
AssetDictionary DecodeManifest(std::string_view bytes) { return OvarinEncoder().DecodeManifest(bytes); }
AssetDictionary DecodeManifest(std::istream& stream) { return OvarinEncoder().DecodeManifest(stream); }
std::string DecryptManifest(std::string_view) { throw std::runtime_error("Please use DecodeManifest instead."); }
std::string EncryptManifest(std::string_view) { throw std::runtime_error("Please use EncodeManifest instead."); }

std::vector<std::string> GetAllAssetsAtDirectory(const std::string& path) {
  return OvarinResource::Manifest()->GetAllAssetsAtDirectory(path);
}

Task<std::vector<std::string>> GetAllAssetsAtDirectoryAsync(std::string path) {
  // The search keeps the records that the manifest has at this moment, even if another load
  // replaces them before it ends.
  return OvarinResource::Manifest()->GetAllAssetsAtDirectoryAsync(std::move(path));
}

Task<> LoadOvarinForCurrentPlatform(BasePathType basePath, std::string bundleDirectory, std::string bundleManifest,
                                    std::string ovarinManifest) {
  // The settings must be in place before the loads, since BundleLoader takes its paths from them.
  // They are not put back if a load then fails.
  OvarinSettings::Current =
      Share(AssetBundleSettings{PlatformUtilities::Current(), basePath, std::move(bundleDirectory),
                                std::move(bundleManifest), std::move(ovarinManifest)});
  co_await OvarinResource::LoadManifest();
  BundleLoader::I()->LoadManifest();
}

// DecodeManifest is overloaded, so its plain name could not stand in this list.
DESCRIBE_NAMESPACE(Ovarin::OvarinMLAPI) {
  type.Methods<&IsLoaded, &Load, &LoadAsync, &Unload, &UnloadBundleOfAsset, &LoadAsset, &LoadAssetAsync,
               &GetAllAssetsAtDirectory, &GetAllAssetsAtDirectoryAsync, &LoadOvarinForCurrentPlatform>();
}

}  // namespace Ovarin::OvarinMLAPI
