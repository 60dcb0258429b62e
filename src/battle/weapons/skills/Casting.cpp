#include "battle/weapons/skills/Casting.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/parts/Mark.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;
using GameHelper::Player;

namespace Casting {

Ref<FireBase> WeaponSystemOf(const Component& skill) {
  const Ref<Weapon> weapon = skill.GetComponent<Weapon>();
  return weapon ? weapon->Shooter : nullptr;
}

Ref<SceneObject> Launch(Ref<SceneObject> prefab, Vector3 position, const SceneObject& target) {
  const Ref<SceneObject> copy = ObjectPool::Instance().GetObj(prefab, nullptr);
  copy->GetTransform().SetPosition(position);
  copy->GetTransform().SetForward(ExtensionMethods::GetOffsetXZ(copy->GetTransform(), target.GetTransform()));
  return copy;
}

Ref<Bullet> FlyAsSkillBullet(SceneObject& object, float speed, AttackType attackType) {
  object.SetTag("Bullets");
  object.GetOrAddComponent<Mark>()->type = MarkType::SkillBullet;
  const Ref<Bullet> bullet = object.GetComponent<Bullet>();
  bullet->Velocity = speed;
  bullet->AttackType = attackType;
  bullet->creatorID = object.GetComponent<BulletHit>()->SourceId = Player()->ID;
  bullet->Init(0.f);
  ExtensionMethods::StartAllEffect(object);
  return bullet;
}

void FireLike(const ShooterSystem& weapon, ShooterSystem& emitter, int damage, AttackType attackType) {
  emitter.Damage = damage;
  emitter.bThrough = weapon.bThrough;
  emitter.throughCount = weapon.bThrough ? weapon.throughCount : 0;
  emitter.ReflexCount = weapon.ReflexCount;
  emitter.EjectCount = weapon.EjectCount;
  emitter.EjectRange = weapon.EjectRange;
  emitter.EjectDamageDownFactor = weapon.EjectDamageDownFactor;
  emitter.FireShut();
  emitter.FireBegin(Player()->ID, attackType);
}

void PlayAtMuzzle(Ref<SceneObject> effect) {
  const Transform& muzzle = *Player()->MainWeapon()->FireEffectPoint;
  Transform& played = EffectSystem::Instance().PlayFromPrefab(effect, nullptr, 1)->GetTransform();
  played.SetPosition(muzzle.Position());
  played.SetRotation(muzzle.Rotation());
}

void HitAround(const ActiveSkill& skill, const std::vector<ObjectType>& kinds, Vector3 centre, float radius,
               float factor) {
  if (!Player()) return;
  GameHelper::RangeDamage(kinds, radius, GameHelper::GetSkillDamage(factor), centre, Player()->ID, skill.damageTags,
                          skill.GetAttackType(), "");
}

void HitObstacle(ISkillDamage& hitter, const SceneObject& obstacle, float factor) {
  std::vector<Ref<IDirectDamage>> receivers = obstacle.GetComponentsInParent<IDirectDamage>();
  for (const Ref<IDirectDamage>& below : obstacle.GetComponentsInChildren<IDirectDamage>()) {
    if (std::ranges::find(receivers, below) == receivers.end()) receivers.push_back(below);
  }
  for (const Ref<IDirectDamage>& receiver : receivers) {
    if (receiver) hitter.SendDamage(receiver, factor);
  }
}

bool IsDeathOf(const AIActorDeadEvent& event, Ref<SceneObject> monster) {
  return event.actor ? monster == &event.actor->Owner() : monster.WasDestroyed();
}

}  // namespace Casting
