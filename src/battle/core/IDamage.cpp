#include "battle/core/IDamage.h"

#include "battle/core/EquipEnums.h"
#include "engine/base/types/Describe.h"

DESCRIBE(IDamage) {
  type.Property<&IDamage::GetSourceId>("SourceId")
      .Property<&IDamage::GetHitDamage, &IDamage::SetHitDamage>("Damage")
      .Property<&IDamage::GetCritRate>("CritRate")
      .Property<&IDamage::GetDmgName, &IDamage::SetDmgName>("DmgName")
      .Property<&IDamage::GetAttackType>("AttackType");
}
