/*
 * Opens the bundles of one folder and keeps them by name until they are unloaded. Load and
 * LoadAsync open what DependenciesOf lists first and the wanted bundle last, and each single open
 * ends in Keep, which alone adds to `bundles_`. Opens that wait are also listed in `opening_`, so
 * that callers asking for the same name share one task. `failures_` decides whether a failed open
 * is remembered or may be tried again. Without an earlier LoadManifest, the DependenciesOf of this
 * class finds nothing to open first.
 */
#include "framework/ashgrove/bundles/BundleCache.h"

#include <malloc.h>

#include "engine/assets/sources/BundleManifest.h"
#include "engine/base/Log.h"
#include "engine/base/system/Files.h"
#include "engine/scene/loop/Waits.h"

using namespace engine;

namespace Ashgrove::Data {

const std::string BundleCache::MANIFEST_ASSET_NAME = BundleManifest::AssetName;

void BundleCache::LoadManifest() {
  try {
    manifest_ = std::make_shared<BundleManifest>(BundleManifest::Read(ManifestFile()));
  } catch (const std::exception&) {
    Log::Info("Cannot load bundle manifest. If you do not use bundle, please ignore this message.");
  }
}

std::vector<std::string> BundleCache::DependenciesOf(const std::string& name) const {
  return manifest_ ? manifest_->GetAllDependencies(name) : std::vector<std::string>();
}

std::string BundleCache::BundleNameToBundlePath(const std::string& bundleFilename) const {
  if (!Files::StaysInside(bundleFilename))
    throw FileError(Format("the bundle name \"{0}\" leads out of the bundle folder", bundleFilename));
  return Folder() / bundleFilename;
}

BundleCache::Bundle BundleCache::Load(const std::string& fileName) {
  if (const Bundle* cached = bundles_.Find(fileName)) return *cached;
  // The list holds the indirect dependencies too, so LoadInternal need not look for more: when A
  // lists B and C, the order is B, C, A.
  for (const std::string& dependency : DependenciesOf(fileName)) LoadInternal(dependency);
  return LoadInternal(fileName);
}

BundleCache::Bundle BundleCache::LoadInternal(const std::string& bundleName) {
  if (const Bundle* cached = bundles_.Find(bundleName)) return *cached;
  return Keep(bundleName, AssetBundle::Open(BundleNameToBundlePath(bundleName)));
}

// The component may be gone after any wait, so these go on through a Ref.
Task<BundleCache::Bundle> BundleCache::LoadAsync(std::string fileName) {
  if (const Bundle* cached = bundles_.Find(fileName)) co_return *cached;
  const Ref<BundleCache> self = this;
  const std::vector<std::string> dependencies = DependenciesOf(fileName);
  // One after another. Under Failures::Forget a dependency that fails ends the load here, before
  // the bundle itself is opened; under Remember it counts as an empty bundle and the load goes on.
  for (const std::string& dependency : dependencies) co_await self->LoadInternalAsync(dependency);
  co_return co_await self->LoadInternalAsync(fileName);
}

Task<BundleCache::Bundle> BundleCache::LoadInternalAsync(std::string bundleName) {
  if (const Bundle* cached = bundles_.Find(bundleName)) co_return *cached;
  Task<Bundle> open = opening_.ValueOr(bundleName);
  // A task that ends with an exception before the Remove in OpenInBackground, as for a refused
  // name, stays listed. Replacing finished tasks lets the next caller try again.
  if (!open.IsValid() || open.IsDone()) open = opening_.Set(bundleName, OpenInBackground(bundleName));
  co_return co_await open;
}

Task<BundleCache::Bundle> BundleCache::OpenInBackground(std::string name) {
  const Ref<BundleCache> self = this;
  const Task<Bundle> open = AssetBundle::OpenAsync(BundleNameToBundlePath(name));
  const Bundle opened = co_await open;
  self->opening_.Remove(name);
  const Bundle kept = Keep(name, opened);
  if (!kept && failures_ == Failures::Forget) throw FileError("cannot open the bundle " + name);
  co_return kept;
}

BundleCache::Bundle BundleCache::Keep(const std::string& name, Bundle opened) {
  // A load that did not wait has overtaken this one.
  if (const Bundle* cached = bundles_.Find(name)) {
    if (opened) opened->Unload(false);
    return *cached;
  }
  // An empty entry makes later loads return none at once instead of trying the file again.
  if (opened || failures_ == Failures::Remember) bundles_.Add(name, opened);
  return opened;
}

BundleCache::Bundle BundleCache::GetAssetBundle(const std::string& fileName) const {
  // A remembered failure counts as loaded, so it comes back empty without this log line.
  if (!IsLoaded(fileName)) Log::Info("Bundle Not Found, Name is " + fileName);
  return bundles_.ValueOr(fileName);
}

Ref<Object> BundleCache::GetAsset(const std::string& bundleName, const std::string& assetName) const {
  const Bundle bundle = GetAssetBundle(bundleName);
  if (!bundle) throw FileError(Format("cannot load {0}: the bundle {1} is not open", assetName, bundleName));
  return bundle->LoadAsset(assetName);
}

Task<Ref<Object>> BundleCache::LoadAssetAsync(std::string bundleName, std::string assetName) const {
  const Ref<const BundleCache> self = this;
  // The bundle is looked up after the wait, so one that is unloaded in the meantime makes this
  // fail.
  co_await NextFrame();
  const Ref<Object> asset = self->GetAsset(bundleName, assetName);
  if (!asset) throw FileError(Format("the bundle {0} has no asset {1}", bundleName, assetName));
  co_return asset;
}

void BundleCache::Unload(const std::string& fileName, bool force) {
  const Bundle bundle = bundles_.ValueOr(fileName);
  if (!bundle) return;
  bundles_.Remove(fileName);
  bundle->Unload(force);
}

void BundleCache::ReleaseAll(bool unloadLoadedObjects) {
  // The map is emptied before the first Unload, so no lookup can find a bundle that is already
  // closed.
  for (const auto& [name, bundle] : std::exchange(bundles_, {})) {
    if (bundle) bundle->Unload(unloadLoadedObjects);
  }
}

void BundleCache::UnloadUnusedAssets() { malloc_trim(0); }

}  // namespace Ashgrove::Data
