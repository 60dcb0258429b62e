#pragma once
#include "framework/ashgrove/bundles/BundleCache.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Data {

// The framework's own bundles, for scripts and pools. Unless the configuration names others, they are those that the
// build leaves in "Packages" among the streaming assets.
class AssetBundleManager : public Common::Singleton::DCLSingletonBase<AssetBundleManager>, public BundleCache {
 public:
  static inline bool EmulateInEditor = false;  // Init reads no manifest

  AssetBundleManager() : BundleCache(Failures::Forget) {}

  static bool HasBundleLoaded() { return !I()->IsEmpty(); }
  void Init();
  // Of a loaded bundle; fails when it has no such asset. GetAsset gives it at once.
  engine::Task<engine::Ref<engine::Object>> LoadAsset(std::string bundleName, std::string assetName) const;

 protected:
  void OnWake() override { Init(); }

 private:
  std::filesystem::path Folder() const override;
  std::filesystem::path ManifestFile() const override;

  DESCRIBED(AssetBundleManager)
};

}  // namespace Ashgrove::Data
