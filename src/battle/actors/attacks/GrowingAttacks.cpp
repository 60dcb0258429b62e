#include "battle/actors/attacks/GrowingAttacks.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/attacks/ImmobilizeComponent.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

namespace {

bool IsPlayer(const Collider& collider) { return ExtensionMethods::GetTagType(collider.Owner()) == ObjectType::Player; }

}  // namespace

void GrowingAttack::TakeOwnersAttack() {
  DmgName = "子弹伤害";
  const Ref<Actor> monster = BattleUtils::ActorMgr ? BattleUtils::ActorMgr->GetActorWithResId(actorId) : nullptr;
  if (!monster) return;
  Damage = Truncate(monster->BattleProperty.Atk());
  SourceId = monster->ID;
  AttackType = ::AttackType::NormalAttack;
}

void AnnulusAtkComponent::Reset() {
  TakeOwnersAttack();
  Rewind();
  effect->Duration = lifeTime;
  effect->StartLifetime = lifeTime;
  effect->SizeOverLifeX = effect->SizeOverLifeZ = curve;
  effect->StartSizeByAxis.x = effect->StartSizeByAxis.z = tempR;
  effect->Play();
  bPlay = true;
}

void AnnulusAtkComponent::Stop() {
  Rewind();
  bPlay = false;
  Owner().SetActive(false);
}

void AnnulusAtkComponent::Rewind() {
  effect->StopAndClear();
  curR = timer = timerDelay = 0;
}

void AnnulusAtkComponent::OnFixedStep() {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player || !bPlay) return;
  if (timer >= lifeTime) return Reset();
  timerDelay += Time::Delta();
  if (timerDelay < delay) return;

  timer += Time::Delta();
  curR = curve.Evaluate(timer / lifeTime) * tempR / 5;
  realR = curR + curR * (offse + 0.25f);
  const float distance = Distance(player->GetTransform().Position().XZ(), effect->GetTransform().Position().XZ());
  if (distance < realR - width || distance > realR + width) return;
  player->OnHit(Owner(), DamageTags);
  Owner().GetOrAddComponent<ImmobilizeComponent>()->SetPlayerImmobilize(immTime);
}

void SphereAtkComponent::OnWake() { collider = GetComponentInChildren<SphereCollider>(); }

void SphereAtkComponent::ResetAtk() {
  TakeOwnersAttack();
  if (timeAtk <= 0) timeAtk = 999;
  collider->SetRadius(0.1f);
  timer = timerCurve = 0;
  bAtk = true;
}

void SphereAtkComponent::StopAtk() {
  timer = timerCurve = 0;
  collider->SetRadius(r);
  bAtk = false;
}

void SphereAtkComponent::OnFixedStep() {
  timerCurve += Time::Delta();
  if (timerCurve > timeAtk) {
    StopAtk();
  } else if (bAtk) {
    collider->SetRadius(std::max(curve.Evaluate(timerCurve / timeAtk) * r, 0.0f));
  }
}

void SphereAtkComponent::OnTriggerEnter(Collider& other) {
  if (!IsPlayer(other)) return;
  timer = 0;
  Hit(other);
}

void SphereAtkComponent::OnTriggerStay(Collider& other) {
  if (!IsPlayer(other)) return;
  timer -= Time::Delta();
  if (timer > 0) return;
  Hit(other);
  timer = damageTime;
}

// An actor on the collider's own object is found both ways, and hit twice.
void SphereAtkComponent::Hit(const Collider& player) {
  for (const Ref<Actor>& actor : {player.GetComponentInChildren<Actor>(), player.GetComponentInParent<Actor>()}) {
    if (actor) actor->OnHit(Owner(), damageTags);
  }
}

DESCRIBE(AnnulusAtkComponent) {
  using T = AnnulusAtkComponent;
  type.Inherits<Component>()
      .Fields<&T::actorId, &T::curve, &T::DamageTags, &T::effect, &T::lifeTime, &T::tempR, &T::offse, &T::width,
              &T::delay, &T::immTime>()
      .State<&T::SourceId, &T::realR, &T::curR, &T::timer, &T::timerDelay, &T::bPlay>()
      .Methods<&T::Reset, &T::Stop>();
}

DESCRIBE(SphereAtkComponent) {
  using T = SphereAtkComponent;
  type.Inherits<Component>()
      .Fields<&T::actorId, &T::curve, &T::damageTags, &T::damageTime, &T::r, &T::timeAtk>()
      .State<&T::SourceId, &T::collider, &T::timer, &T::timerCurve, &T::bAtk>()
      .Methods<&T::ResetAtk, &T::StopAtk>();
}
