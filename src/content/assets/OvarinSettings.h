#pragma once
#include <vector>

#include "content/assets/OvarinUtilities.h"
#include "engine/assets/Asset.h"
#include "engine/base/Nullable.h"

namespace Ovarin {

// Where one platform keeps its bundles and the two manifests.
struct AssetBundleSettings {
  OvarinPlatform platform = OvarinPlatform::Editor;
  BasePathType basePath = BasePathType::AbsolutePath;
  std::string bundleDirectory = "Packages";
  std::string bundleManifest = "Packages/Packages";
  std::string ovarinManifest = "Packages/manifest";  // without its ending

  OvarinPlatform Platform() const { return platform; }
  BasePathType BasePath() const { return basePath; }
  const std::string& BundleDirectory() const { return bundleDirectory; }
  const std::string& BundleManifest() const { return bundleManifest; }
  const std::string& OvarinManifest() const { return ovarinManifest; }

  // Below the base folder, which is the data folder for a number that is no kind.
  std::string GetPath(const std::string& path) const;
  std::string BundleDirectoryPath() const { return GetPath(bundleDirectory); }
  std::string BundleManifestPath() const { return GetPath(bundleManifest); }
  std::string OvarinManifestPath() const { return GetPath(ovarinManifest) + ".ovarin"; }

  DESCRIBED(AssetBundleSettings)
};

// The built-in resource "Ovarin/RuntimeProfile".
class OvarinProfile : public engine::Asset {
 public:
  engine::Ref<engine::Asset> shaderVariantCollection;  // for tools
  std::vector<engine::Shared<AssetBundleSettings>> settings;

  // The platform's first entry. Both throw SettingsNotFoundException.
  engine::Shared<AssetBundleSettings> Get(OvarinPlatform platform) const;
  engine::Shared<AssetBundleSettings> CurrentSettings() const;

  DESCRIBED(OvarinProfile)
};

// Set on the main thread before anything reads them, and forgotten at shutdown.
namespace OvarinSettings {

// Both are none before the first Load.
extern engine::Shared<AssetBundleSettings> Current;
extern engine::Ref<OvarinProfile> Profile;
// For tools: a missing asset manifest is no failure, and folders list nothing.
extern bool EmulateEnable;

// Throws ProfileNotFoundException and SettingsNotFoundException.
void Load();

}  // namespace OvarinSettings
}  // namespace Ovarin
