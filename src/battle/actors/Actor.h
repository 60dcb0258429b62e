#pragma once
#include "battle/actors/ActorStats.h"
#include "battle/core/HitContract.h"
#include "framework/core/Holder.h"

namespace Internet::Data {
struct ItemAddInfo;
}

class ActorHpBar;
class ActorInvincibleShield;
class ActorShield;
class MoveComponent;
class PTRoomCtrl;

// What the player's mecha and the monsters share. The damage arithmetic is each subclass's own.
class Actor : public Holder<>, public IHit, public IDelayLive, public IDirectDamage {
 public:
  bool bDebug = false;
  bool isBoss = false;  // shown by the HUD's boss bar in place of a bar of its own
  std::string name;
  bool invincible = false;
  bool minvincible = false;      // the player's HP stays as it is; cloaking sets it too
  float shieldHintTime = 1;      // seconds before a timed shield's end at which its hint shows
  bool isFreezeForward = false;  // spawned as its template faces, not towards the player

  int ID = 0;     // its object's instance id, which sources of damage carry as their SourceId
  int ResId = 0;  // its row of the monster table
  ::ActorProperty Property;
  BattleActorProperty BattleProperty;
  engine::Ref<ActorHpBar> HpBar;
  engine::Shared<Internet::Data::ItemAddInfo> DropItem;
  bool isActiveBattle = false;
  std::vector<ActorBuffType> BuffList;  // filled by the scripts' actor buffs
  int DmgImmune = 0, AllImmune = 0;     // layers of immunity to damage, and to every hit

  engine::Signal<const engine::Collision&> onCollider;
  engine::Signal<const std::string&, float> DmgNameEvent;

  virtual void Setup(float hpFactor, float atkFactor, bool isBattle);
  virtual void InitHpBar();
  void OnHit(engine::Ref<engine::SceneObject> other, const DamageTagList& damageTags) override;
  virtual void OnHitReAction(engine::Vector3 direction, float repelForce);
  void DirectDamage(float damage, const DamageTagList& damageTags, int sourceId, AttackType attackType,
                    const std::string& dmgName) override;
  void DelayLive(float delay, engine::Callback<> action) override;
  // Tells every IDead below it, then clears.
  virtual void Dead();
  virtual void Clear();

  bool Invincible() const { return invincible; }
  virtual void SetInvincible(bool value);
  bool Cloaking() const { return cloaking_; }
  // Hides its model and its bar, and switches its collider off.
  void SetCloaking(bool value);
  bool IsSelfStatic() const { return selfStatic_; }
  // Holds the tweens of its transform.
  void SetIsSelfStatic(bool value);
  float CureRate() const { return cureRate_; }
  void SetCureRate(float rate);
  bool HasBuff(ActorBuffType type) const;

  // Extra damage taken: flat, and in percent.
  FloatCalculator& DamagUpValue();
  FloatCalculator& DamagUpFactor();
  // These three are added when they are missing.
  engine::Ref<ActorShield> Shield();
  engine::Ref<ActorInvincibleShield> InvincibleShield();
  engine::Ref<MoveComponent> Mover();
  // Of its first capsule collider; throws without one.
  float Radius();

  // What its shield can still absorb; it adds none.
  float ShieldValue() const;
  // The shield tells its new total.
  void UpdateShield(float shield);
  void RemoveShield(float shield);

  // The wait ends with Clear.
  void AddWait(engine::RoutineHandle wait);
  void KillWaits();

 protected:
  // How a loss of HP was shared out.
  struct Taken {
    int ByShield = 0, ByHp = 0;
  };

  void OnStart() override;
  void OnLateFrame() override;
  void OnCollisionEnter(const engine::Collision& collision) override;

  // After each frame in which the room's bounds hold.
  virtual void KeepOnMap(const PTRoomCtrl&) {}
  // The object that carries the other collider's body, or else that collider's own.
  static engine::SceneObject& OtherBody(const engine::Collision& collision);
  // Takes the loss from the shield, and what that cannot absorb from HP.
  Taken LoseThroughShield(float loss);
  // To the HUD, unless it is nothing.
  void Announce(Taken taken, DamgeType damgeType);
  void ShowHpOnBar();

 private:
  std::vector<engine::RoutineHandle> waits_;
  engine::Shared<FloatCalculator> damageUpValue_, damageUpFactor_;
  engine::Ref<MoveComponent> mover_;
  float cureRate_ = 1;
  float radius_ = -1;
  float hpShield_ = 0;
  bool cloaking_ = false;
  bool selfStatic_ = false;

  DESCRIBED(Actor)
};
