#pragma once
#include "content/assets/OvarinManifest.h"
#include "content/assets/OvarinUtilities.h"
#include "engine/assets/AssetBundle.h"

// The asset manager at the level of bundles and manifests.
namespace Ovarin::OvarinMLAPI {

bool IsLoaded(const std::string& fileName);
engine::Shared<engine::AssetBundle> Load(const std::string& fileName);
engine::Task<engine::Shared<engine::AssetBundle>> LoadAsync(std::string fileName);
void Unload(const std::string& fileName, bool force);
// Throws AssetNotFoundException.
void UnloadBundleOfAsset(const std::string& address, bool force);
// The bundle must be open.
engine::Ref<engine::Object> LoadAsset(const std::string& bundleName, const std::string& assetName);
engine::Task<engine::Ref<engine::Object>> LoadAssetAsync(std::string bundleName, std::string assetName);

std::string EncodeManifest(const OvarinManifest& manifest);
AssetDictionary DecodeManifest(std::string_view bytes);
AssetDictionary DecodeManifest(std::istream& stream);
// Both always throw.
[[deprecated("Please use decode manifest instead.")]] std::string DecryptManifest(std::string_view bytes);
[[deprecated("Please use encode manifest instead.")]] std::string EncryptManifest(std::string_view text);

std::vector<std::string> GetAllAssetsAtDirectory(const std::string& path);
engine::Task<std::vector<std::string>> GetAllAssetsAtDirectoryAsync(std::string path);

// Like OvarinLoader::Init, with these settings in place of the profile's.
engine::Task<> LoadOvarinForCurrentPlatform(BasePathType basePath, std::string bundleDirectory,
                                            std::string bundleManifest, std::string ovarinManifest);

}  // namespace Ovarin::OvarinMLAPI
