#include "data/design/buffs/BuffWeightTables.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Vantrel::Data::Table {

DESCRIBE(BuffWeightTable) { type.Inherits<KelvoTableBase>(); }

DESCRIBE(BuffWeightTableAttack) { type.Inherits<BuffWeightTable>().Attribute(DataTableAttribute{"abilities_attack"}); }

DESCRIBE(BuffWeightTableHeal) { type.Inherits<BuffWeightTable>().Attribute(DataTableAttribute{"abilities_heal"}); }

BuffWeightTableA::Map& BuffWeightTableA::MapIDToData() {
  static Map map;
  return map;
}

AT_STAGE(ForgetBuffWeights, Stage::Shutdown) { BuffWeightTableA::MapIDToData().clear(); }

void BuffWeightTableA::Init() {
  if (std::exchange(IsInit, true)) return;
  for (const Row& row : *this) MapIDToData()[{row->ChapterID, row->BuffID}] = row;
}

Shared<BuffChapterData> BuffWeightTableA::GetBuffChapterData(int chapId, int buffId) const {
  const auto found = MapIDToData().find({chapId, buffId});
  if (found == MapIDToData().end()) throw KeyNotFound();
  return found->second;
}

DESCRIBE(BuffWeightIds) { type.Fields<&BuffWeightIds::chapId, &BuffWeightIds::buffId>(); }

DESCRIBE(BuffWeightTableA) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"abilities_main_chapter"})
      .State<&BuffWeightTableA::IsInit>()
      .Properties<&BuffWeightTableA::MapIDToData>()
      .Methods<&BuffWeightTableA::Init, &BuffWeightTableA::GetBuffChapterData>();
}

DESCRIBE(BuffWeightTableWPChallenge) {
  type.Inherits<BuffWeightTableA>().Attribute(DataTableAttribute{"abilities_weapon_instance"});
}

DESCRIBE(BuffWeightTableWeaponFrag) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"abilities_weapon_instance"});
}

}  // namespace Vantrel::Data::Table
