#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/Dictionary.h"
#include "engine/base/types/Value.h"

namespace Ashgrove::Common {

inline namespace Internal {

// On a property of a view model: type.Properties<&Model::Gold>().With(TemplateMappingAttribute{"gold"}).
struct TemplateMappingAttribute {
  std::string Mapping;
};

struct TemplatePlaceholder {
  std::string Name;
  std::string Original;  // as it is written, with "${" and "}"
};

}  // namespace Internal

// A text whose placeholders, "${name}", are filled from the marked properties of a view model.
class TextTemplate {
 public:
  TextTemplate() = default;
  explicit TextTemplate(std::string text) { Load(std::move(text)); }
  explicit TextTemplate(engine::Ref<engine::TextAsset> asset) { Load(asset); }

  // The placeholders of earlier texts stay listed.
  void Load(std::string text);
  void Load(engine::Ref<engine::TextAsset> asset) { Load(asset->Text); }
  std::vector<std::string> GetPlaceholders() const { return placeholders_.Keys(); }

  // A described record or a reference to one. It replaces the former model.
  void Bind(engine::Value model) { target_ = std::move(model); }
  // With the model's values of this moment. A placeholder without a property is logged and stays.
  std::string Parse() const;

 private:
  std::optional<std::string> ValueOf(const std::string& name) const;

  engine::Dictionary<std::string, TemplatePlaceholder> placeholders_;
  std::string content_;
  engine::Value target_;

  DESCRIBED(TextTemplate)
};

}  // namespace Ashgrove::Common
