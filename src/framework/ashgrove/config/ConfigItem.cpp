/*
 * Reads single values out of parsed JSON and gives them out as text. Lookups with the index
 * operators return raw items; placeholders are filled only when an item is turned into text by
 * GetChild or ToString, through a TextTemplate bound to ConfigMapping.
 */
#include "framework/ashgrove/config/ConfigItem.h"

#include "engine/base/json/Json.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/common/TextTemplate.h"
#include "framework/ashgrove/config/ConfigMapping.h"

using namespace engine;

namespace Ashgrove::Config {
namespace {

std::string FillPlaceholders(std::string text) {
  Common::TextTemplate filled(std::move(text));
  // I() makes the ConfigMapping if there is none yet, so reading a text can create an object.
  filled.Bind(ConfigMapping::I());
  return filled.Parse();
}

}  // namespace

std::optional<ConfigItem> ConfigItem::operator[](const std::string& key) const {
  const auto* members = data_.Find<JsonObject>();
  if (!members || !members->Contains(key)) return std::nullopt;
  return ConfigItem(members->At(key));
}

std::optional<ConfigItem> ConfigItem::operator[](int position) const {
  const auto* elements = data_.Find<Args>();
  if (!elements || position < 0 || position >= std::ssize(*elements)) return std::nullopt;
  return ConfigItem((*elements)[position]);
}

std::string ConfigItem::GetChild(const std::string& key) const {
  const std::optional<ConfigItem> child = (*this)[key];
  // A JSON null is treated like a missing key. For {"a": "x", "b": [1]}, "a" gives x without
  // quotes, while "b" goes through ToString and stays JSON.
  if (!child || child->data_.IsNone()) return {};
  const auto* text = child->data_.Find<std::string>();
  return text ? FillPlaceholders(*text) : child->ToString();
}

std::string ConfigItem::ToString() const { return FillPlaceholders(Json::Write(data_)); }

std::string PathConfig::GetPath(const std::string& platform) const {
  const std::string path = GetChild(platform);
  // With {"Default": "d", "Android": ""}, both "Android" and "iOS" give "d". Without a usable
  // "Default" the result is empty, not an error.
  return path.empty() ? GetChild("Default") : path;
}

DESCRIBE(ConfigItem) {
  type.Methods<&ConfigItem::GetChild, &ConfigItem::ToString>()
      .Method<Overload<std::optional<ConfigItem>(const std::string&) const>(&ConfigItem::operator[])>("Indexer")
      .Method<Overload<std::optional<ConfigItem>(int) const>(&ConfigItem::operator[])>("Indexer");
}

DESCRIBE(PathConfig) {
  type.Inherits<ConfigItem>()
      .Methods<&PathConfig::GetPath>()
      .Properties<&PathConfig::DefaultPath, &PathConfig::WindowsPath, &PathConfig::AndroidPath, &PathConfig::IOSPath>();
}

}  // namespace Ashgrove::Config
