#pragma once
#include <vector>

#include "battle/core/EquipEnums.h"
#include "data/player/Item.h"
#include "engine/base/Nullable.h"
#include "engine/base/Ref.h"

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine

namespace Internet::Data {
struct Weapon;
}

// A weapon or a piece of armor of the mecha. Its name is its key in the resource table.
struct ActorPart : Item {
  bool IsInitialEquip = false;
  ::PartType PartType = ::PartType::None;
  std::string PrefabName;
  engine::Ref<engine::SceneObject> m_Prefab;
  std::vector<engine::Ref<engine::SceneObject>> OtherPrefab;
  std::string Des;
  engine::Ref<engine::Sprite> Icon;
  engine::Shared<Internet::Data::Weapon> weaponInfo;

  // The model's template, loaded by PrefabName when first asked for.
  engine::Ref<engine::SceneObject> Prefab();
  void SetPrefab(engine::Ref<engine::SceneObject> prefab) { m_Prefab = prefab; }

  // A part that is no weapon has none, and takes none.
  engine::Shared<Internet::Data::Weapon> NetWeaponInfo() const;
  void SetNetWeaponInfo(engine::Shared<Internet::Data::Weapon> weapon);

  // With the same item id and the same server weapon.
  engine::Shared<ActorPart> Clone() const { return engine::Share(*this); }

  DESCRIBED(ActorPart)
};
