#pragma once
// Hits and their results. A WorldPos is the actor's position when the event was made.
#include "framework/core/events/Payloads.h"

// A hit's damage before it is applied. A listener that changes it calls Action with the new value.
struct FixDamageEvent : GameEvent {
  int FromId = 0;
  int Damage = 0;
  engine::Ref<::Actor> Actor;
  bool bPlayer = false;
  engine::Vector3 WorldPos;
  DamgeType damgeType{};
  engine::Callback<float> Action;
  engine::Ref<engine::SceneObject> Bullet;
  ::AttackType AttackType{};

  FixDamageEvent() = default;
  FixDamageEvent(int damage, engine::Ref<::Actor> actor, bool bPlayer, int fromId, DamgeType damgeType,
                 engine::Callback<float> action, engine::Ref<engine::SceneObject> bullet, ::AttackType attackType);

  // Whether a listener has called Action.
  bool WasReplaced() const { return replaced_ && *replaced_; }

 private:
  std::shared_ptr<bool> replaced_;

  DESCRIBED(FixDamageEvent)
};

// A hit on a monster is about to be computed.
struct ReadyDamageEvent : GameEvent {
  engine::Ref<::IDamage> IDamage;
  engine::Ref<AIActor> Actor;
  engine::Ref<engine::SceneObject> Bullet;

  ReadyDamageEvent() = default;
  ReadyDamageEvent(engine::Ref<::IDamage> iDamage, engine::Ref<AIActor> actor, engine::Ref<engine::SceneObject> bullet)
      : IDamage(iDamage), Actor(actor), Bullet(bullet) {}

  DESCRIBED(ReadyDamageEvent)
};

// Damage was applied to HP.
struct DamageEvent : GameEvent {
  int FromId = 0;
  int Damage = 0;
  engine::Ref<::Actor> Actor;
  bool bPlayer = false;
  engine::Vector3 WorldPos;
  DamgeType damgeType{};
  engine::Ref<IDamage> iDamage;
  engine::Ref<engine::SceneObject> Bullet;

  DamageEvent() = default;
  DamageEvent(int damage, engine::Ref<::Actor> actor, bool bPlayer, int fromId, DamgeType damgeType,
              engine::Ref<IDamage> iDamage, engine::Ref<engine::SceneObject> bullet);

  DESCRIBED(DamageEvent)
};

// The shares of a hit that a shield and HP took.
struct ShieldDamageEvent : GameEvent {
  int ShieldValue = 0;
  int DamageValue = 0;
  DamgeType DamageType{};
  engine::Ref<::Actor> Actor;

  ShieldDamageEvent() = default;
  ShieldDamageEvent(engine::Ref<::Actor> actor, int shieldValue, int damageValue, DamgeType damageType)
      : ShieldValue(shieldValue), DamageValue(damageValue), DamageType(damageType), Actor(actor) {}

  DESCRIBED(ShieldDamageEvent)
};

// The base of the special results of a hit. bPlayer stays false.
struct DamageUniqueEvent : GameEvent {
  engine::Ref<::Actor> Actor;
  bool bPlayer = false;
  engine::Vector3 WorldPos;

  DamageUniqueEvent() = default;
  explicit DamageUniqueEvent(engine::Ref<::Actor> actor);

  DESCRIBED(DamageUniqueEvent)
};

struct DamageMissEvent : DamageUniqueEvent {
  using DamageUniqueEvent::DamageUniqueEvent;

  DESCRIBED(DamageMissEvent)
};

struct DamageInvincibleEvent : DamageUniqueEvent {
  using DamageUniqueEvent::DamageUniqueEvent;

  DESCRIBED(DamageInvincibleEvent)
};

struct ActorImmobilizeEvent : DamageUniqueEvent {
  using DamageUniqueEvent::DamageUniqueEvent;

  DESCRIBED(ActorImmobilizeEvent)
};

struct ActorSlowDownEvent : DamageUniqueEvent {
  using DamageUniqueEvent::DamageUniqueEvent;

  DESCRIBED(ActorSlowDownEvent)
};

struct ActorFragileEvent : DamageUniqueEvent {
  using DamageUniqueEvent::DamageUniqueEvent;

  DESCRIBED(ActorFragileEvent)
};

struct ActorBurnEvent : DamageUniqueEvent {
  using DamageUniqueEvent::DamageUniqueEvent;

  DESCRIBED(ActorBurnEvent)
};

// DamageDir is where the bullet points, and zero without one.
struct BulletHitEnemyEvent : GameEvent {
  engine::Ref<::Actor> Actor;
  bool IsNormalAttacked = false;
  engine::Ref<engine::SceneObject> Bullet;
  engine::Vector3 DamageDir;

  BulletHitEnemyEvent() = default;
  BulletHitEnemyEvent(engine::Ref<::Actor> actor, bool isNormalAttacked, engine::Ref<engine::SceneObject> bullet);

  DESCRIBED(BulletHitEnemyEvent)
};

struct AttackHitEvent : GameEvent {
  int fromId = 0;
  engine::Vector3 hitPos;
  float range = 0;

  AttackHitEvent() = default;
  AttackHitEvent(int fromId, engine::Vector3 hitPos, float range) : fromId(fromId), hitPos(hitPos), range(range) {}

  DESCRIBED(AttackHitEvent)
};

// A bullet's range damage hit no monster.
struct RangeAttackMissAIEvent : GameEvent {
  engine::Vector3 HitPos;
  engine::Ref<::BulletHit> BulletHit;

  RangeAttackMissAIEvent() = default;
  RangeAttackMissAIEvent(engine::Vector3 hitPos, engine::Ref<::BulletHit> bulletHit)
      : HitPos(hitPos), BulletHit(bulletHit) {}

  DESCRIBED(RangeAttackMissAIEvent)
};

struct ActorOnHitEvent : GameEvent {
  engine::Ref<::Actor> Actor;
  bool bPlayer = false;
  int SourceID = 0;

  ActorOnHitEvent() = default;
  ActorOnHitEvent(engine::Ref<::Actor> actor, bool bPlayer, int sourceID)
      : Actor(actor), bPlayer(bPlayer), SourceID(sourceID) {}

  DESCRIBED(ActorOnHitEvent)
};

// The player is, or is no longer, being hit.
struct PlayerOnHitEvent : GameEvent {
  bool bOnHit = false;

  PlayerOnHitEvent() = default;
  explicit PlayerOnHitEvent(bool bOnHit) : bOnHit(bOnHit) {}

  DESCRIBED(PlayerOnHitEvent)
};

// Damage has just lowered the actor's HP; it follows PlayerHPChangeEvent.
struct ActorUpdateDamage : GameEvent {
  engine::Ref<::Actor> Actor;

  ActorUpdateDamage() = default;
  explicit ActorUpdateDamage(engine::Ref<::Actor> actor) : Actor(actor) {}

  DESCRIBED(ActorUpdateDamage)
};

// A damaging note is to be spawned.
struct StrongestVoiceNoteEvent : GameEvent {
  engine::Ref<engine::SceneObject> NotePrefab;
  float Damage = 0;
  float DmgRange = 0;
  std::vector<ObjectType> Targets;
  std::vector<std::string> DamageTags;

  StrongestVoiceNoteEvent() = default;
  StrongestVoiceNoteEvent(engine::Ref<engine::SceneObject> notePrefab, float damage, float dmgRange,
                          std::vector<ObjectType> targets, std::vector<std::string> damageTags)
      : NotePrefab(notePrefab),
        Damage(damage),
        DmgRange(dmgRange),
        Targets(std::move(targets)),
        DamageTags(std::move(damageTags)) {}

  DESCRIBED(StrongestVoiceNoteEvent)
};
