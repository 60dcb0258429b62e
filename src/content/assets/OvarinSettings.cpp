/*
 * Finds the settings of the running platform and turns their relative names into full paths. Load
 * reads the profile resource, picks the entry for the current platform and stores both in shared
 * variables, from which the manifest loader takes its folder and file name. Load has to run before
 * that loader.
 */
#include "content/assets/OvarinSettings.h"

#include "content/assets/records/OvarinExceptions.h"
#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ovarin {

std::string AssetBundleSettings::GetPath(const std::string& path) const {
  using enum BasePathType;
  // A number that is no kind of base folder, such as 99, falls back to ProjectDataPath here,
  // whereas GetFullPath would throw for it. ProjectDataPath itself takes the same way with the
  // same result.
  const bool isElsewhere = basePath == AbsolutePath || basePath == ProjectRootPath || basePath == StreamingAssetsPath ||
                           basePath == PersistentDataPath;
  return PathUtilities::GetFullPath(isElsewhere ? basePath : ProjectDataPath, path);
}

Shared<AssetBundleSettings> OvarinProfile::Get(OvarinPlatform platform) const {
  for (const Shared<AssetBundleSettings>& entry : settings) {
    // The first match wins, so a second entry for the same platform has no effect.
    if (entry->platform == platform) return entry;
  }
  throw SettingsNotFoundException(Application::Settings().Platform);
}

Shared<AssetBundleSettings> OvarinProfile::CurrentSettings() const { return Get(PlatformUtilities::Current()); }

namespace OvarinSettings {

constinit Shared<AssetBundleSettings> Current;
constinit Ref<OvarinProfile> Profile;
constinit bool EmulateEnable = false;

void Load() {
  // Reset by each load, so a tool that wants emulation has to set it after Load.
  EmulateEnable = false;
  const auto profile = Assets::LoadResource<OvarinProfile>(OvarinConstants::RUNTIME_PROFILE_RESOURCE_PATH);
  // Thrown before anything is stored, so Profile and Current keep their earlier values when the
  // resource is missing.
  if (!profile) throw ProfileNotFoundException();
  Profile = profile;
  Current = profile->CurrentSettings();
}

AT_STAGE(ForgetSettings, Stage::EngineShutdown) {
  Current = nullptr;
  Profile = nullptr;
  EmulateEnable = false;
}

DESCRIBE_NAMESPACE(Ovarin::OvarinSettings) { type.State<&Current, &Profile, &EmulateEnable>().Methods<&Load>(); }

}  // namespace OvarinSettings

DESCRIBE(AssetBundleSettings) {
  using S = AssetBundleSettings;
  type.Fields<&S::platform, &S::basePath, &S::bundleDirectory, &S::bundleManifest, &S::ovarinManifest>()
      .Properties<&S::Platform, &S::BasePath, &S::BundleDirectory, &S::BundleManifest, &S::OvarinManifest,
                  &S::BundleDirectoryPath, &S::BundleManifestPath, &S::OvarinManifestPath>()
      .Methods<&S::GetPath>();
}

DESCRIBE(OvarinProfile) {
  using P = OvarinProfile;
  type.Inherits<Asset>()
      .Fields<&P::shaderVariantCollection, &P::settings>()
      .Properties<&P::CurrentSettings>()
      .Methods<&P::Get>();
}

}  // namespace Ovarin
