#pragma once
#include "engine/base/Dictionary.h"
#include "framework/ashgrove/config/ConfigItem.h"

// The built-in resource "Ashgrove/Config", for the main thread. It is read at start-up, or else when first needed.
namespace Ashgrove::Config::Configure {

// Does nothing when there is no such resource, or when it was read and `force` is false. Throws JsonError.
void Load(bool force = false);

// For the running platform. Throws AshgroveException when the key is not configured.
std::string GetPath(const std::string& key);
// A member of "config". Throws KeyNotFound.
ConfigItem Get(const std::string& key);
// Each value as JSON.
engine::Dictionary<std::string, std::string> KnownEventArguments();

// Folders.
inline std::string LOCAL_DATA_PATH() { return GetPath("LOCAL_DATA_PATH"); }
inline std::string USER_DATA_PATH() { return GetPath("USER_DATA_PATH"); }
inline std::string USER_SAVE_PATH() { return GetPath("USER_SAVE_PATH"); }
inline std::string LOG_PATH() { return GetPath("LOG_PATH"); }
inline std::string ERROR_REPORTER_PATH() { return GetPath("ERROR_REPORTER_PATH"); }
// Files.
inline std::string LANGUAGE_DATA_PATH() { return GetPath("LANGUAGE_DATA_PATH"); }
inline std::string LUA_PACK_PATH() { return GetPath("LUA_PACK_PATH"); }
inline std::string QUORL_PACK_PATH() { return GetPath("QUORL_PACK_PATH"); }

// Obsolete; kept for old callers.
inline std::optional<std::string> PACKAGE_PATH() { return std::nullopt; }
inline std::optional<std::string> BUNDLE_MANIFEST_FILE_PATH() { return std::nullopt; }
inline std::optional<std::string> DATA_BASE_PATH() { return std::nullopt; }
inline std::optional<std::string> RUMBEL_PACK_PATH() { return std::nullopt; }

}  // namespace Ashgrove::Config::Configure
