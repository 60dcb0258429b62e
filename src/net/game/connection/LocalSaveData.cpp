/*
 * Login credentials and avatar ids are kept between runs in the engine's Preferences. All but the
 * user name are filed under keys that contain serverIp, so that has to be set before they are read
 * or written. A map is stored as one entry per element, and mapKeyList remembers the full keys of
 * those entries. The list has a file of its own, which LoadKeyList must read before maps from an
 * earlier run can be found.
 */
#include "net/game/connection/LocalSaveData.h"

#include "engine/base/Log.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Brannik::LocalSaveData {
namespace {

// The first separator stands between a map's key and an element's name, the second between the
// keys in the list file. Neither may occur in serverIp or in a name, or the parts will not split
// as they were joined.
constexpr const char* EntrySeparator = "#";
constexpr const char* ListSeparator = "$";

constexpr const char* UserName = "_userName";
constexpr const char* Token = "_token";
constexpr const char* RefreshToken = "_refreshToken";
constexpr const char* AccessToken = "_accessToken";
constexpr const char* UserId = "_userId";
constexpr const char* AvatarIds = "_avatarIds";

std::filesystem::path KeyListFile() { return Application::Settings().PersistentDataPath / "morrowSaveData"; }

// Removes matching entries from Preferences and from the list in one pass, so that the two stay in
// step. The part may stand anywhere in a key. The file is rewritten only if something was removed.
void DeleteListedKeysWith(std::string_view part) {
  const size_t deleted = std::erase_if(mapKeyList, [&](const std::string& listed) {
    if (!Text::Contains(listed, part)) return false;
    DeleteKey(listed);
    return true;
  });
  if (deleted > 0) SaveListKeys();
}

}  // namespace

std::string serverIp;
std::vector<std::string> mapKeyList;

// Clears only the memory; the file and the Preferences stay.
AT_STAGE(ForgetKeyList, Stage::Shutdown) {
  serverIp.clear();
  mapKeyList.clear();
}

std::string userName() { return LoadStr(UserName); }
std::string token() { return LoadStr(GetNetKey(Token)); }
std::string refreshToken() { return LoadStr(GetNetKey(RefreshToken)); }
std::string accessToken() { return LoadStr(GetNetKey(AccessToken)); }
int64_t userId() { return LoadLong(GetNetKey(UserId)); }
LongMap avatarIds() { return LoadStrLongMap(GetNetKey(AvatarIds)); }

int64_t GetAvatarIdsValue(int index) {
  const std::vector<int64_t> ids = avatarIds()->Values();
  // Without saved ids the result is 0 for any index. Otherwise an index outside the list makes
  // at() throw std::out_of_range.
  return ids.empty() ? 0 : ids.at(index);
}

void SetUserName(const std::string& name) { SaveStr(UserName, name); }
void SetToken(const std::string& text) { SaveStr(GetNetKey(Token), text); }
void SetRefreshToken(const std::string& text) { SaveStr(GetNetKey(RefreshToken), text); }
void SetAccessToken(const std::string& text) { SaveStr(GetNetKey(AccessToken), text); }
void SetUserId(int64_t id) { SaveLong(GetNetKey(UserId), id); }
void SetAvatarIds(const LongMap& ids) { SaveStrLongMap(GetNetKey(AvatarIds), ids); }

void ClearAll() {
  DeleteKey(UserName);
  // Only the credentials of the current serverIp are deleted here. The avatar ids are missing from
  // this row because they exist as listed entries, not under a single key.
  for (const char* key : {Token, RefreshToken, AccessToken, UserId}) DeleteKey(GetNetKey(key));
  DeleteListedKeysWith("");
  Save();
}

// Appends without looking for duplicates, so call it once, while the list is still empty. On a
// first run there is no file and the list stays as it is.
void LoadKeyList() {
  if (!std::filesystem::exists(KeyListFile())) return;
  const std::string text = Files::Read(KeyListFile());
  Log::Info("文件--读取 {0} 路径{1}", text, KeyListFile());
  for (const std::string& key : Text::Split(text, ListSeparator)) {
    Log::Info("文件-- key:" + key);
    mapKeyList.push_back(key);
  }
}

void SaveListKeys() {
  const std::string text = Text::Join(mapKeyList, ListSeparator);
  Log::Info("文件--写入 {0} 路径{1}", text, KeyListFile());
  Files::Write(KeyListFile(), text, Files::Readers::OwnerOnly);
}

// With serverIp "s1" the token's key becomes "_s1_token".
std::string GetNetKey(const std::string& key) { return '_' + serverIp + key; }
std::string LoadStr(const std::string& key) { return Preferences::GetString(key); }
int32_t LoadInt(const std::string& key) { return Preferences::GetInt(key); }
float LoadFloat(const std::string& key) { return Preferences::GetFloat(key); }

// 64-bit numbers are stored as text, since SaveInt and LoadInt carry only 32 bits. A missing
// number reads as 0.
int64_t LoadLong(const std::string& key) {
  const std::string text = LoadStr(key);
  return text.empty() ? 0 : Parse<int64_t>(text);
}

LongMap LoadStrLongMap(const std::string& key) {
  Dictionary<std::string, int64_t> map;
  for (const std::string& listed : mapKeyList) {
    const std::vector<std::string> fields = Text::Split(listed, EntrySeparator);
    // For the key "_s1_avatarIds", the listed "_s1_avatarIds#7" splits into that key and "7", and
    // the number stored under the full entry becomes the value of "7". Listed keys without a
    // separator are skipped.
    if (Text::Contains(listed, key) && fields.size() > 1) map.Set(fields[1], LoadLong(listed));
  }
  return Share(std::move(map));
}

void SaveStr(const std::string& key, const std::string& text) {
  // An empty text leaves the stored one untouched; to remove a value, use DeleteKey. The number
  // savers treat 0 the same way.
  if (text.empty()) return;
  Preferences::SetString(key, text);
  Save();
}

void SaveInt(const std::string& key, int32_t value) {
  if (value == 0) return;
  Preferences::SetInt(key, value);
  Save();
}

void SaveFloat(const std::string& key, float value) {
  if (value == 0) return;
  Preferences::SetFloat(key, value);
  Save();
}

void SaveLong(const std::string& key, int64_t value) {
  if (value != 0) SaveStr(key, ToString(value));
}

void SaveStrLongMap(const std::string& key, const LongMap& map) {
  // Saving adds and overwrites: entries of an earlier map that are absent from this one stay
  // stored. The map must not be null.
  if (map->empty()) return;
  const size_t listedBefore = mapKeyList.size();
  for (const auto& [name, value] : *map) {
    const std::string entry = key + EntrySeparator + name;
    // Written directly rather than through SaveLong, which would leave out zeros and save the
    // Preferences once per element.
    Preferences::SetString(entry, ToString(value));
    if (std::ranges::find(mapKeyList, entry) == mapKeyList.end()) mapKeyList.push_back(entry);
  }
  // The loop only ever adds keys, so an unchanged size means that the file is still up to date.
  if (mapKeyList.size() > listedBefore) SaveListKeys();
  Save();
}

void Save() { Preferences::Save(); }
void DeleteKey(const std::string& key) { Preferences::DeleteKey(key); }

// Covers both forms of storage: the plain value under the key, and the entries of a map saved
// under it.
void ClearKey(const std::string& key) {
  DeleteKey(key);
  DeleteListedKeysWith(key);
}

DESCRIBE_NAMESPACE(Brannik::LocalSaveData) {
  type.State<&serverIp, &mapKeyList>()
      .Property<&userName, &SetUserName>()
      .Property<&token, &SetToken>()
      .Property<&refreshToken, &SetRefreshToken>()
      .Property<&accessToken, &SetAccessToken>()
      .Property<&userId, &SetUserId>()
      .Property<&avatarIds, &SetAvatarIds>()
      .Methods<&GetAvatarIdsValue, &ClearAll, &LoadKeyList, &SaveListKeys, &GetNetKey, &LoadStr, &LoadInt, &LoadFloat,
               &LoadLong, &LoadStrLongMap, &SaveStr, &SaveInt, &SaveFloat, &SaveLong, &SaveStrLongMap, &Save,
               &DeleteKey, &ClearKey>();
}

}  // namespace Brannik::LocalSaveData
