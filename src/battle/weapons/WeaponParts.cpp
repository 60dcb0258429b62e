#include "battle/weapons/WeaponParts.h"

#include "battle/actors/Actor.h"
#include "battle/weapons/ShooterSystem.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"

using namespace engine;

void Reload::OnWake() { fire = GetComponent<FireBase>(); }

void Reload::OnStart() {
  if (const Ref<ShooterSystem> emitter = fire.As<ShooterSystem>()) emitter->CreatEvent.Add(On<&Reload::LoadNext>(this));
}

void Reload::OnDestroy() {
  if (const Ref<ShooterSystem> emitter = fire.As<ShooterSystem>()) emitter->CreatEvent.Clear();
}

void Reload::LoadNext() {
  ChangeBullet(Index);
  const int count = static_cast<int>(Projectiles.size());
  if (changeType == 切换类型::顺序切换) Index = Index + 1 < count ? Index + 1 : 0;
  if (changeType == 切换类型::随机切换) Index = Random::Range(0, count);
}

void Reload::ChangeBullet(int index) {
  const Ref<ShooterSystem> emitter = fire.As<ShooterSystem>();
  if (emitter && index >= 0 && index < std::ssize(Projectiles)) emitter->BulletPrefab = Projectiles[index];
}

void Reload::SetBullet(int index) {
  if (changeType == 切换类型::手动切换) ChangeBullet(index);
}

void SteadyMuzzle::OnLateFrame() {
  const Ref<Actor> carrier = GetComponentInParent<Actor>();
  if (!carrier) return;
  GetTransform().SetPosition(carrier->GetTransform().TransformPoint(Place));
  GetTransform().SetRotation(carrier->GetTransform().Rotation());
}

DESCRIBE(Reload) {
  type.Inherits<Component>()
      .Fields<&Reload::Projectiles, &Reload::changeType, &Reload::Index>()
      .State<&Reload::fire>()
      .Methods<&Reload::ChangeBullet, &Reload::SetBullet>();
}

DESCRIBE(SteadyMuzzle) { type.Inherits<Component>().Fields<&SteadyMuzzle::Place>(); }
DESCRIBE(ExtraWeapon) { type.Inherits<Component>(); }

DESCRIBE(WeaponShow) {
  type.Inherits<Component>().Fields<&WeaponShow::ShowPivotOffset, &WeaponShow::ShowPositionOffset>();
}
