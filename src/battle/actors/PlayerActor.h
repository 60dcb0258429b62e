#pragma once
#include "battle/actors/Actor.h"
#include "engine/base/Dictionary.h"
#include "engine/base/types/BindableEvent.h"

namespace engine {
class AnimationClip;
class BehaviorTree;
class ClipPlayer;
class RigidBody;
}  // namespace engine

class AIActor;
class ActorTest;
class CdCtrl;
class FloatingJoystick;
class PlayerCtrlKeyboard;
class PowerAttackSystem;
class SpCtrl;
class UIPowerBarCtrl;
class UIRollBarCtrl;
class Weapon;
enum class ChipUseType : int32_t;

// The player's mecha in a battle. The stick moves it; its tree aims, fires and rolls.
class PlayerActor : public Actor {
 public:
  bool bAutoShoot = false;
  std::vector<engine::Ref<engine::SceneObject>> buffShooters;  // what buffs fire
  engine::Ref<PowerAttackSystem> powerAttackSystem;
  engine::Ref<engine::SceneObject> hpCureEffect, shootRange;
  engine::Ref<::UIPowerBarCtrl> UIPowerBarCtrl;
  engine::Ref<::SpCtrl> SpCtrl;
  engine::Ref<CdCtrl> SkillCdCtrl;
  engine::Ref<UIRollBarCtrl> RollBar;
  int eachRollPoint = 1;
  float rollPointSecAddPoint = 0.5f;
  float maxRollPoint = 3;
  float Intensity = 3.5f;  // of the avatar's lighting

  engine::Dictionary<int, int> MapBuffIDToLv;  // of the installed chips' buffs
  engine::Dictionary<ChipUseType, std::vector<int>> MapChipTypeToBuffIDs;
  std::vector<engine::Ref<Weapon>> CurWeapons;  // the first is the main one
  engine::Ref<Weapon> ExWeapon;
  bool bWeaponPreCache = false;
  engine::Ref<engine::SceneObject> AvatarObject;
  engine::Ref<engine::ClipPlayer> Animation;
  engine::Ref<engine::BehaviorTree> BehaviorTree;
  engine::Ref<FloatingJoystick> Joystick;
  engine::Shared<PlayerCtrlKeyboard> CtrlKeyboard;  // kept here by whoever makes and updates it
  engine::Ref<::ActorTest> ActorTest;               // only with bDebug
  engine::Ref<engine::SceneObject> rollEffect;
  // The events PlayerChangeBehaviorEvent and PlayerChangeNegativeEvent change these two.
  PlayerBehaviorState BehaviorState = PlayerBehaviorState::Idle;
  PlayerNegativeState NegativeState = PlayerNegativeState::Normal;
  float PlayerHitCD = 0;     // seconds until the next hit counts
  float InvincibleTime = 0;  // seconds until it is no longer invincible
  bool bReloadState = false, bOnSkill = false;
  bool bOnHit = false;  // pushed back by a collision, along HitDir
  engine::Vector3 HitDir;
  bool bClearRoom = false;       // nothing hurts from a room's end to its door
  bool isExRoll = false;         // this roll costs no points
  bool forceHpSetFlag = false;   // as in ForceChangeHp
  bool isBeingRestored = false;  // its HP are set in the end, so no cure before that is shown
  engine::BindableEvent<> OnAim, OnRollEnd;

  void Setup(float hpFactor, float atkFactor, bool isBattle) override;
  // Once, after it was spawned: avatar, tree, weapons, skills and first buffs.
  void Init();
  void InitHpBar() override;
  void BuildAvatar();
  void InitBehaviorTree();
  void SetPlayerAnimationGroup();

  // None without a weapon.
  engine::Ref<Weapon> MainWeapon() const;
  void InitWeapon();
  void UpDateWeaponDamage();
  // The weapons' extra damage in percent.
  FloatCalculator& AtkDmgUp();
  void OnAttackRangeChangeHandler();
  // Ends the player's bullets at the edge of its range.
  void OnOtherExitAttakRange(engine::Ref<engine::Collider> other);
  void FireShut();
  // Restarts the tree in that skill's branch.
  void SetTreeSkill(const std::string& skillName);
  engine::Ref<engine::SceneObject> GetCurrentAttackTarget() const;
  engine::Ref<engine::AnimationClip> GetPowerSkillAnimationClip() const;

  engine::Ref<engine::RigidBody> Rigidbody();
  // Pushes it back for that many seconds, unless a push is under way.
  void PlayerHitCtrl(float time, engine::Vector3 dir);
  // Scripts may call it; the speed is changed through BattleProperty.
  void SetSpeed(float) {}
  float RollPoint() const { return rollPoint_; }
  void SetRollPoint(float points);
  int MaxRollPoint() const;
  bool RollEnable() const { return rollEnable_; }
  void SetRollEnable(bool enable);
  void PlayRollEffect(engine::Vector3 direction, float lifeTime);
  void DeTouchRollEffect();

  void OnHit(engine::Ref<engine::SceneObject> other, const DamageTagList& damageTags) override;
  void DirectDamage(float damage, const DamageTagList& damageTags, int sourceId, AttackType attackType,
                    const std::string& dmgName) override;
  // Computes the damage now, and applies it once FixDamageEvent's listeners have had their say.
  void BeInjured(int damage, int sourceId, const std::string& dmgName, DamageTagList damageTags);
  // What its defence leaves of a bullet's or a beam's damage.
  int CalBulletDamage(float damage) const;

  float HP() const { return BattleProperty.HP; }
  // Shields first; scaled by the cure rate. At 0 the battle ends.
  void SetHP(float value);
  // Also while it is cloaked or invincible.
  void ForceChangeHp(float value);
  float MaxHp() const { return Property.MaxHP; }
  void SetMaxHp(float value);
  // Its share of HP, kept in the battle's stats for a run that is resumed.
  void RecordPlayerHpRate();
  void SetPlayerHpRate();

  void SetInvincible(bool value) override;
  // Only shows the shield.
  void SetInvincibleState(float time);
  void PlayInvincibleEffect();
  void CloseInvincibleEffect();
  // Without a configured effect it never calls back.
  void PlayInsideLvUpEffect(engine::Callback<> onPlayEnd);

  void Clear() override;

 protected:
  void OnWake() override;
  void OnFixedStep() override;
  void OnCollisionEnter(const engine::Collision& collision) override;
  void OnDestroy() override;
  void KeepOnMap(const PTRoomCtrl& room) override;

 private:
  void TakeInstalledChips();
  void ListenToBattle();
  void ShowRange(float range);

  void CountDown();
  void RegainRollPoints();
  void Steer();
  void YieldToPush();
  engine::Routine BePushed(float time);

  // Announces the hit. False when the cool-down or invincibility turns it away.
  bool AdmitsHit(int sourceId);
  bool Dodges();
  void StartHitCooldown();
  void BeRammed(AIActor& monster, const std::string& dmgName, const DamageTagList& damageTags);
  // Offers the damage to FixDamageEvent's listeners, and applies what they leave of it.
  void Deliver(int damage, int sourceId);
  void ApplyHit(int damage, int sourceId);

  bool AcceptsHp(float value);
  bool IsSpared() const { return bClearRoom || DmgImmune > 0 || AllImmune > 0; }
  void PlayCureEffect();
  Taken ChangeHp(float value);
  void ReportTaken(Taken taken);
  void EndBattleWhenDead();

  Holdings heldUntilClear_;
  engine::Shared<FloatCalculator> atkDmgUp_;
  engine::Ref<engine::SceneObject> invincibleEffect_;
  engine::RoutineHandle push_;
  engine::Vector3 lastPos_;  // at the end of the frame before
  bool hasEndedBattle_ = false;
  float rollPoint_ = 0;
  bool rollEnable_ = false;

  DESCRIBED(PlayerActor)
};
