#include "data/design/buffs/BuffTables.h"

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/game/values/Cells.h"

using namespace engine;

namespace Vantrel::Data::Table {

static std::string Filled(const std::string& placeholder, const std::string& parameters) {
  const std::vector<std::string> parts = Text::Split(placeholder.substr(1, placeholder.size() - 2), ",");
  const auto hasFlag = [&](std::string_view flag) { return std::ranges::count(parts, flag) > 0; };
  const float number = GameHelper::Text1SplitF(parameters).at(Parse<int>(parts[0]));
  const std::string text = hasFlag("百分比") ? Format("{0}%", number * 100) : ToString(number);
  return number > 0 && hasFlag("正负号") ? '+' + text : text;
}

bool BuffBaseTable::MayBeTaken(int id, const std::function<bool(int)>& isHeld) const {
  const BuffBaseData& buff = *GetInfo(id);
  const std::vector<int> needed = GameHelper::Text1Split(buff.Require);
  return (IsRepeatBuff(id) || !isHeld(id)) && (needed.empty() || std::ranges::any_of(needed, isHeld)) &&
         std::ranges::all_of(GameHelper::Text1Split(buff.PrePoseBuffId), isHeld) &&
         std::ranges::none_of(GameHelper::Text1Split(buff.Anti), isHeld);
}

std::string BuffBaseTable::ReplaceDescription(int id, std::string text) const {
  for (const std::string& placeholder : GameHelper::RegexMatch(text, R"(\{.*?\})")) {
    text = Text::Replace(text, placeholder, Filled(placeholder, GetInfo(id)->Param));
  }
  if (text.ends_with("叠加。")) return text;
  if (!text.ends_with("。")) text += "。";
  return IsRepeatBuff(id) ? text + "可叠加。" : text;
}

DESCRIBE(BuffBaseTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"abilities_abs"})
      .Methods<&BuffBaseTable::IsRepeatBuff, &BuffBaseTable::GetSimpleDescription, &BuffBaseTable::GetDetailDescription,
               &BuffBaseTable::ReplaceDescription>();
}

DESCRIBE(BuffOutSideTable) { type.Inherits<BuffBaseTable>().Attribute(DataTableAttribute{"OutsideBuffClass"}); }

DESCRIBE(AbilitiesTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"Abilities_abs"})
      .Methods<&AbilitiesTable::IsRepeatBuff>();
}

int InsideGrowExpTable::GetTotalExp(int lv) const {
  int total = 0;
  for (int level = std::min(lv, Count()); level >= 1; --level) total += GetInfo(level)->Exp;
  return total;
}

int InsideGrowExpTable::GetLv(int exp) const {
  const int highest = Count();
  int total = 0;
  for (int level = 1; level < highest; ++level) {
    total += GetInfo(level)->Exp;
    if (exp < total) return level;
  }
  return highest;
}

DESCRIBE(InsideGrowExpTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"InsideExp"})
      .Methods<&InsideGrowExpTable::GetTotalExp, &InsideGrowExpTable::GetLv>();
}

}  // namespace Vantrel::Data::Table
