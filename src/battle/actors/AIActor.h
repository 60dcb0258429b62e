#pragma once
#include "battle/actors/Actor.h"
#include "engine/base/types/BindableEvent.h"

namespace engine {
class AnimationClip;
class BehaviorTree;
class ClipPlayer;
class RectTransform;
}  // namespace engine

class DemoUICtrl;
class ItemObjectEmitter;
class MonsterInjuredInflation;
struct BulletHitEnemyEvent;
struct CreatAILockEvent;
struct RemoveAILockEvent;
enum class MonsterType : int32_t;

// What a hit does to a monster besides its damage. SuperArmor: neither knock-back nor hit animation.
DESCRIBED_ENUM(ActorState, Normal, CanRepelCannotHitRecover, CanHitRecoverCannotRepel, SuperArmor);

// A monster. Its tree drives it, and as an IDamage its body hurts on contact.
class AIActor : public Actor, public IDamage {
 public:
  static constexpr float DyingHp = 0.005f;

  ActorState InitAIState = ActorState::Normal;  // what it returns to after an attack
  bool bUseDefProperty = true;
  AIActorProperty ActorProperty;
  bool hasDeadAction = false;  // a fatal hit leaves it dying until its tree ends it
  engine::Ref<engine::SceneObject> deadEffect;
  engine::Ref<engine::ClipPlayer> animation;
  engine::Ref<engine::AnimationClip> hitanimClip;
  engine::BindableEvent<float> onHit;
  engine::BindableEvent<> onDead, onStart;
  bool isNormalAttackInvalid = false;  // the player's plain bullets do it no damage
  bool isFrontAttackInvalid = false;
  bool isNoDamageTo = false;  // its body does the player no damage
  bool isColliderEnemy = false;
  float SA_distance = -1;  // no knock-back while the player is this near

  MonsterType type{};
  bool IsSetUp = false;
  engine::Vector3 creatPos;
  ActorState CurAIState = ActorState::Normal;
  bool bOnHit = false, bOnWait = false;
  engine::Vector3 hitDir;  // these three are the running knock-back
  float hitRepelForce = 0, hitTimer = 0;
  bool IsOnAttack = false;
  float AttackTimer = 0;  // seconds since its last attack ended
  float DamageAdd = 0;    // extra damage taken; 0.2 is a fifth more
  float CriteAdd = 0;     // added to the attacker's chance of a crit
  int Damage = 0;         // of its body, as are the next two
  float CritRate = 0;
  std::string DmgName;
  engine::Ref<engine::BehaviorTree> Tree;
  engine::Ref<::ItemObjectEmitter> ItemObjectEmitter;
  engine::Ref<engine::RectTransform> AIImage;  // its marker at the screen's edge
  engine::Ref<engine::SceneObject> LockIns, ExplodeIns;
  engine::Ref<engine::SceneObject> KillIns;  // these two are the scripts'
  engine::Vector3 _lastPos;
  // A listener of its tree's, taken off the bus when it dies.
  engine::Callback<const BulletHitEnemyEvent&> EnemyOnHitEventHandler;

  void Setup(float hpFactor, float atkFactor, bool isBattle) override;
  void InitHpBar() override;
  float GetHpbarHeight() const;

  void OnHit(engine::Ref<engine::SceneObject> other, const DamageTagList& damageTags) override;
  // Computes the damage now, and applies it once FixDamageEvent's listeners have had their say.
  void BeInjured(engine::Ref<engine::SceneObject> other, const DamageTagList& damageTags);
  void DirectDamage(float damage, const DamageTagList& damageTags, int sourceId, ::AttackType attackType,
                    const std::string& dmgName) override;
  // Only a forced value passes invincibility.
  void SetHp(float v, bool isForce = false, DamgeType damgeType = DamgeType::Default);
  float GetCriAtk(int damage) const;
  void CheckBossHpDownDrop(float v);
  float DamageDownPercent() const { return damageDown_; }
  // A share in 0..1.
  void SetDamageDownPercent(float share);
  // Dead, or in its dying action.
  bool bOnDead() const { return BattleProperty.HP <= DyingHp; }
  // The source of the last hit that was applied. A pooled one may be on another flight by now.
  engine::Ref<IDamage> LastIDamage() const { return lastDamage_; }
  void SetLastIDamage(engine::Ref<IDamage> source);

  void OnHitReAction(engine::Vector3 direction, float repelForce) override;
  void PlayHitAnimation(float time);
  // Holds its tree back for that many seconds.
  void SetWait(float time);
  void DelayLive(float delay, engine::Callback<> action) override;
  // False while its rest since the last attack lasts.
  bool AttackStart();
  void AttackEnd();

  void Dead() override;
  void PlayDeadEffect();
  void PlayDropItem();
  void CreatLock(const CreatAILockEvent& event);
  void RemoveLock(const RemoveAILockEvent& event);

  int GetSourceId() const override { return ID; }
  int GetHitDamage() const override { return Damage; }
  void SetHitDamage(int damage) override { Damage = damage; }
  float GetCritRate() const override { return CritRate; }
  std::string GetDmgName() const override { return DmgName; }
  void SetDmgName(std::string dmgName) override { DmgName = std::move(dmgName); }
  ::AttackType GetAttackType() const override;

 protected:
  void OnStart() override;
  void OnFixedStep() override;
  void OnFrame() override;
  void OnDestroy() override;
  void KeepOnMap(const PTRoomCtrl& room) override;

 private:
  struct Hit;

  static bool IsInBossDungeon();
  void ScaleForRoom(float hp, float atk, float hpFactor, float atkFactor);
  void ScaleForBossDungeon(float hp, float atk);

  // False when the bullet does it nothing.
  bool AnnounceBullet(engine::Ref<engine::SceneObject> bullet, ::AttackType attackType);
  float Rewritten(const Hit& hit);
  float WithCrit(float damage, float sourceCritRate) const;
  float Reduced(float damage) const { return damage * (1 - damageDown_); }
  int WithDamageAdd(int damage) const;
  // Offers the damage to FixDamageEvent's listeners, and applies what they leave of it.
  void Deliver(Hit computed, void (AIActor::*apply)(const Hit&));
  void ApplyHit(const Hit& hit);
  void ApplyDirectHit(const Hit& hit);
  void Land(const Hit& hit, float hp);

  void TakeFatalHit(float v, bool isForce, DamgeType damgeType);
  void Heal(float v, bool isForce);
  Taken Lose(float v);

  bool ResistsKnockBack() const;
  void KnockBack();
  void EndWait();
  engine::Ref<engine::BehaviorTree> OwnTree();
  void RunTree(bool running);
  void HealKiller() const;
  void ShowMarker(bool attacked);

  engine::Ref<IDamage> lastDamage_;
  std::optional<int> lastAttackerId_;
  engine::Ref<MonsterInjuredInflation> inflation_;
  engine::Ref<DemoUICtrl> markers_;
  engine::RoutineHandle wait_;
  float damageDown_ = 0;
  int framesSinceMarker_ = 0;

  DESCRIBED(AIActor)
};
