#pragma once
// Reading the texts in the design tables' cells.
#include <string>

#include "battle/core/EquipEnums.h"
#include "engine/base/Dictionary.h"
#include "net/game/messages/Enumerations.h"

namespace engine {
class LuaTable;
}

namespace GameHelper {

inline constexpr std::string_view split1 = "|", split2 = ";", split3 = ",";

// Parts that are no number are skipped.
std::vector<int> Text1Split(std::string_view cell);                              // "1|2"
std::vector<float> Text1SplitF(std::string_view cell);                           // "1.5|2"
std::vector<std::vector<int>> Text2Split(std::string_view cell);                 // "1;2|3"
std::vector<std::vector<std::vector<float>>> Text3Split(std::string_view cell);  // "1,2;3|4"

// A Chinese numeral from 1 to 99, or else -1.
int CNToNumber(std::string_view numeral);

const engine::Dictionary<std::string, PartType>& MapNameToType();
const engine::Dictionary<std::string, EquipQuality>& MapStrToQuality();
// By its colour word. Throws on any other text.
Internet::Data::QUALITY GetItemQuality(const std::string& word);

// The texts of all matches of a pattern in Perl's syntax, which sees characters, not bytes.
std::vector<std::string> RegexMatch(std::string_view text, std::string_view pattern);

// A list in a script's table, or without one, among the globals.
std::vector<int64_t> ConvertToList_long(engine::LuaTable self, const std::string& paramName);

}  // namespace GameHelper
