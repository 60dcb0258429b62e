#pragma once
#include "data/design/properties/PropNameType.h"
#include "engine/base/Dictionary.h"
#include "framework/core/Singleton.h"

// The bonuses of the charging level, the technologies and the resonances, by the server's record. Each map holds what
// its source has added to the properties' outside layer.
class RoleAttributes : public Singleton<RoleAttributes> {
 public:
  using Bonuses = engine::Dictionary<PropNameType, int>;

  Bonuses chargingAttributeDic;
  Bonuses technologyAttributeDic;
  Bonuses resonanceAttributeDic;

  // All three.
  void UpdatePlayerAttributes();
  // Each replaces its bonuses and tells the screens. The old ones stay while the module is closed, and when a table
  // names a property that there is not, which throws.
  void UpdateRoleChargingAttributes();
  void UpdateRoleTechnologyAttributes();
  void UpdateResonanceAttributes();

  // Takes all bonuses back.
  void ClearData();

  DESCRIBED(RoleAttributes)
};
