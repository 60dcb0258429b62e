/*
 * Gives a part its prefab, loaded on first use, lets weapon data through the accessors only while
 * the type is Weapon, and registers the members with the engine's type description.
 */
#include "data/player/ActorPart.h"

#include "engine/base/types/Describe.h"
#include "framework/game/resources/Resources.h"

using namespace engine;
using Internet::Data::Weapon;

Ref<SceneObject> ActorPart::Prefab() {
  // A load that gives nothing is tried again at the next call; once filled, m_Prefab stays even if
  // PrefabName changes.
  if (!m_Prefab) m_Prefab = GameHelper::LoadPlayerPart(PrefabName);
  return m_Prefab;
}

Shared<Weapon> ActorPart::NetWeaponInfo() const { return PartType == ::PartType::Weapon ? weaponInfo : nullptr; }

void ActorPart::SetNetWeaponInfo(Shared<Weapon> weapon) {
  // PartType must be set first, since for another type the weapon is dropped silently.
  if (PartType == ::PartType::Weapon) weaponInfo = std::move(weapon);
}

DESCRIBE(ActorPart) {
  type.Inherits<Item>()
      .Fields<&ActorPart::IsInitialEquip, &ActorPart::PartType, &ActorPart::PrefabName, &ActorPart::m_Prefab,
              &ActorPart::OtherPrefab, &ActorPart::Des, &ActorPart::Icon, &ActorPart::weaponInfo>()
      .Property<&ActorPart::Prefab, &ActorPart::SetPrefab>()
      .Property<&ActorPart::NetWeaponInfo, &ActorPart::SetNetWeaponInfo>()
      .Methods<&ActorPart::Clone>();
}
