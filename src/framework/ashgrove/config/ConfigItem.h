#pragma once
#include "engine/base/types/Value.h"

namespace Ashgrove::Config {

// One JSON value of the configuration. Its texts come with their placeholders filled in from ConfigMapping.
class ConfigItem {
 public:
  ConfigItem() = default;
  explicit ConfigItem(engine::Value data) : data_(std::move(data)) {}

  std::optional<ConfigItem> operator[](const std::string& key) const;
  std::optional<ConfigItem> operator[](int position) const;
  // A text without its quotes, anything else as JSON; empty when the key is missing.
  std::string GetChild(const std::string& key) const;
  // As JSON.
  std::string ToString() const;

 private:
  engine::Value data_;

  DESCRIBED(ConfigItem)
};

// A path with one text for each platform.
class PathConfig : public ConfigItem {
 public:
  using ConfigItem::ConfigItem;

  // The "Default" text stands in for one that is missing or empty.
  std::string GetPath(const std::string& platform) const;
  std::string DefaultPath() const { return GetPath("Default"); }
  std::string WindowsPath() const { return GetPath("Windows"); }
  std::string AndroidPath() const { return GetPath("Android"); }
  std::string IOSPath() const { return GetPath("iOS"); }

  DESCRIBED(PathConfig)
};

}  // namespace Ashgrove::Config
