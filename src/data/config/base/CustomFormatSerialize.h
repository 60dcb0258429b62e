#pragma once
#include <string>

#include "engine/base/types/Described.h"

// A step of the text formatter, which tokens name by its key: "百分比", "正负号" or "值". Any other one starts the
// value over.
struct CustomFormatSerialize {
  static constexpr std::string_view ValueKey = "值";

  std::string Key;
  // What it writes for the token in hand, and whether it was applied to that.
  std::string Content;
  bool IsSerialize = false;

  // `value` begins as the token's parameter, and runs through its steps.
  void Format(float& value, float param);
  float FormatPerCent(float value, float param);
  float FormatIsNegative(float value, float param);
  float FormatValue(float value, float param);
  void Reset() { IsSerialize = false; }

 private:
  void Write(std::string content);

  DESCRIBED(CustomFormatSerialize)
};
