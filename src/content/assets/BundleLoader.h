#pragma once
#include "content/assets/OvarinSingletonBase.h"
#include "framework/ashgrove/bundles/BundleCache.h"

namespace Ovarin::Core {

// The bundles of the current settings' folder. None opens without the bundle manifest, and one that could not be opened
// stays in the cache, empty, until ReleaseAll.
class BundleLoader : public OvarinSingletonBase<BundleLoader>, public Ashgrove::Data::BundleCache {
 public:
  BundleLoader() : BundleCache(Failures::Remember) {}

  static bool HasBundleLoaded() { return !I()->IsEmpty(); }
  void Init() { LoadManifest(); }

  // The bundle must be open. The second fails where the first gives none.
  engine::Ref<engine::Object> LoadAsset(const std::string& bundleName, const std::string& assetName) const {
    return GetAsset(bundleName, assetName);
  }
  using BundleCache::LoadAssetAsync;

 private:
  std::filesystem::path Folder() const override;
  std::filesystem::path ManifestFile() const override;
  std::vector<std::string> DependenciesOf(const std::string& name) const override;

  DESCRIBED(BundleLoader)
};

}  // namespace Ovarin::Core
