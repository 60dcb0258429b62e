#include "battle/ai/attacks/Blasts.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/objects/traps/SlowDownTrap.h"
#include "battle/objects/traps/TrapSystem.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/motion/NavOperations.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr int MostDraws = 100;
constexpr float BlastTime = 1;

}  // namespace

void CreatBulletWithPos::Begin() {
  if (!Monster() || !*bulletPrefab) return;
  const Ref<SceneObject> object = ObjectPool::Instance().GetObj(*bulletPrefab, nullptr);
  ExtensionMethods::StartAllEffect(object);
  const Ref<Bullet> bullet = object->GetComponent<Bullet>();
  const Ref<BulletHit> hit = object->GetComponent<BulletHit>();
  if (!bullet || !hit)
    return Log::Error("行为树 CreatBulletWithPos Action 子弹预制体上缺少Bullet 或者 BulletHit 组件！");

  bullet->Label = Random::NewGuid();
  bullet->Damage = FloorToInt(Monster()->BattleProperty.Atk() * *damageFactor);
  ProductSystem::Instance().AddActorProduct(Monster()->ID, bullet);
  hit->SourceId = Monster()->ID;
  hit->DamageRange = *damageRange;
  object->GetTransform().SetLocalScale(Vector3::One * *damageRange);
  object->GetTransform().SetPosition(targetPos->WithY(*targetHeight));
  LayTrap(*hit);
}

void CreatBulletWithPos::LayTrap(BulletHit& hit) const {
  const Ref<Trap> trap = hit.AddTrap(hit.GetTransform().Position());
  if (!trap) return;
  if (const Ref<SlowDownTrap> tar = trap.As<SlowDownTrap>()) tar->slowDownPercent = *slowDown;
  GameHelper::Wait(hit.DelayExplodeTime, [trap] {
    if (!trap) return;
    TrapSystem::Instance().RemoveTrap(trap);
    if (trap) trap->Owner().Destroy();
  });
}

void RangeAttack::Begin() {
  const Ref<Actor> actor = OwnActor();
  if (!actor) return;
  if (actor->Cloaking()) actor->SetCloaking(false);
  const float damage = actor->BattleProperty.Atk();
  if (const Ref<PlayerActor> player = GameHelper::Player())
    GameHelper::RangeDamgeActor(*DamageRange, damage, player, Position(), actor->ID, {}, AttackType::NormalAttack, "");
  GameHelper::RangeDamageCollider(*DamageRange, damage, Position(), actor->ID, {}, AttackType::NormalAttack);
  if (*RangePref) ShowBlast();
}

void RangeAttack::ShowBlast() const {
  const Ref<SceneObject> look = *RangePref;
  if (isActivePref) {
    look->SetActive(true);
    GameHelper::Wait(BlastTime, {look.Get(), [look] { look->SetActive(false); }});
  } else {
    const Ref<SceneObject> blast = EffectSystem::Instance().PlayFromPrefab(look, GetTransform(), BlastTime);
    blast->GetTransform().SetPosition(Position().WithY(0));
  }
}

void TransferAttack::Begin() {
  if (!Monster()) return;
  const Vector3 landing = ClearOfWalls(*RandomRange > 0 ? Scatter(Aim()) : Aim());
  if (*WarningtEffect) EffectCtrl::PlayPooled(*WarningtEffect, landing.WithY(0.1f), *DamageRange, *TransfTime);
  Monster()->SetCloaking(true);
  const auto arrive = [this, landing] {
    if (!Monster()->bOnDead()) GetTransform().SetPosition(landing.WithY(Position().y));
  };
  GameHelper::Wait(*TransfTime, Guarded(arrive));
}

Vector3 TransferAttack::Aim() const {
  if (Target == NavSeek::PointType::出生位置) return SpawnPosition();
  if (Target == NavSeek::PointType::地图中心) return Room().Center();
  Vector3 point;
  ExtensionMethods::RandomPoint(PlayerPosition(), 1, point);
  return point;
}

Vector3 TransferAttack::Scatter(Vector3 aim) {
  const Ref<BoxCollider> box = GetComponentInChildren<BoxCollider>();
  const float width = box ? box->Size().x : 1;
  if (box) RandomRange.Set(std::max(*RandomRange, width));
  const float radius = *RandomRange;
  for (int draw = 0; draw < MostDraws; ++draw) {
    const float dx = Random::Range(-radius, radius);
    const float depth = std::sqrt(std::max(radius * radius - dx * dx, 0.f));
    const Vector3 point{aim.x + dx, 0, aim.z + Random::Range(-depth, depth)};
    if (Room().CheckPointIsOnMap(point.x, point.z, width * 0.5f)) return point;
  }
  return aim.WithY(0);
}

// A large monster would come up half inside the wall beside a player who stands there.
Vector3 TransferAttack::ClearOfWalls(Vector3 landing) const {
  const float radius = SizeRadius().value_or(0), side = Room().roomWidth / 2 - radius;
  return {Clamp(landing.x, -side, side), landing.y, Clamp(landing.z, radius, Room().roomLength - radius)};
}

DESCRIBE(CreatBulletWithPos) {
  using T = CreatBulletWithPos;
  type.Inherits<MonsterTask>()
      .Fields<&T::bulletPrefab, &T::targetPos, &T::targetHeight, &T::damageFactor, &T::damageRange, &T::slowDown>();
}

DESCRIBE(RangeAttack) {
  using T = RangeAttack;
  type.Inherits<MonsterTask>().Fields<&T::DamageRange, &T::RangePref, &T::isActivePref>();
}

DESCRIBE(TransferAttack) {
  using T = TransferAttack;
  type.Inherits<MonsterTask>()
      .Fields<&T::WarningtEffect, &T::TransfTime, &T::DamageRange, &T::Target, &T::RandomRange>();
}
