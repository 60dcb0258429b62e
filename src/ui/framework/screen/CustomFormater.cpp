#include "ui/framework/screen/CustomFormater.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/game/values/Cells.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

CustomFormater::CustomFormater() {
  for (const CustomFormatSerialize& step : StaticDataUtils::Instance()->GameBaseData->CustomFormat)
    MapFormatKey.Set(step.Key, step);
}

std::string CustomFormater::Format(const std::string& pInput, const std::string& pParamater,
                                   const Optional<std::string>& HighLightColorFormat, std::string_view RegexFormat,
                                   char SplitParam) {
  const std::vector<std::string> parameters = Text::Split(pParamater, {&SplitParam, 1});
  std::string output = pInput;
  for (const std::string& token : GameHelper::RegexMatch(pInput, RegexFormat)) {
    if (token.size() < 2) continue;
    std::string text = FormatSingle(token, parameters);
    if (HighLightColorFormat) text = engine::Format("<color=#{0}>{1}</color>", *HighLightColorFormat, text);
    output = Text::Replace(output, token, text);
  }
  return output;
}

std::string CustomFormater::FormatSingle(std::string_view token, const std::vector<std::string>& parameters) {
  std::vector<std::string> parts = Text::Split(token.substr(1, token.size() - 2), ",");
  const size_t index = TryParse<int>(parts.front()).value_or(0);
  const float param = index < parameters.size() ? TryParse<float>(parameters[index]).value_or(0) : 0;
  parts.emplace_back(CustomFormatSerialize::ValueKey);

  for (auto& [key, step] : MapFormatKey) step.Reset();
  float value = param;
  for (const std::string& part : parts) {
    if (CustomFormatSerialize* step = MapFormatKey.Find(part)) step->Format(value, param);
  }
  return JoinOutputs();
}

std::string CustomFormater::JoinOutputs() const {
  if (disposed_) Log::Error("【CustomFormater Error】 :  StringBuilder is Null !");
  std::string text;
  for (const auto& [key, step] : MapFormatKey) {
    if (step.IsSerialize) text += step.Content;
  }
  return text;
}

void CustomFormater::Dispose() {
  Singleton::Dispose();
  MapFormatKey.Clear();
  disposed_ = true;
}

namespace HudHelper {

std::string GetChipDes(const Internet::Data::BioChip& chip, int levelOffset, bool IsMini, int) {
  auto& stars = *Vantrel::Data::LocalData().ChipStarDatas;
  const auto row = levelOffset == 1 ? stars.GetChipNextStarData(chip.Code, chip.StarNum)
                                    : stars.GetChipStarData(chip.Code, chip.StarNum);
  if (!row) return "";
  return CustomFormater::Instance().Format(IsMini ? row->MiniDescription : row->Description, row->EffectParam);
}

DESCRIBE_NAMESPACE(HudHelper) { type.Methods<&GetChipDes>().Defaults({0, false, 0}); }

}  // namespace HudHelper
