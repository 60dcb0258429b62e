#pragma once
#include <string>

#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"

// The login's credentials in the user's preferences, for the main thread. Nothing is cached, and whatever is saved is
// on disk when the call returns. Saving an empty text, a 0 or an empty map leaves what was stored before.
namespace Brannik::LocalSaveData {

using LongMap = engine::Shared<engine::Dictionary<std::string, int64_t>>;

// The chosen server. Each has credentials of its own; only the name is shared.
extern std::string serverIp;
// The preference keys of all stored map entries. The file "morrowSaveData" follows each change that is made here.
extern std::vector<std::string> mapKeyList;

std::string userName();
std::string token();
std::string refreshToken();
std::string accessToken();
int64_t userId();
LongMap avatarIds();
// By position in the map; 0 when it is empty.
int64_t GetAvatarIdsValue(int index);

void SetUserName(const std::string& name);
void SetToken(const std::string& text);
void SetRefreshToken(const std::string& text);
void SetAccessToken(const std::string& text);
void SetUserId(int64_t id);
void SetAvatarIds(const LongMap& ids);
// The name, the chosen server's credentials, and every listed map entry.
void ClearAll();

// Adds the file's keys to the list.
void LoadKeyList();
void SaveListKeys();

// The store beneath, by whole keys.

std::string GetNetKey(const std::string& key);
std::string LoadStr(const std::string& key);
int32_t LoadInt(const std::string& key);
float LoadFloat(const std::string& key);
int64_t LoadLong(const std::string& key);
LongMap LoadStrLongMap(const std::string& key);
void SaveStr(const std::string& key, const std::string& text);
void SaveInt(const std::string& key, int32_t value);
void SaveFloat(const std::string& key, float value);
void SaveLong(const std::string& key, int64_t value);
void SaveStrLongMap(const std::string& key, const LongMap& map);
void Save();
void DeleteKey(const std::string& key);
// Also the listed keys that contain it.
void ClearKey(const std::string& key);

}  // namespace Brannik::LocalSaveData
