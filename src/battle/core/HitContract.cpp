#include "battle/core/HitContract.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/SceneObject.h"

DESCRIBE(IHit) { type.Methods<&IHit::OnHit>(); }
DESCRIBE(IDirectDamage) { type.Methods<&IDirectDamage::DirectDamage>(); }
DESCRIBE(IDamageAction) { type.State<&IDamageAction::DamageFunc>(); }
DESCRIBE(IRepelForce) { type.Property<&IRepelForce::GetRepelForce, &IRepelForce::SetRepelForce>("RepelForce"); }
DESCRIBE(IDelayLive) { type.Methods<&IDelayLive::DelayLive>(); }
DESCRIBE(IDead) { type.Methods<&IDead::OnDead>(); }
