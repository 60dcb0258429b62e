#pragma once
#include <optional>
#include <string>

#include "engine/base/types/Value.h"

namespace Vantrel::Data::Model {

// A column type that takes any text of entries separated by ";" and keeps nothing of it.
struct SecondaryProperties {
  SecondaryProperties() = default;
  SecondaryProperties(std::string_view /*propId*/) {}

  DESCRIBED(SecondaryProperties)
};

struct SecondaryPropertiesConverter {
  // Only from a text.
  static bool CanConvertFrom(const engine::Value& value) { return value.Is<std::string>(); }
  static std::optional<SecondaryProperties> ConvertFrom(std::string_view text) { return text; }
  // The type's name.
  static std::string ConvertTo(const SecondaryProperties& value);

  DESCRIBED(SecondaryPropertiesConverter)
};

}  // namespace Vantrel::Data::Model
