/*
 * Defines the errors of the asset code. The specific types derive from OvarinException, so one
 * handler for it, or for std::runtime_error, catches them too.
 */
#pragma once
#include <stdexcept>
#include <string>

namespace Ovarin {

inline constexpr const char* LOG_PREFIX = "<b>[Ovarin]</b> ";

struct OvarinException : std::runtime_error {
  // The prefix is added here, so the derived types pass their texts without it.
  explicit OvarinException(const std::string& text) : std::runtime_error(LOG_PREFIX + text) {}
};

// The text may also be an id, as AssetDictionary::GetAssetByGuid passes the one it could not find.
struct AssetNotFoundException : OvarinException {
  explicit AssetNotFoundException(const std::string& address) : OvarinException(address + " not found in manifest.") {}
};

// For an asset that is asked for as a scene; LoadSceneAsAssetException covers the reverse.
struct LoadAssetAsSceneException : OvarinException {
  explicit LoadAssetAsSceneException(const std::string& address)
      : OvarinException(address +
                        " is a asset. Cannot be load as a scene. Please use Load/LoadAsync method to load asset.") {}
};

struct LoadSceneAsAssetException : OvarinException {
  explicit LoadSceneAsAssetException(const std::string& address)
      : OvarinException(address +
                        " is a scene. Cannot be load as an asset. Please use LoadAsScene method to load scene.") {}
};

struct ProfileNotFoundException : OvarinException {
  ProfileNotFoundException() : OvarinException("Ovarin settings not found.") {}
};

// Takes the platform's name as text, so a platform without an OvarinPlatform value can still be
// named.
struct SettingsNotFoundException : OvarinException {
  explicit SettingsNotFoundException(const std::string& platform)
      : OvarinException("Ovarin settings for " + platform + " not found") {}
};

}  // namespace Ovarin
