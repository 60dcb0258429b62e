#include "data/config/base/CustomFormatSerialize.h"

#include "engine/base/text/Format.h"
#include "engine/base/types/Describe.h"

void CustomFormatSerialize::Format(float& value, float param) {
  if (Key == "百分比") {
    value = FormatPerCent(value, param);
  } else if (Key == "正负号") {
    value = FormatIsNegative(value, param);
  } else if (Key == ValueKey) {
    value = FormatValue(value, param);
  } else {
    value = param;
  }
}

float CustomFormatSerialize::FormatPerCent(float value, float) {
  Write("%");
  return value * 100;
}

float CustomFormatSerialize::FormatIsNegative(float value, float param) {
  Write(param >= 0 ? "+" : "");
  return value;
}

float CustomFormatSerialize::FormatValue(float value, float) {
  Write(engine::ToString(value));
  return value;
}

void CustomFormatSerialize::Write(std::string content) {
  Content = std::move(content);
  IsSerialize = true;
}

DESCRIBE(CustomFormatSerialize) {
  using T = CustomFormatSerialize;
  type.Fields<&T::Key, &T::Content, &T::IsSerialize>();
}
