/*
 * Copies one row of the level table into the baseValue of the shared properties in GamePropSystem;
 * PlayerProp keeps no numbers of its own.
 */
#include "game/progress/properties/PlayerProp.h"

#include "data/design/DataManager.h"
#include "data/design/properties/PropertyTables.h"
#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

const std::vector<PropNameType>& PlayerProp::InitProps() const { return GamePropSystem::PlayerInitProps; }

// Assigns instead of adding, so a call for another level leaves nothing of the former one. The
// properties must exist by then, because Prop dereferences its entry.
void PlayerProp::SetBaseProp(int lv) {
  using enum PropNameType;
  const auto row = Vantrel::Data::LocalData().InitPropConfig->GetInfo(lv);
  if (!row) return Log::Error("The level table has no level {0}", lv);
  // Writes the base layer only; what other writers put into the outside layers stays.
  const auto set = [](PropNameType type, float value) { GamePropSystem::Prop(type).baseValue = value; };
  set(MaxHp, row->MaxHp);
  set(Attack, row->Attack);
  Log::Info("设置玩家基础攻击力{0}", row->Attack);
  set(BulletDamageDown, row->BulletDamageDown);
  set(ColliderDamageDown, row->ColliderDamageDown);
  set(pCritRate, row->CritRate);
  set(pCritDamage, row->CritDamage);
  set(MoveSpeed, row->MoveSpeed);
  set(pMissRate, row->MissRate);
}

DESCRIBE(PlayerProp) { type.Properties<&PlayerProp::InitProps>().Methods<&PlayerProp::SetBaseProp>(); }
