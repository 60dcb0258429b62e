#include "battle/objects/BubbleBomb.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/special/FlameSpraySystem.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

void BubbleBomb::OnWake() { held_.Listen(On<&BubbleBomb::OnFlamePass>(this)); }

void BubbleBomb::Init(float driftSpeed, float growth, float shrinkage, float firstSize, float burstSize,
                      float leastSize, DamageTagList tags, ::AttackType attackType) {
  damageTags = std::move(tags);
  AttackType = attackType;
  selfHitSizeAdd = growth;
  enemyHitSizeDown = shrinkage;
  initSize = firstSize;
  bombSize = burstSize;
  fadeSize = leastSize;
  speed = std::min(driftSpeed, MaxSpeed);
  bBoom = false;
  for (const Ref<SceneObject>& hidden : {bombEffect, sBall, lBall}) hidden->SetActive(false);
  currentBall = nullptr;
  Show(mBall);
  SetCureentSize(initSize);
}

void BubbleBomb::SetDamage(float damage) { Damage = Truncate(damage); }

Vector3 BubbleBomb::Forward() const { return GetTransform().Forward().WithY(0).Normalized(); }
void BubbleBomb::SetForward(Vector3 direction) { GetTransform().SetForward(direction.WithY(0).Normalized()); }

void BubbleBomb::OnFixedStep() { GetTransform().Translate(Forward() * Time::Delta() * speed, Space::World); }

void BubbleBomb::OnFrame() {
  const float diameter = GetTransform().LocalScale().x;
  if (const auto wall = GameHelper::CheckCollider(GetTransform(), 1, 0.2f, false, diameter))
    SetForward(Reflect(Forward(), wall->Normal));
}

void BubbleBomb::OnFlamePass(const TriggerDetectFinshEvent& event) {
  const Ref<PlayerActor> player = GameHelper::Player();
  const Ref<Weapon> weapon = player ? player->MainWeapon() : nullptr;
  if (!weapon || !weapon->Shooter.As<FlameSpraySystem>() || weapon->Shooter != event._FireBase) return;
  if (std::ranges::count(event._DetectedObj, Ref(&Owner())) > 0) SetCureentSize(CureentSize() + selfHitSizeAdd);
}

void BubbleBomb::OnHit(Ref<SceneObject> other, const DamageTagList&) {
  const Ref<IDamage> source = other->GetComponent<IDamage>();
  if (!source) return;
  const ObjectType kind = ExtensionMethods::GetTagType(other);
  const Ref<PlayerActor> player = GameHelper::Player();
  if (player && source->GetSourceId() == player->ID && kind != ObjectType::Player) {
    SetCureentSize(CureentSize() + selfHitSizeAdd);
    if (BattleUtils::LogHits) Log::Info("BubbleBomb 玩家击中;名字{0}大小 {1}", other->Name(), CureentSize());
  } else if (BattleUtils::ActorMgr && GameHelper::IsIdFromEnemy(source->GetSourceId()) && kind != ObjectType::Enemy) {
    SetCureentSize(CureentSize() - enemyHitSizeDown);
    if (BattleUtils::LogHits) Log::Info("BubbleBomb 敌人击中;名字{0}大小 {1}", other->Name(), CureentSize());
  }
}

float BubbleBomb::CureentSize() const { return GetTransform().LocalScale().x / 2; }

void BubbleBomb::SetCureentSize(float size) {
  if (bBoom) return;
  GetTransform().SetLocalScale(Vector3::One * (2 * size));
  Show(size > 0.75f ? lBall : size < 0.5f ? sBall : mBall);
  if (size >= bombSize) Bomb();
  if (size <= fadeSize) Fade();
}

void BubbleBomb::Show(Ref<SceneObject> ball) {
  if (ball == currentBall) return;
  if (currentBall) currentBall->SetActive(false);
  ball->SetActive(true);
  currentBall = ball;
}

void BubbleBomb::Bomb() {
  bBoom = true;
  GameHelper::RangeDamage({ObjectType::Enemy}, 2 * bombSize, static_cast<float>(Damage), GetTransform().Position(),
                          SourceId, damageTags, AttackType, DmgName);
  Log::Info("BubbleBomb 爆炸 {0}", Damage);
  lBall->SetActive(false);
  ExtensionMethods::StartAllEffect(bombEffect);
  Owner().Destroy(1);
}

void BubbleBomb::Fade() {
  Log::Info("BubbleBomb 消失");
  Owner().Destroy();
}

DESCRIBE(BubbleBomb) {
  using T = BubbleBomb;
  type.Inherits<Component>()
      .Implements<IHit>()
      .Fields<&T::damageTags, &T::speed, &T::initSize, &T::bombSize, &T::fadeSize, &T::selfHitSizeAdd,
              &T::enemyHitSizeDown, &T::bombEffect, &T::sBall, &T::mBall, &T::lBall>()
      .State<&T::SourceId, &T::currentBall, &T::bBoom>()
      .Property<&T::CureentSize, &T::SetCureentSize>()
      .Property<&T::Forward, &T::SetForward>()
      .Methods<&T::Init, &T::SetDamage, &T::Bomb, &T::Fade>();
}
