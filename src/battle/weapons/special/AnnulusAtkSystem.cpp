#include "battle/weapons/special/AnnulusAtkSystem.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/attacks/ImmobilizeComponent.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

void AnnulusAtkSystem::OnEnable() {
  Damage = 100;
  if (const Ref<Actor> monster = BattleUtils::ActorMgr ? BattleUtils::ActorMgr->GetActorWithResId(actorId) : nullptr) {
    Damage = static_cast<int>(monster->BattleProperty.Atk());
    AttackType = ::AttackType::Other;
    SourceId = monster->ID;
    DmgName = "子弹伤害";
  }
  start_ = GameHelper::Wait(delay, {this, [this] {
                                      Enable = true;
                                      timer = 0;
                                    }});
}

void AnnulusAtkSystem::OnFrame() {
  const Ref<PlayerActor> player = Enable ? GameHelper::Player() : nullptr;
  if (!player) return;
  if (timer >= lifeTime) return End();

  timer += Time::Delta();
  const float radius = curve.Evaluate(timer / lifeTime) * startRadius;
  const float distance = Distance(player->GetTransform().Position().XZ(), GetTransform().Position().XZ());
  if (distance <= radius - width / 2 || distance >= radius + width / 2) return;
  player->OnHit(Owner(), DamageTags);
  Owner().GetOrAddComponent<ImmobilizeComponent>()->SetPlayerImmobilize(immTime);
}

void AnnulusAtkSystem::OnDisable() {
  start_.Stop();
  End();
}

void AnnulusAtkSystem::End() {
  Enable = false;
  timer = 0;
}

DESCRIBE(AnnulusAtkSystem) {
  using A = AnnulusAtkSystem;
  type.Inherits<Component>()
      .Fields<&A::DamageTags, &A::actorId, &A::curve, &A::lifeTime, &A::startRadius, &A::width, &A::delay,
              &A::immTime>()
      .State<&A::SourceId, &A::Enable, &A::timer>()
      .Methods<&A::End>();
}
