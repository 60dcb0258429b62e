#pragma once
#include <filesystem>
#include <string>

// The user's small settings, by key, for any thread. Reads come from memory. A key holds one kind of value at a time;
// asking for another kind gives the fallback.
namespace engine::Preferences {

std::string GetString(std::string_view key, std::string_view fallback = {});
int32_t GetInt(std::string_view key, int32_t fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
void SetString(std::string_view key, std::string_view value);
void SetInt(std::string_view key, int32_t value);
void SetFloat(std::string_view key, float value);

bool HasKey(std::string_view key);
void DeleteKey(std::string_view key);
void DeleteAll();

// Writes what has changed; the application does so too when it shuts down. False, with an error logged, on failure.
bool Save();
// Forgets what is in memory and reads this file; the application does so at start-up. A file that cannot be read is
// renamed to end in ".broken" and reported.
void Open(const std::filesystem::path& file);

}  // namespace engine::Preferences
