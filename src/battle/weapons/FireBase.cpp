/*
 * Registers the calls that all weapon systems share, under one base type. Their default bodies do
 * nothing or return a neutral value, so a caller may use them on a kind that has no use for them.
 */
#include "battle/weapons/FireBase.h"

#include "engine/base/types/Describe.h"

using namespace engine;

DESCRIBE(FireBase) {
  using T = FireBase;
  // The methods are virtual, so a call through these pointers reaches the override of the actual
  // kind. A kind needs to register again only what it adds, as ShooterSystem does with its further
  // overloads of SetDamage.
  type.Inherits<Component>()
      .Implements<IFireOption>()
      .Methods<&T::FireBegin, &T::FireShut, &T::GetFireState, &T::GetAniName, &T::PlayFireEffect, &T::SetTarget,
               &T::SetTargetType, &T::SetFirePos, &T::SetLoop, &T::SetCD>()
      .Methods<&T::SetDamage, &T::GetDamage, &T::SetDamageCDRate, &T::AddDanamgeTag, &T::ChangeAttackType,
               &T::ResetAttackType>()
      .Methods<&T::AddBulletCount, &T::GetBulletCount, &T::AddConsecutive, &T::GetConsecutiveCount, &T::AddReflexCount,
               &T::GetReflexCount, &T::AddEjectCount, &T::SetThroughCount, &T::GetThroughCount>()
      .Methods<&T::AddRangeAngle, &T::GetRangeAngle, &T::DownRandomAngleValue, &T::GetRandomAngleValue,
               &T::AddPalstance, &T::GetPalstance>()
      .Methods<&T::AddInitSpeedFactor, &T::RemoveSpeedValue, &T::GetInitSpeedValue, &T::DownConsecutiveDurFactor,
               &T::AddConsecutiveDurValue, &T::RemoveConsecutiveDur, &T::GetConsecutiveDurValue>()
      .Methods<&T::AddAcceleration, &T::AddAccelerationValue, &T::GetAccelerationValue, &T::AddRayWidthFactor,
               &T::AddRayWidthValue, &T::AddExplosionRangeFactor, &T::AddExplosionRangeValue, &T::AddBulletSizeFactor,
               &T::AddBulletSizeValue, &T::SetBulletSize, &T::GetBulletBaseSize>();
}
