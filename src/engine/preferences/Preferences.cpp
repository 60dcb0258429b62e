/*
 * Keeps typed settings in three in-memory maps behind one mutex, and moves them to and from a JSON
 * file. The public getters and setters go through the templates Get and Set, which are told by
 * member pointer which map to use. A change only raises a flag. Save turns the values into text
 * under the lock but writes it after letting go, so that readers do not wait for the disk. Opening
 * happens at an engine start-up stage and a last save at shutdown.
 */
#include "engine/preferences/Preferences.h"

#include <map>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

namespace engine {
namespace {

// The transparent std::less<> lets find and contains take a string_view without building a string
// first.
template <class T>
using Entries = std::map<std::string, T, std::less<>>;

struct PreferencesFile {
  Entries<std::string> Texts;
  Entries<int32_t> Integers;
  Entries<float> Floats;

  // Adding the counts, unlike joining them with ||, runs all three erasures.
  bool Erase(const std::string& key) { return Texts.erase(key) + Integers.erase(key) + Floats.erase(key) > 0; }

  DESCRIBED(PreferencesFile)
};

struct Store {
  // Guards File, Values and Changed. Where both mutexes are held, SaveMutex is taken first; the
  // other order could deadlock with Save.
  std::mutex Mutex;
  std::mutex SaveMutex;  // keeps an older state from being written over a newer one
  std::filesystem::path File;
  PreferencesFile Values;
  bool Changed = false;
};
// It is not deleted, so it stays usable while static objects are being destroyed.
Store& store = *new Store;

template <class T>
T Get(Entries<T> PreferencesFile::*kind, std::string_view key, T fallback) {
  const std::lock_guard lock(store.Mutex);
  const auto found = (store.Values.*kind).find(key);
  // The result is copied before the lock is released, so a later Set cannot change it under the
  // caller.
  return found == (store.Values.*kind).end() ? fallback : found->second;
}

template <class T>
void Set(Entries<T> PreferencesFile::*kind, std::string key, T value) {
  const std::lock_guard lock(store.Mutex);
  Entries<T>& entries = store.Values.*kind;
  // Storing an equal value leaves Changed alone, so it causes no write. NaN differs from itself
  // and counts as a change each time.
  if (const auto found = entries.find(key); found != entries.end() && found->second == value) return;
  // Clears the key from all kinds, since emplace would not replace an entry. After
  // SetFloat("volume", 0.5f), SetInt("volume", 3) leaves only the integer, and GetFloat gives its
  // fallback.
  store.Values.Erase(key);
  entries.emplace(std::move(key), std::move(value));
  store.Changed = true;
}

PreferencesFile ReadOrSetAside(const std::filesystem::path& file) {
  try {
    return std::filesystem::exists(file) ? Json::Read<PreferencesFile>(Files::Read(file)) : PreferencesFile();
  } catch (const std::exception& problem) {
    const std::filesystem::path aside = file.string() + ".broken";
    std::error_code failure;
    // With the error code a failed move does not throw, and start-up goes on with defaults.
    std::filesystem::rename(file, aside, failure);
    Log::Error("The preferences in {0} cannot be read ({1}); {2}. Starting with defaults.", file, problem.what(),
               failure ? "the file cannot be moved either" : "the file is kept as " + aside.filename().string());
    return {};
  }
}

}  // namespace

namespace Preferences {

std::string GetString(std::string_view key, std::string_view fallback) {
  return Get(&PreferencesFile::Texts, key, std::string(fallback));
}
int32_t GetInt(std::string_view key, int32_t fallback) { return Get(&PreferencesFile::Integers, key, fallback); }
float GetFloat(std::string_view key, float fallback) { return Get(&PreferencesFile::Floats, key, fallback); }
void SetString(std::string_view key, std::string_view value) {
  Set(&PreferencesFile::Texts, std::string(key), std::string(value));
}
void SetInt(std::string_view key, int32_t value) { Set(&PreferencesFile::Integers, std::string(key), value); }
void SetFloat(std::string_view key, float value) { Set(&PreferencesFile::Floats, std::string(key), value); }

bool HasKey(std::string_view key) {
  const std::lock_guard lock(store.Mutex);
  return store.Values.Texts.contains(key) || store.Values.Integers.contains(key) || store.Values.Floats.contains(key);
}

void DeleteKey(std::string_view key) {
  const std::lock_guard lock(store.Mutex);
  // The |= keeps an earlier unsaved change marked when this key does not exist.
  store.Changed |= store.Values.Erase(std::string(key));
}

void DeleteAll() {
  const std::lock_guard lock(store.Mutex);
  store.Values = {};
  store.Changed = true;
}

bool Save() {
  // Held until the file is written. A second Save waits here and takes its values afterwards, so
  // the newer text lands last.
  const std::lock_guard saving(store.SaveMutex);
  std::unique_lock lock(store.Mutex);
  // Lowered under the same lock that covers the copying, so a Set during the write raises it again
  // for the next Save.
  if (!std::exchange(store.Changed, false)) return true;
  const std::string text = Json::Write(store.Values);
  const std::filesystem::path file = store.File;
  lock.unlock();
  try {
    Files::Write(file, text, Files::Readers::OwnerOnly);
    return true;
  } catch (const FileError& error) {
    Log::Error("The preferences were not saved: {0}", error.what());
    lock.lock();
    // Raised again so that a later Save retries, even if nothing else changes.
    store.Changed = true;
    return false;
  }
}

void Open(const std::filesystem::path& file) {
  Files::RemoveUnfinished(file);
  // Read before the lock is taken, so other threads can go on using the old values meanwhile.
  PreferencesFile values = ReadOrSetAside(file);
  const std::lock_guard lock(store.Mutex);
  store.File = file;
  store.Values = std::move(values);
  store.Changed = false;
}

}  // namespace Preferences

AT_STAGE(OpenPreferences, Stage::Engine, -100) {
  Preferences::Open(Application::Settings().PersistentDataPath / "preferences.json");
}
AT_STAGE(SavePreferences, Stage::EngineShutdown, 100) { Preferences::Save(); }

DESCRIBE(PreferencesFile) {
  type.Fields<&PreferencesFile::Texts, &PreferencesFile::Integers, &PreferencesFile::Floats>();
}

DESCRIBE_NAMESPACE(engine::Preferences) {
  using namespace Preferences;
  type.Methods<&SetString, &SetInt, &SetFloat, &HasKey, &DeleteKey, &DeleteAll, &Save>();
  // Function pointers carry no default arguments, so the header's fallbacks are repeated here and
  // must change together with them.
  type.Methods<&GetString>().Defaults({""}).Methods<&GetInt>().Defaults({0}).Methods<&GetFloat>().Defaults({0.0f});
}

}  // namespace engine
