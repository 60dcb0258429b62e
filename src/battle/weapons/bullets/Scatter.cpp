#include "battle/weapons/bullets/Scatter.h"

#include "battle/actors/Actor.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "engine/physics/Collider.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/values/Chance.h"

using namespace engine;

namespace {

void LoadLike(Bullet& bullet, const Bullet& model) {
  bullet.Velocity = model.Velocity;
  bullet.Acceleration = model.Acceleration;
  bullet.MaxVelocity = model.MaxVelocity;
  bullet.MinVelocity = model.MinVelocity;
  bullet.CritRate = model.CritRate;
  bullet.AttackType = model.AttackType;
  bullet.Damage = model.Damage;
  bullet.Label = Random::NewGuid();
  bullet.Palstance = 0;
  bullet.Target = nullptr;
  bullet.bulletRange = -1;
}

void LaunchFrom(Actor& target, Ref<SceneObject> prefab, float height) {
  const Ref<SceneObject> object = ObjectPool::Instance().GetObj(prefab, nullptr);
  object->GetTransform().SetPosition(target.GetTransform().Position().WithY(height));
  object->GetTransform().SetForward(GameHelper::GetUnitRandomDirXZ());

  const Ref<Bullet> model = prefab->GetComponent<Bullet>(), bullet = object->GetComponent<Bullet>();
  LoadLike(*bullet, *model);
  ProductSystem::Instance().AddActorProduct(model->creatorID, bullet);
  bullet->Init(0);

  BulletHit& hit = *object->GetComponent<BulletHit>();
  if (const auto body = target.GetComponentInChildren<Collider>()) hit.IgnoreObjs.push_back(body->Owner());
  hit.EjectCount = 0;
  hit.SourceId = model->creatorID;
}

}  // namespace

void ScatterBullets(Ref<SceneObject> model, Actor& target, int count, float height) {
  for (int i = 0; i < count; ++i) LaunchFrom(target, model, height);
}
