#include "battle/flow/DamageManager.h"

#include "battle/flow/BattleUtils.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace {

template <class Unit>
Unit& UnitOf(const std::string& name, Dictionary<std::string, Shared<Unit>>& units, std::vector<Shared<Unit>>& list) {
  Shared<Unit>& unit = units[name];
  if (!unit) {
    unit.Ensure().Name = name;
    list = units.Values();
  }
  return *unit;
}

template <class F>
void ForEachSource(const std::string& names, F record) {
  if (names.empty()) return;
  if (names.find(',') == std::string::npos) return record(names);
  for (const std::string& name : Text::Split(names, ",")) record(name);
}

}  // namespace

void DamageManager::OnWake() { BattleUtils::DamageMgr = this; }

void DamageManager::LogDamage(const std::string& name, float damage) {
  AllDamage += Truncate(damage);
  ForEachSource(name, [&](const std::string& source) { SetDamageUnit(source, damage); });
}

void DamageManager::LogTakeDamage(const std::string& name, float damage) {
  if (name == TakenByHp || name == TakenByShield) AllTakeDamage += Truncate(damage);
  ForEachSource(name, [&](const std::string& source) { SetTakeDamageUnit(source, damage); });
}

void DamageManager::LogCure(const std::string& name, float cure) {
  AllCure += Truncate(cure);
  ForEachSource(name, [&](const std::string& source) { SetCureUnit(source, std::trunc(cure)); });
}

void DamageManager::SetDamageUnit(const std::string& name, float damage) {
  DamageUnit& unit = UnitOf(name, MapNameToUnit, DamageList);
  unit.AllDamage += damage;
  unit.LastDamage = damage;
}

void DamageManager::SetTakeDamageUnit(const std::string& name, float damage) {
  TakeDamageUnit& unit = UnitOf(name, MapNameToTakeUnit, TakeDamageList);
  unit.AllTakeDamage += damage;
  unit.LastTakeDamage = damage;
}

void DamageManager::SetCureUnit(const std::string& name, float cure) {
  CureUnit& unit = UnitOf(name, MapNameToCureUnit, CureList);
  unit.AllCure += cure;
  unit.LastCure = cure;
}

DESCRIBE(DamageManager::DamageUnit) {
  type.Fields<&DamageUnit::Name, &DamageUnit::AllDamage, &DamageUnit::LastDamage>();
}

DESCRIBE(DamageManager::TakeDamageUnit) {
  type.Fields<&TakeDamageUnit::Name, &TakeDamageUnit::AllTakeDamage, &TakeDamageUnit::LastTakeDamage>();
}

DESCRIBE(DamageManager::CureUnit) { type.Fields<&CureUnit::Name, &CureUnit::AllCure, &CureUnit::LastCure>(); }

DESCRIBE(DamageManager) {
  using T = DamageManager;
  type.Inherits<Component>()
      .State<&T::MapNameToUnit, &T::AllDamage, &T::DamageList, &T::MapNameToTakeUnit, &T::AllTakeDamage,
             &T::TakeDamageList, &T::MapNameToCureUnit, &T::AllCure, &T::CureList>()
      .Methods<&T::LogDamage, &T::LogTakeDamage, &T::LogCure, &T::SetDamageUnit, &T::SetTakeDamageUnit,
               &T::SetCureUnit>();
}
