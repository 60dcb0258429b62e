#pragma once
#include <string>

// The settings that stay on the device, kept apart by account: keys get the player's id and server in front. Before the
// first login they get nothing, and after a logout those of the last account.
namespace PlayerPrefsMgr {

// Takes the prefix from the player's record if that is there. Every operation but Save does so.
void SetKey();

void SetInt(const std::string& key, int value);
void SetFloat(const std::string& key, float value);
void SetString(const std::string& key, const std::string& value);
int GetInt(const std::string& key, int defaultValue = 0);
float GetFloat(const std::string& key, float defaultValue = 0);
std::string GetString(const std::string& key);

// Shared by all accounts of the device.
void SetIntWithoutSpecialKey(const std::string& key, int value);
void SetStringWithoutSpecialKey(const std::string& key, const std::string& value);
int GetIntWithoutSpecialKey(const std::string& key);
std::string GetStringWithoutSpecialKey(const std::string& key);

void Save();

}  // namespace PlayerPrefsMgr
