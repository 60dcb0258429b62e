/*
 * Builds and describes the events that follow a hit, from the damage still open to change to the
 * result shown. The constructors take a snapshot of what may change later, such as the actor's
 * position or the bullet's direction. FixDamageEvent also wraps the sender's callback, so that the
 * sender can ask afterwards whether a listener replaced the damage. The special results share the
 * fields and constructor of DamageUniqueEvent.
 */
#include "framework/core/events/battle/DamageEvents.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Component.h"

using namespace engine;

// The flag is made in the initializer list because the body copies its pointer into the wrapper.
// Action is left empty until then.
FixDamageEvent::FixDamageEvent(int damage, Ref<::Actor> actor, bool bPlayer, int fromId, DamgeType damgeType,
                               Callback<float> action, Ref<SceneObject> bullet, ::AttackType attackType)
    : FromId(fromId),
      Damage(damage),
      Actor(actor),
      bPlayer(bPlayer),
      WorldPos(PositionOf(actor)),
      damgeType(damgeType),
      Bullet(bullet),
      AttackType(attackType),
      replaced_(std::make_shared<bool>()) {
  // Without a callback Action stays empty, so a listener has to test it before calling, and
  // WasReplaced stays false.
  if (!action) return;
  // The wrapper keeps the original callback's identity. It captures the shared flag and not this,
  // so it still works after the event is copied or destroyed, and each copy sees the same flag.
  // The flag records the call, not a difference: with Damage 50, calling Action(50) still makes
  // WasReplaced true. It is set before the sender's callback runs, so that callback can already
  // rely on it.
  Action = {action.Identity(), [action, replaced = replaced_](float value) {
              *replaced = true;
              action(value);
            }};
}

// A hit may come without an actor; the position is then zero, and PositionOf is not called.
DamageEvent::DamageEvent(int damage, Ref<::Actor> actor, bool bPlayer, int fromId, DamgeType damgeType,
                         Ref<IDamage> iDamage, Ref<SceneObject> bullet)
    : FromId(fromId),
      Damage(damage),
      Actor(actor),
      bPlayer(bPlayer),
      WorldPos(actor ? PositionOf(actor) : Vector3::Zero),
      damgeType(damgeType),
      iDamage(iDamage),
      Bullet(bullet) {}

DamageUniqueEvent::DamageUniqueEvent(Ref<::Actor> actor) : Actor(actor), WorldPos(PositionOf(actor)) {}

// The direction is read now because the bullet may turn or be gone by the time a listener runs.
// Without a bullet it is zero, so check before normalizing it.
BulletHitEnemyEvent::BulletHitEnemyEvent(Ref<::Actor> actor, bool isNormalAttacked, Ref<SceneObject> bullet)
    : Actor(actor),
      IsNormalAttacked(isNormalAttacked),
      Bullet(bullet),
      DamageDir(bullet ? bullet->GetTransform().Forward() : Vector3::Zero) {}

// replaced_ is left out of the fields: a described caller can use Action, but only C++ reads the
// flag, through WasReplaced.
DESCRIBE(FixDamageEvent) {
  type.Inherits<GameEvent>()
      .Fields<&FixDamageEvent::FromId, &FixDamageEvent::Damage, &FixDamageEvent::Actor, &FixDamageEvent::bPlayer,
              &FixDamageEvent::WorldPos, &FixDamageEvent::damgeType, &FixDamageEvent::Action, &FixDamageEvent::Bullet,
              &FixDamageEvent::AttackType>()
      .Constructor<int, Ref<::Actor>, bool, int, DamgeType, Callback<float>, Ref<SceneObject>, ::AttackType>();
}
DESCRIBE(ReadyDamageEvent) {
  type.Inherits<GameEvent>().Fields<&ReadyDamageEvent::IDamage, &ReadyDamageEvent::Actor, &ReadyDamageEvent::Bullet>();
}
DESCRIBE(DamageEvent) {
  type.Inherits<GameEvent>()
      .Fields<&DamageEvent::FromId, &DamageEvent::Damage, &DamageEvent::Actor, &DamageEvent::bPlayer,
              &DamageEvent::WorldPos, &DamageEvent::damgeType, &DamageEvent::iDamage, &DamageEvent::Bullet>()
      .Constructor<int, Ref<::Actor>, bool, int, DamgeType, Ref<IDamage>, Ref<SceneObject>>();
}
// The constructor's types follow its parameters, with the actor first, and not the field order,
// where the actor comes last.
DESCRIBE(ShieldDamageEvent) {
  type.Inherits<GameEvent>()
      .Fields<&ShieldDamageEvent::ShieldValue, &ShieldDamageEvent::DamageValue, &ShieldDamageEvent::DamageType,
              &ShieldDamageEvent::Actor>()
      .Constructor<Ref<::Actor>, int, int, DamgeType>();
}
DESCRIBE(DamageUniqueEvent) {
  type.Inherits<GameEvent>()
      .Fields<&DamageUniqueEvent::Actor, &DamageUniqueEvent::bPlayer, &DamageUniqueEvent::WorldPos>()
      .Constructor<Ref<::Actor>>();
}
// The fields come from the base's description, but each derived type names its own constructor,
// since that has to make the derived event.
DESCRIBE(DamageMissEvent) { type.Inherits<DamageUniqueEvent>().Constructor<Ref<::Actor>>(); }
DESCRIBE(DamageInvincibleEvent) { type.Inherits<DamageUniqueEvent>().Constructor<Ref<::Actor>>(); }
DESCRIBE(ActorImmobilizeEvent) { type.Inherits<DamageUniqueEvent>().Constructor<Ref<::Actor>>(); }
DESCRIBE(ActorSlowDownEvent) { type.Inherits<DamageUniqueEvent>().Constructor<Ref<::Actor>>(); }
DESCRIBE(ActorFragileEvent) { type.Inherits<DamageUniqueEvent>().Constructor<Ref<::Actor>>(); }
DESCRIBE(ActorBurnEvent) { type.Inherits<DamageUniqueEvent>().Constructor<Ref<::Actor>>(); }
DESCRIBE(BulletHitEnemyEvent) {
  type.Inherits<GameEvent>()
      .Fields<&BulletHitEnemyEvent::Actor, &BulletHitEnemyEvent::IsNormalAttacked, &BulletHitEnemyEvent::Bullet,
              &BulletHitEnemyEvent::DamageDir>()
      .Constructor<Ref<::Actor>, bool, Ref<SceneObject>>();
}
DESCRIBE(AttackHitEvent) {
  type.Inherits<GameEvent>().Fields<&AttackHitEvent::fromId, &AttackHitEvent::hitPos, &AttackHitEvent::range>();
}
DESCRIBE(RangeAttackMissAIEvent) {
  type.Inherits<GameEvent>().Fields<&RangeAttackMissAIEvent::HitPos, &RangeAttackMissAIEvent::BulletHit>();
}
DESCRIBE(ActorOnHitEvent) {
  type.Inherits<GameEvent>().Fields<&ActorOnHitEvent::Actor, &ActorOnHitEvent::bPlayer, &ActorOnHitEvent::SourceID>();
}
DESCRIBE(PlayerOnHitEvent) { type.Inherits<GameEvent>().Fields<&PlayerOnHitEvent::bOnHit>(); }
DESCRIBE(ActorUpdateDamage) { type.Inherits<GameEvent>().Fields<&ActorUpdateDamage::Actor>(); }
DESCRIBE(StrongestVoiceNoteEvent) {
  type.Inherits<GameEvent>()
      .Fields<&StrongestVoiceNoteEvent::NotePrefab, &StrongestVoiceNoteEvent::Damage,
              &StrongestVoiceNoteEvent::DmgRange, &StrongestVoiceNoteEvent::Targets,
              &StrongestVoiceNoteEvent::DamageTags>();
}
