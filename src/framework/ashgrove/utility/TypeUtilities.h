#pragma once
#include "engine/base/text/Format.h"
#include "engine/base/types/TypeOf.h"

namespace Ashgrove::Utility::TypeUtilities {

bool IsNullEmptyOrWhiteSpace(const std::optional<std::string>& text);

// 0 for an absent text. One that is no number, the empty one included, throws FormatError.
int ToInt(const std::optional<std::string>& text);
float ToFloat(const std::optional<std::string>& text);
double ToDouble(const std::optional<std::string>& text);

template <class T>
requires std::is_enum_v<T> T ToEnum(int number) { return static_cast<T>(number); }

// By its exact name. Throws std::invalid_argument.
template <class T>
requires std::is_enum_v<T> T ToEnum(std::string_view name) {
  const engine::TypeInfo& type = engine::TypeOf<T>();
  const engine::Enumerator* found = type.FindEnumerator(name);
  if (!found) throw std::invalid_argument(engine::Format("{0} has no value \"{1}\"", type.Name, name));
  return static_cast<T>(found->Number);
}

}  // namespace Ashgrove::Utility::TypeUtilities
