#include "battle/weapons/skills/ElectromagneticBallSkill.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/skills/Casting.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/loop/Rhythm.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using GameHelper::Player;

namespace {

// Of summed frame times. A ball that lives for five turns is to hit at the end of the fifth.
constexpr float Rounding = 1e-3f;

}  // namespace

void ElectromagneticBallSkill::OnWake() { shooter = Casting::WeaponSystemOf(*this); }

void ElectromagneticBallSkill::OnSkill(Ref<SceneObject> target) {
  if (!target) return;
  const Vector3 start = shooter->GetTransform().Position().WithY(electromagneticBallHeight);
  SceneObject& carrier = *Casting::Launch(specialBulletPrefab, start, *target);
  Player()->GetTransform().SetForward(carrier.GetTransform().Forward());
  carrier.GetComponent<Bullet>()->Damage = RoundHalfEven(GameHelper::GetSkillDamage(damageFactor));
  Casting::FlyAsSkillBullet(carrier, specialBulletSpeed, GetAttackType());
  Casting::PlayAtMuzzle(StaticDataUtils::Instance()->EffectConfigData->riflePowerSkillEffect);
  held_.Listen(On<&ElectromagneticBallSkill::OnBulletHit>(this));
}

void ElectromagneticBallSkill::OnBulletHit(const BulletHitEnemyEvent& event) {
  if (event.IsNormalAttacked || !event.Actor || !event.Bullet) return;
  if (event.Bullet->Name().find(specialBulletPrefab->Name()) == std::string::npos) return;
  held_.Release();
  if (electromagneticBallCount <= 0) return;

  SceneObject& centre = *ObjectPool::Instance().GetObj("_skill_rotate_target");
  centre.GetOrAddComponent<Product>();
  centre.GetTransform().SetParent(nullptr);
  centre.GetTransform().SetPosition(event.Actor->GetTransform().Position().WithY(electromagneticBallHeight));
  for (int index = 0; index < electromagneticBallCount; ++index) AddBall(*event.Actor, centre, index);
}

void ElectromagneticBallSkill::AddBall(Actor& monster, SceneObject& centre, int index) {
  SceneObject& object = *ObjectPool::Instance().GetObj(electromagneticBallPrefab, centre.GetTransform());
  const Vector3 middle = centre.GetTransform().Position();
  const Vector3 offset = monster.GetTransform().Forward() * (monster.Radius() + electromagneticBallRotateRadius);
  const float turn = 360 / static_cast<float>(electromagneticBallCount) * static_cast<float>(index);
  object.GetTransform().SetPosition(middle + offset);
  object.GetTransform().RotateAround(middle, Vector3::Up, turn);

  const Ref<ElectromagneticBall> ball = object.GetComponent<ElectromagneticBall>();
  ball->Set(monster.Owner(), centre, electromagneticBallCount, sonDamageFactor, this);
  ExtensionMethods::StartAllEffect(object);
  electromagneticBallInstances.push_back(ball);
  ball->StartRoutine(GameHelper::IEWait(electromagneticBallLifeTime, [ball] { ball->OnRemove(); }));
}

void ElectromagneticBallSkill::Remove(Ref<ElectromagneticBall> ball) {
  if (ball && std::ranges::count(electromagneticBallInstances, ball)) ball->OnRemove();
}

void ElectromagneticBall::OnWake() { held_.Listen(On<&ElectromagneticBall::OnActorDead>(this)); }

void ElectromagneticBall::Set(Ref<SceneObject> monster, Ref<SceneObject> centre, int ballCount, float damageFactor,
                              Ref<ElectromagneticBallSkill> owner) {
  rotateTargetAI = monster;
  rotateTarget = centre;
  count = ballCount;
  damagef = damageFactor;
  skill = owner;
  selfDamageTimer = 0;
}

void ElectromagneticBall::OnFrame() {
  if (!rotateTargetAI || !rotateTarget) return;
  Transform& centre = rotateTarget->GetTransform();
  centre.SetPosition(rotateTargetAI->GetTransform().Position().WithY(centre.Position().y));
  GetTransform().RotateAround(centre.Position(), Vector3::Up, rotateSpeed * Time::Delta());

  selfDamageTimer += Time::Delta();
  if (selfDamageTimer < SelfDamageTime() - Rounding) return;
  selfDamageTimer = Rhythm::Overrun(selfDamageTimer, SelfDamageTime());
  SendDamage(rotateTargetAI->GetComponent<IDirectDamage>(), damagef / static_cast<float>(std::max(count, 1)));
}

void ElectromagneticBall::OnTriggerEnter(Collider& other) {
  if (!rotateTargetAI || other.GetTransform().IsChildOf(rotateTargetAI->GetTransform())) return;
  const ObjectType kind = ExtensionMethods::GetTagType(other.Owner());
  if (kind == ObjectType::Enemy) {
    if (BattleUtils::LogHits) Log::Info("敌人碰到电磁球，即将传递伤害！");
    SendDamage(other.GetComponentInParent<AIActor>(), damagef);
  } else if (kind == ObjectType::Collider) {
    Casting::HitObstacle(*this, other.Owner(), damagef);
  }
}

void ElectromagneticBall::SendDamage(Ref<IDirectDamage> target, float factor) {
  if (!target || !skill || !Player()) return;
  target->DirectDamage(GameHelper::GetSkillDamage(factor), skill->damageTags, Player()->ID, AttackType::PowerAttack,
                       "");
}

void ElectromagneticBall::OnActorDead(const AIActorDeadEvent& event) {
  if (!rotateTarget || !Casting::IsDeathOf(event, rotateTargetAI)) return;
  rotateTargetAI = rotateTargetAI ? GameHelper::FindNextEnemy(rotateTargetAI, nextTargetRange) : nullptr;
  if (!rotateTargetAI) OnRemove();
}

void ElectromagneticBall::OnRemove() {
  const Ref<SceneObject> centre = std::exchange(rotateTarget, nullptr);
  rotateTargetAI = nullptr;
  if (skill) std::erase(skill->electromagneticBallInstances, Ref(this));
  ObjectPool::Instance().RecycleObj(Owner());
  if (centre && centre->GetTransform().ChildCount() == 0) ObjectPool::Instance().RecycleObj(centre);
}

DESCRIBE(ElectromagneticBallSkill) {
  using S = ElectromagneticBallSkill;
  type.Inherits<PowerSkill>()
      .Fields<&S::specialBulletPrefab, &S::electromagneticBallPrefab, &S::electromagneticBallCount, &S::damageFactor,
              &S::sonDamageFactor, &S::specialBulletSpeed, &S::electromagneticBallLifeTime,
              &S::electromagneticBallHeight, &S::electromagneticBallRotateRadius>()
      .State<&S::shooter, &S::electromagneticBallInstances>()
      .Methods<&S::Remove>();
}

DESCRIBE(ElectromagneticBall) {
  using B = ElectromagneticBall;
  type.Inherits<Product>()
      .Implements<ISkillDamage>()
      .Fields<&B::rotateSpeed, &B::nextTargetRange>()
      .State<&B::rotateTargetAI, &B::rotateTarget, &B::damagef, &B::selfDamageTimer, &B::count, &B::skill>()
      .Properties<&B::SelfDamageTime>()
      .Methods<&B::Set>();
}
