#pragma once
#include "data/config/base/CustomFormatSerialize.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "framework/core/Singleton.h"

// Fills a description's tokens with numbers: "{1,正负号,百分比}" with "3|0.125" is "+12.5%". A token names a parameter
// and then steps, which write in the order of GameBaseData's CustomFormat. A parameter that is missing or no number is
// 0. For the main thread, once the configuration is loaded.
class CustomFormater : public Singleton<CustomFormater> {
 public:
  static constexpr std::string_view RegexFormat_paramaters = R"(\{\d,*\S*?\})";

  engine::Dictionary<std::string, CustomFormatSerialize> MapFormatKey;

  CustomFormater();

  // The colour is "RRGGBB".
  std::string Format(const std::string& pInput, const std::string& pParamater,
                     const engine::Optional<std::string>& HighLightColorFormat = std::nullopt,
                     std::string_view RegexFormat = RegexFormat_paramaters, char SplitParam = '|');
  void Dispose() override;

 private:
  std::string FormatSingle(std::string_view token, const std::vector<std::string>& parameters);
  std::string JoinOutputs() const;

  bool disposed_ = false;
};
