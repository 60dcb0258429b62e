#pragma once
#include <functional>

#include "data/design/DesignTable.h"
#include "data/design/buffs/BuffRows.h"

namespace Vantrel::Data::Table {

class BuffBaseTable : public KelvoTable<int, BuffBaseData> {
 public:
  bool IsRepeatBuff(int id) const { return GetInfo(id)->Repeat != 0; }
  // Whether it suits the held ones: it stacks or is not among them, one of those that it needs is, and none of those
  // that it excludes.
  bool MayBeTaken(int id, const std::function<bool(int)>& isHeld) const;
  std::string GetSimpleDescription(int id) const { return ReplaceDescription(id, GetInfo(id)->Description); }
  std::string GetDetailDescription(int id) const { return ReplaceDescription(id, GetInfo(id)->Description2); }
  // Puts the buff's numbers in: "{0}" is the first, the flag in "{0,百分比}" makes it a percentage, and the flag
  // "正负号" gives a positive one its sign. Ends the sentence and says whether the buff stacks. Throws for a wrong
  // index.
  std::string ReplaceDescription(int id, std::string text) const;

  DESCRIBED(BuffBaseTable)
};

class BuffOutSideTable : public BuffBaseTable {
  DESCRIBED(BuffOutSideTable)
};

// Not in the design database; scripts may make one.
class AbilitiesTable : public KelvoTable<int, Abilities> {
 public:
  bool IsRepeatBuff(int id) const { return GetInfo(id)->Repeat != 0; }

  DESCRIBED(AbilitiesTable)
};

// Keyed from 1 without gaps.
class InsideGrowExpTable : public KelvoTable<int, InsideGrowExp> {
 public:
  // The experience that completes the levels 1 to `lv`.
  int GetTotalExp(int lv) const;
  // From 1 up to the number of rows.
  int GetLv(int exp) const;

  DESCRIBED(InsideGrowExpTable)
};

}  // namespace Vantrel::Data::Table
