#pragma once
#include "battle/core/HitContract.h"
#include "battle/core/IFireOption.h"
#include "framework/ashgrove/pool/PrefabPoolObject.h"
#include "scripting/behaviours/QuorlBehaviour.h"

namespace Test::Quorl::Danmaku {

// A bullet or a curtain of bullets that a Quorl script drives, by the events at the end of this class. What it emits
// are the templates of GameBaseData's PrefabPool. The scripts in Scripts/Quorl are examples.
class DanmakuBase : public Ashgrove::Scripts::Quorl::QuorlBehaviour,
                    public Ashgrove::Common::IPrefabPoolObject,
                    public IFireOption,
                    public IRepelForce {
 public:
  using Arg = Ashgrove::Scripts::Quorl::QuorlEventArg::Node;

  engine::Vector3 acceleration, lineSpeed;  // only recorded
  float forwardSpeed = 0, forwardAcc = 0;
  engine::Vector3 emitAngular;
  float angularSpeed = 0;  // degrees a second around `parent`
  float startTime = 0;     // of the present motion
  std::string hitEffect;
  bool startOnAwake = false;  // the script starts whenever the object is enabled
  bool buffer_startOnAwake = false;
  engine::Ref<engine::Transform> parent;
  bool isKillSelfOnDisable = false;
  bool isEnemyAttack = true;
  int EnemyID = 10007;  // whose attack the damage is based on
  int baseDamage = 300;

  bool bInit = false;
  bool IsNeedPreCache = false;  // it woke while a room was loading
  engine::RoutineHandle Wait;
  int Damage = 0;  // of what it emits, and of its own bullet
  AttackType mAttackType = AttackType::NormalAttack;
  float CritRate = 0;
  float RepelForce = 0;
  int mSourceId = 0;
  bool bShoot = true;  // or else it neither emits nor can be killed

  // Runs the script from its start.
  void FireBegin(int creatorID, AttackType attackType) override;
  void FireShut() override;
  AttackType GetAttackType() const { return mAttackType; }
  int GetSourceId() const { return mSourceId; }
  // Stands still.
  void Reset();
  // Returns to its pool.
  void Kill();
  engine::Ref<engine::SceneObject> Clone(const std::string& name, engine::Vector3 pos, engine::Vector3 rot,
                                         engine::Ref<engine::Transform> par);

  engine::Ref<Ashgrove::Common::PrefabPool> NativePoolBase() const override { return pool_; }
  void SetNativePoolBase(engine::Ref<Ashgrove::Common::PrefabPool> pool) override { pool_ = pool; }
  void Despawn() override;
  void OnSpawn() override;
  void OnDespawn() override { Reset(); }
  float GetRepelForce() const override { return RepelForce; }
  void SetRepelForce(float force) override { RepelForce = force; }

  void DoEmit(Arg arg);         // "emit": name, rot
  void DoEmitCircle(Arg arg);   // "emitCircle": name, rot (the step), delay, parent
  void DoEscort(Arg arg);       // "escort": name, rot
  void DoMovement(Arg arg);     // "move": line and acc, each with x, y and z; agl
  void DoMoveForward(Arg arg);  // "moveForward": line, acc
  void DoSetDamage(Arg arg);    // "setDamage": factor
  void DoWait(Arg arg);         // "wait": its value
  void DoKill(Arg arg);         // "kill"
  // These two do not finish their argument.
  void DoHide(Arg arg);     // "hide": its value; 0 hides
  void HitConfig(Arg arg);  // "hit": mask

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  void Restart();
  void Interrupt();
  void Emit(const Arg& arg, engine::Ref<engine::Transform> par);
  engine::Routine EmitCircle(Arg arg);
  int MonsterDamage(float factor);

  engine::Ref<Ashgrove::Common::PrefabPool> pool_;

  DESCRIBED(DanmakuBase)
};

}  // namespace Test::Quorl::Danmaku

using Test::Quorl::Danmaku::DanmakuBase;
