/*
 * Passes reads and writes on to the engine's Preferences after building the key. Account settings
 * go through AccountKey, which puts the account's prefix in front, and device settings through
 * DeviceKey, which leaves the key as it is. Both call SetKey first, so a login shows in the next
 * operation without any notice.
 */
#include "framework/game/account/PlayerPrefsMgr.h"

#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Application.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;

namespace PlayerPrefsMgr {
namespace {

std::string specialKey;

// Returns the caller's own string, so the result must not outlive the argument.
const std::string& DeviceKey(const std::string& key) {
  SetKey();
  return key;
}

// With the id "QUJD" and server 3, "BGMMute" becomes "QUJD3BGMMute".
std::string AccountKey(const std::string& key) {
  SetKey();
  return specialKey + key;
}

}  // namespace

AT_STAGE(ForgetAccountPrefix, Stage::EngineShutdown) { specialKey.clear(); }

// Without a record the prefix stays as it was. A record without an id gives the server's number
// alone.
void SetKey() {
  if (const auto record = PlayerModel::ServerRecord())
    specialKey = record->IdB64.value_or("") + ToString(record->ServerId);
}

void SetInt(const std::string& key, int value) { Preferences::SetInt(AccountKey(key), value); }
void SetFloat(const std::string& key, float value) { Preferences::SetFloat(AccountKey(key), value); }
void SetString(const std::string& key, const std::string& value) { Preferences::SetString(AccountKey(key), value); }
int GetInt(const std::string& key, int defaultValue) { return Preferences::GetInt(AccountKey(key), defaultValue); }
float GetFloat(const std::string& key, float defaultValue) {
  return Preferences::GetFloat(AccountKey(key), defaultValue);
}
std::string GetString(const std::string& key) { return Preferences::GetString(AccountKey(key)); }

void SetIntWithoutSpecialKey(const std::string& key, int value) { Preferences::SetInt(DeviceKey(key), value); }
void SetStringWithoutSpecialKey(const std::string& key, const std::string& value) {
  Preferences::SetString(DeviceKey(key), value);
}
int GetIntWithoutSpecialKey(const std::string& key) { return Preferences::GetInt(DeviceKey(key)); }
std::string GetStringWithoutSpecialKey(const std::string& key) { return Preferences::GetString(DeviceKey(key)); }

// The setters above do not call this; who needs the value on disk at once must do so, as
// GameSettings does.
void Save() { Preferences::Save(); }

DESCRIBE_NAMESPACE(PlayerPrefsMgr) {
  type.Methods<&SetKey, &SetInt, &SetFloat, &SetString, &GetString, &SetIntWithoutSpecialKey,
               &SetStringWithoutSpecialKey, &GetIntWithoutSpecialKey, &GetStringWithoutSpecialKey, &Save>();
  // Described apart from the others because they have a default argument, which the description
  // has to repeat.
  type.Methods<&GetInt>().Defaults({0});
  type.Methods<&GetFloat>().Defaults({0.0f});
}

}  // namespace PlayerPrefsMgr
