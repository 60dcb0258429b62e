#include "framework/game/values/Cells.h"

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"

using namespace engine;

namespace GameHelper {
namespace {

template <class T>
std::vector<T> Numbers(std::string_view text, std::string_view separator) {
  std::vector<T> numbers;
  for (const std::string& part : Text::Split(text, separator)) {
    if (const std::optional<T> number = TryParse<T>(part)) numbers.push_back(*number);
  }
  return numbers;
}

template <class T>
std::vector<std::vector<T>> Groups(std::string_view text, std::string_view between, std::string_view inside) {
  std::vector<std::vector<T>> groups;
  for (const std::string& part : Text::Split(text, between)) groups.push_back(Numbers<T>(part, inside));
  return groups;
}

}  // namespace

std::vector<int> Text1Split(std::string_view cell) { return Numbers<int>(cell, split1); }
std::vector<float> Text1SplitF(std::string_view cell) { return Numbers<float>(cell, split1); }
std::vector<std::vector<int>> Text2Split(std::string_view cell) { return Groups<int>(cell, split1, split2); }

std::vector<std::vector<std::vector<float>>> Text3Split(std::string_view cell) {
  std::vector<std::vector<std::vector<float>>> groups;
  for (const std::string& part : Text::Split(cell, split1)) groups.push_back(Groups<float>(part, split2, split3));
  return groups;
}

int CNToNumber(std::string_view numeral) {
  constexpr std::u32string_view numerals = U"一二三四五六七八九十";
  std::vector<int> digits;
  for (const char32_t character : Text::Decode(numeral)) {
    const size_t index = numerals.find(character);
    if (index == numerals.npos) return -1;
    digits.push_back(static_cast<int>(index) + 1);
  }
  switch (digits.size()) {
    case 1:
      return digits[0];
    case 2:
      return digits[0] == 10 ? 10 + digits[1] : digits[0] * digits[1];
    case 3:
      return digits[0] * digits[1] + digits[2];
    default:
      return -1;
  }
}

const Dictionary<std::string, PartType>& MapNameToType() {
  using enum PartType;
  static const Dictionary<std::string, PartType> parts{{"头", Headdress}, {"身体", Body}, {"手", Arm}, {"腿", Leg}};
  return parts;
}

const Dictionary<std::string, EquipQuality>& MapStrToQuality() {
  using enum EquipQuality;
  static const Dictionary<std::string, EquipQuality> qualities{{"绿", Green},  {"蓝", Blue},   {"白", White},
                                                               {"紫", Purple}, {"橙", Orange}, {"红", Red}};
  return qualities;
}

Internet::Data::QUALITY GetItemQuality(const std::string& word) {
  const EquipQuality* quality = MapStrToQuality().Find(word);
  if (!quality) throw std::runtime_error("不存在品质" + word + "对应枚举值");
  return static_cast<Internet::Data::QUALITY>(*quality);
}

std::vector<int64_t> ConvertToList_long(LuaTable self, const std::string& paramName) {
  return (self ? self : Lua::Globals()).Get<std::vector<int64_t>>(paramName);
}

DESCRIBE_NAMESPACE(GameHelper) {
  type.Properties<&MapNameToType, &MapStrToQuality>()
      .Methods<&Text1Split, &Text1SplitF, &Text2Split, &Text3Split, &CNToNumber, &GetItemQuality, &RegexMatch,
               &ConvertToList_long>();
}

}  // namespace GameHelper
