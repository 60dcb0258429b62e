/*
 * Points the bundle cache at the folder and manifest of OvarinSettings::Current, which is asked at
 * each call, so replacing the settings redirects later calls.
 */
#include "content/assets/BundleLoader.h"

#include "content/assets/OvarinSettings.h"
#include "content/assets/records/OvarinExceptions.h"
#include "engine/base/types/Describe.h"

namespace Ovarin::Core {

std::filesystem::path BundleLoader::Folder() const { return OvarinSettings::Current->BundleDirectoryPath(); }

std::filesystem::path BundleLoader::ManifestFile() const { return OvarinSettings::Current->BundleManifestPath(); }

std::vector<std::string> BundleLoader::DependenciesOf(const std::string& name) const {
  // Dependencies come from the manifest; without it a bundle would be opened with its needs
  // unknown.
  if (!HasManifest()) throw OvarinException(name + " cannot be opened without the bundle manifest.");
  return BundleCache::DependenciesOf(name);
}

DESCRIBE(BundleLoader) {
  DescribeCache(type);
  type.Properties<&BundleLoader::HasBundleLoaded>().Methods<&BundleLoader::Init, &BundleLoader::LoadAsset>();
}

}  // namespace Ovarin::Core
