/*
 * Tells BundleCache where the framework's bundles and their manifest lie, and reads the manifest
 * on waking. EmulateInEditor must be set before that to have an effect.
 */
#include "framework/ashgrove/bundles/AssetBundleManager.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/ashgrove/config/Configure.h"

using namespace engine;

namespace Ashgrove::Data {

void AssetBundleManager::Init() {
  if (!EmulateInEditor) LoadManifest();
}

Task<Ref<Object>> AssetBundleManager::LoadAsset(std::string bundleName, std::string assetName) const {
  return LoadAssetAsync(std::move(bundleName), std::move(assetName));
}

std::filesystem::path AssetBundleManager::Folder() const {
  return Config::Configure::PACKAGE_PATH().value_or(Application::Settings().StreamingAssetsPath / "Packages");
}

// Follows a configured package folder unless it is configured itself. With neither, it is the file
// "Packages" inside the folder "Packages".
std::filesystem::path AssetBundleManager::ManifestFile() const {
  return Config::Configure::BUNDLE_MANIFEST_FILE_PATH().value_or(Folder() / "Packages");
}

DESCRIBE(AssetBundleManager) {
  using M = AssetBundleManager;
  DescribeCache(type);
  type.State<&M::EmulateInEditor>().Properties<&M::HasBundleLoaded>().Methods<&M::Init, &M::LoadAsset>();
}

}  // namespace Ashgrove::Data
