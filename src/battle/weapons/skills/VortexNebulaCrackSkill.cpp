#include "battle/weapons/skills/VortexNebulaCrackSkill.h"

#include "battle/actors/AIActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/skills/Casting.h"
#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectQueue.h"
#include "framework/game/effects/Product.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

// How near it comes to a wall, and a monster to its centre.
const float Nearest = std::sqrt(0.1f);

}  // namespace

void VortexNebulaCrackSkill::OnWake() {
  shooter = Casting::WeaponSystemOf(*this);
  timer = lifeTime;
}

void VortexNebulaCrackSkill::OnSkill(Ref<SceneObject> target) {
  if (!target) return;
  ObjectPool::Instance().RecycleObj(ins);
  ins = Casting::Launch(prefab, shooter->GetTransform().Position().WithY(Casting::FloorHeight), *target);
  ins->GetTransform().SetLocalScale(Vector3::One * (radius * 0.5f));
  ins->GetOrAddComponent<Product>();

  effQueue = ins->GetComponent<EffectQueue>();
  effQueue->Init(lifeTime, [vortex = ins] { ObjectPool::Instance().RecycleObj(vortex); },
                 {this, [this] { Hit(boomDamageFactor); }});
  timer = hitTimer = 0;
}

// The room's end parks the vortex with all other products.
void VortexNebulaCrackSkill::OnFixedStep() {
  if (ins && !ins->ActiveSelf()) ins = nullptr;
  if (timer >= lifeTime || !ins) return;
  timer += Time::FixedStep;
  hitTimer += Time::FixedStep;
  Advance();
  Pull();
  if (hitTimer <= hitDur) return;
  Hit(sustainedDamageFactor);
  hitTimer = 0;
}

void VortexNebulaCrackSkill::Advance() {
  Transform& vortex = ins->GetTransform();
  if (GameHelper::CheckCollider(vortex.Position().WithY(0.2f), vortex.Forward(), 1, !isStopMeetCollider, 3, Nearest))
    return;
  vortex.Translate(vortex.Forward() * (moveSpeed * Time::FixedStep), Space::World);
}

void VortexNebulaCrackSkill::Pull() {
  const Vector3 centre = ins->GetTransform().Position();
  for (const Ref<AIActor>& monster : GameHelper::GetAIWithInRange(centre, radius, true)) {
    const Vector3 way = (centre - monster->GetTransform().Position()).WithY(0);
    if (way.Magnitude() < Nearest) continue;
    monster->GetTransform().Translate(way.Normalized() * (dragSpeed * Time::FixedStep), Space::World);
  }
}

void VortexNebulaCrackSkill::Hit(float factor) {
  if (ins) Casting::HitAround(*this, damageTargets, ins->GetTransform().Position(), radius, factor);
}

DESCRIBE(VortexNebulaCrackSkill) {
  using S = VortexNebulaCrackSkill;
  type.Inherits<ActiveSkill>()
      .Fields<&S::prefab, &S::radius, &S::sustainedDamageFactor, &S::boomDamageFactor, &S::moveSpeed, &S::lifeTime,
              &S::hitDur, &S::dragSpeed, &S::isStopMeetCollider, &S::damageTargets>()
      .State<&S::ins, &S::shooter, &S::timer, &S::hitTimer, &S::effQueue>();
}
