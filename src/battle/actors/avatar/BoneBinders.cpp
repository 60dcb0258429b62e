/*
 * Hangs rigid pieces on the bones of an avatar, with two sources for the place. A BoneBinder names
 * its bone itself and lets the caller decide about the world position. An ActorUnitBoneBinder
 * looks up bone and local pose by its kind in the shared configuration.
 */
#include "battle/actors/avatar/BoneBinders.h"

#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "framework/game/looks/AvatarUtils.h"

using namespace engine;

void BoneBinder::Attach(Ref<SceneObject> t, bool worldPositionStays) {
  AvatarUtils::AttachGameObjectToSkeleton(Owner(), t, DstName, worldPositionStays);
}

void ActorUnitBoneBinder::AttachToBone(Ref<SceneObject> target) {
  const ActorUnitData place = StaticDataUtils::Instance()->actorUnitBoneConfig->GetUnitData(unitType);
  AvatarUtils::AttachGameObjectToSkeleton(Owner(), target, place.boneName, false);
  // The pose is relative to the bone, so it is set after the piece hangs there.
  GameHelper::SetLocalPRS(GetTransform(), place.transform);
}

ActorUnitData ActorUnitBoneConfig::GetUnitData(ActorUnit unitType) const {
  // The first entry of a kind wins if there are several.
  const auto found = std::ranges::find(UnitDatas, unitType, &ActorUnitData::unitType);
  if (found != UnitDatas.end()) return *found;
  Log::Error("[ActorUnitBoneConfig] Error: 当前部件类型{0}还没有对应的配置文件!", unitType);
  // The last vector is the scale, and its zero is what makes the piece vanish. The kind given back
  // is Wing whatever was asked for.
  return {ActorUnit::Wing, "Bip001 Head", {Vector3::Zero, Quaternion::Identity, Vector3::Zero}};
}

DESCRIBE(BoneBinder) { type.Inherits<Component>().Fields<&BoneBinder::DstName>().Methods<&BoneBinder::Attach>(); }

DESCRIBE(ActorUnitBoneBinder) {
  type.Inherits<Component>().Fields<&ActorUnitBoneBinder::unitType>().Methods<&ActorUnitBoneBinder::AttachToBone>();
}

DESCRIBE(ActorUnitData) {
  type.Fields<&ActorUnitData::unitType, &ActorUnitData::boneName, &ActorUnitData::transform>();
}

DESCRIBE(ActorUnitBoneConfig) {
  type.Inherits<Asset>().Fields<&ActorUnitBoneConfig::UnitDatas>().Methods<&ActorUnitBoneConfig::GetUnitData>();
}
