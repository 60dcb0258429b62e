#pragma once
#include <map>

#include "data/design/DesignTable.h"
#include "data/design/buffs/BuffWeightRows.h"

namespace Vantrel::Data::Table {

struct BuffWeightIds {
  int chapId = 0;
  int buffId = 0;

  auto operator<=>(const BuffWeightIds&) const = default;

  DESCRIBED(BuffWeightIds)
};

// The base of the pools that buff offers are drawn from.
class BuffWeightTable : public KelvoTable<int, BuffWeightData> {
  DESCRIBED(BuffWeightTable)
};

class BuffWeightTableAttack : public BuffWeightTable {
  DESCRIBED(BuffWeightTableAttack)
};

class BuffWeightTableHeal : public BuffWeightTable {
  DESCRIBED(BuffWeightTableHeal)
};

// All tables of this class and its subclass fill and read one map, which the buff system hands out too.
class BuffWeightTableA : public KelvoTable<int, BuffChapterData> {
 public:
  using Map = std::map<BuffWeightIds, Row>;

  bool IsInit = false;

  static Map& MapIDToData();
  // Puts this table's rows into the map, once, over those that are there.
  void Init();
  // Does not run Init. Throws KeyNotFound.
  Row GetBuffChapterData(int chapId, int buffId) const;

  DESCRIBED(BuffWeightTableA)
};

class BuffWeightTableWPChallenge : public BuffWeightTableA {
  DESCRIBED(BuffWeightTableWPChallenge)
};

// Not in the design database; scripts may make one.
class BuffWeightTableWeaponFrag : public KelvoTable<int, BuffWeaponFragData> {
  DESCRIBED(BuffWeightTableWeaponFrag)
};

}  // namespace Vantrel::Data::Table
