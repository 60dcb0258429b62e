/*
 * Finds the "${name}" marks of a text once, in Load, and puts the bound model's values in their
 * place at each Parse. `content_` is never changed by Parse, so it can run again after the model
 * has changed.
 */
#include "framework/ashgrove/common/TextTemplate.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Common {

void TextTemplate::Load(std::string text) {
  content_ = std::move(text);
  for (size_t start = content_.find("${"); start != std::string::npos;) {
    // A mark must close on its own line. In "${a\n${b}" the first search stops at the line break,
    // and only "b" is listed.
    const size_t end = content_.find_first_of("}\n", start);
    if (end == std::string::npos) break;
    if (content_[end] == '}') {
      const std::string original = content_.substr(start, end - start + 1);
      const std::string name = Text::Replace(original.substr(0, original.size() - 1), "${", "");
      placeholders_.TryAdd(name, {name, original});
    }
    start = content_.find("${", end);
  }
}

std::string TextTemplate::Parse() const {
  std::string text = content_;
  for (const auto& [name, placeholder] : placeholders_) {
    if (const auto value = ValueOf(name)) {
      // Works on the text so far, so a listed placeholder inside an inserted value is filled too
      // if its turn comes later.
      text = Text::Replace(text, placeholder.Original, *value);
    } else {
      Log::Info("Place holder {0} not found!", name);
    }
  }
  return text;
}

std::optional<std::string> TextTemplate::ValueOf(const std::string& name) const {
  const Instance model = target_.Target();
  if (!model) return std::nullopt;
  for (const PropertyInfo& property : model.Type->Properties) {
    const auto* attribute = property.Attributes.Find<TemplateMappingAttribute>();
    if (!attribute || attribute->Mapping != name) continue;
    const Value value = Call(property.Getter, model.Address, {});
    // A property without a value empties the placeholder, while nullopt would leave it standing in
    // the text.
    return value.IsNone() ? std::string() : value.ToString();
  }
  return std::nullopt;
}

DESCRIBE(TextTemplate) {
  type.Constructor<std::string>()
      .Constructor<Ref<TextAsset>>()
      .Methods<Overload<void(std::string)>(&TextTemplate::Load), Overload<void(Ref<TextAsset>)>(&TextTemplate::Load),
               &TextTemplate::GetPlaceholders, &TextTemplate::Bind, &TextTemplate::Parse>();
}

}  // namespace Ashgrove::Common
