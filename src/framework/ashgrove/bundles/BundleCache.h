#pragma once
#include "engine/assets/AssetBundle.h"
#include "engine/base/Dictionary.h"

namespace engine {
struct BundleManifest;
}

namespace Ashgrove::Data {

// What a component that keeps bundles has: those of one folder by their file names, each opened after the ones that it
// depends on. Uses are not counted, so a bundle stays until somebody unloads it, whoever else still needs it.
class BundleCache {
 public:
  using Bundle = engine::Shared<engine::AssetBundle>;

  static const std::string MANIFEST_ASSET_NAME;

  virtual ~BundleCache() = default;

  // Never fails: it says so in the log and keeps the manifest that it had.
  void LoadManifest();

  // With its dependencies. A second open of a bundle that is on its way joins the first.
  Bundle Load(const std::string& fileName);
  engine::Task<Bundle> LoadAsync(std::string fileName);
  // Without them.
  Bundle LoadInternal(const std::string& bundleName);
  engine::Task<Bundle> LoadInternalAsync(std::string bundleName);

  bool IsLoaded(const std::string& fileName) const { return bundles_.Contains(fileName); }
  // None, with a line in the log, when it is not loaded.
  Bundle GetAssetBundle(const std::string& fileName) const;
  Bundle operator[](const std::string& fileName) const { return GetAssetBundle(fileName); }
  // Of a loaded bundle, or it throws. None when the bundle has no such asset.
  engine::Ref<engine::Object> GetAsset(const std::string& bundleName, const std::string& assetName) const;

  // With `force`, what was loaded from it is destroyed.
  void Unload(const std::string& fileName, bool force);
  void ReleaseAll(bool unloadLoadedObjects);
  // References are not counted, so an asset goes only with its bundle. This gives the memory of those that went back
  // to the system.
  void UnloadUnusedAssets();

  // Throws FileError for a name that leads out of the folder.
  std::string BundleNameToBundlePath(const std::string& bundleFilename) const;

 protected:
  // What becomes of a bundle that cannot be opened: an empty entry, or nothing but a failed task.
  enum class Failures { Remember, Forget };

  explicit BundleCache(Failures failures) : failures_(failures) {}

  bool IsEmpty() const { return bundles_.empty(); }
  bool HasManifest() const { return manifest_ != nullptr; }
  // In the next frame. Fails where GetAsset gives none.
  engine::Task<engine::Ref<engine::Object>> LoadAssetAsync(std::string bundleName, std::string assetName) const;

  virtual std::filesystem::path Folder() const = 0;
  virtual std::filesystem::path ManifestFile() const = 0;
  // Direct and indirect ones; none without a manifest.
  virtual std::vector<std::string> DependenciesOf(const std::string& name) const;

  template <class Described>
  static void DescribeCache(engine::TypeBuilder<Described>& type) {
    using C = BundleCache;
    type.template State<&C::MANIFEST_ASSET_NAME>()
        .template Methods<&C::LoadManifest, &C::Load, &C::LoadAsync, &C::LoadInternal, &C::LoadInternalAsync,
                          &C::IsLoaded, &C::GetAssetBundle, &C::GetAsset, &C::LoadAssetAsync, &C::Unload,
                          &C::ReleaseAll, &C::UnloadUnusedAssets, &C::BundleNameToBundlePath>();
  }

 private:
  engine::Task<Bundle> OpenInBackground(std::string name);
  Bundle Keep(const std::string& name, Bundle opened);

  Failures failures_;
  std::shared_ptr<const engine::BundleManifest> manifest_;
  engine::Dictionary<std::string, Bundle> bundles_;
  engine::Dictionary<std::string, engine::Task<Bundle>> opening_;
};

}  // namespace Ashgrove::Data
