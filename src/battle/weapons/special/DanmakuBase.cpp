#include "battle/weapons/special/DanmakuBase.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/BossDungeonRecorder.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/dungeons/NightmareTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/renderers/Renderer.h"
#include "framework/ashgrove/pool/PrefabPool.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;
using Ashgrove::Scripts::Quorl::QuorlEventAttribute;
using Ashgrove::Utility::TypeUtilities::ToFloat;
using Ashgrove::Utility::TypeUtilities::ToInt;
using BattleUtils::BattleMgr;

namespace Test::Quorl::Danmaku {
namespace {

Vector3 ToVector(const DanmakuBase::Arg& arg) {
  if (!arg) return Vector3::Zero;
  return {ToFloat(arg->Child("x")), ToFloat(arg->Child("y")), ToFloat(arg->Child("z"))};
}

std::string NameIn(const DanmakuBase::Arg& arg) { return arg->Child("name")->Value.ToString(); }

int Floor(float value) { return static_cast<int>(std::floor(value)); }

}  // namespace

void DanmakuBase::OnWake() {
  Init();
  Load();
  IsNeedPreCache = BattleMgr && BattleMgr->FSM_STATE() == FSMBattleState::LevelLoading;
  buffer_startOnAwake = startOnAwake;
  startOnAwake = startOnAwake && !IsNeedPreCache;
}

// One that was made ahead, while the room loaded, starts when it is next taken from the pool.
void DanmakuBase::OnEnable() {
  bInit = startOnAwake;
  if (startOnAwake) {
    Restart();
  } else {
    Load();
  }
  if (!startOnAwake) startOnAwake = IsNeedPreCache && buffer_startOnAwake;
}

void DanmakuBase::OnDisable() {
  Interrupt();
  if (isKillSelfOnDisable) Owner().Destroy();
}

void DanmakuBase::OnFrame() {
  Transform& transform = GetTransform();
  const Vector3 forward = transform.Forward();
  const Vector3 velocity = forward * forwardAcc * (Time::Now() - startTime) + forward * forwardSpeed;
  transform.Translate(Time::Delta() * velocity, Space::World);
  if (parent) transform.RotateAround(parent->Position(), Vector3::Up, angularSpeed * Time::Delta());
}

void DanmakuBase::FireBegin(int creatorID, AttackType attackType) {
  Reset();
  Restart();
  mSourceId = creatorID;
  mAttackType = attackType;
  if (const Ref<Bullet> bullet = GetComponent<Bullet>()) {
    bullet->creatorID = creatorID;
    bullet->AttackType = attackType;
  }
}

void DanmakuBase::FireShut() {
  bShoot = false;
  Interrupt();
  if (quorl) quorl->Dispose();
}

void DanmakuBase::Restart() {
  Interrupt();
  if (!quorl || !quorl->LuaInstance()) Init();
  bShoot = true;
  Load();
  startTime = Time::Now();
  Step();
}

// Nothing that the script has asked for goes on, so it takes no further step.
void DanmakuBase::Interrupt() {
  StopRoutines();
  if (quorl) quorl->CancelCalls();
}

void DanmakuBase::Reset() {
  acceleration = lineSpeed = emitAngular = Vector3::Zero;
  forwardSpeed = forwardAcc = angularSpeed = 0;
  hitEffect.clear();
}

void DanmakuBase::OnSpawn() { Restart(); }

void DanmakuBase::Despawn() {
  if (pool_) pool_->Despawn(Owner());
}

void DanmakuBase::Kill() {
  if (!bShoot) return;
  const Ref<BulletHit> hit = GetComponentInParent<BulletHit>(Inactive::Include);
  if (!hit) return ObjectPool::Instance().RecycleObj(Owner());
  if (hit->isLifeOverAutoPlayHitEffect && hit->HitEffect && Owner().ActiveInHierarchy()) {
    hit->PlayHitEffect(GetTransform().Position());
  }
  Wait.Stop();
  if (pool_) return Despawn();
  ObjectPool::Instance().RecycleObj(hit->Owner());
}

Ref<SceneObject> DanmakuBase::Clone(const std::string& name, Vector3 pos, Vector3 rot, Ref<Transform> par) {
  const Ref<SceneObject> original = StaticDataUtils::Instance()->GameBaseData->GetPoolPrefabByName(name);
  const Ref<SceneObject> clone = ObjectPool::Instance().GetObj(original);
  clone->GetTransform().SetParent(par);
  clone->GetTransform().SetPosition(pos);
  clone->GetTransform().SetEulerAngles(rot);
  clone->GetOrAddComponent<Product>();
  if (const Ref<IDamage> damage = clone->GetComponent<IDamage>()) damage->SetHitDamage(Damage);
  if (const Ref<Bullet> bullet = clone->GetComponent<Bullet>()) bullet->Init(0.f);
  return clone;
}

void DanmakuBase::DoEmit(Arg arg) { Emit(arg, nullptr); }

void DanmakuBase::DoEscort(Arg arg) { Emit(arg, GetTransform()); }

void DanmakuBase::Emit(const Arg& arg, Ref<Transform> par) {
  if (!bShoot) return;
  const Vector3 turn{0, ToFloat(arg->Child("rot")), 0};
  Clone(NameIn(arg), GetTransform().Position(), GetTransform().EulerAngles() + turn, par);
  arg->Finish();
}

void DanmakuBase::DoEmitCircle(Arg arg) { StartRoutine(EmitCircle(std::move(arg))); }

Routine DanmakuBase::EmitCircle(Arg arg) {
  const int step = ToInt(arg->Child("rot"));
  if (step <= 0) throw std::invalid_argument(Format("\"emitCircle\" of {0} needs a positive \"rot\".", quorlName));
  const float delay = ToFloat(arg->Child("delay"));
  const Ref<Transform> par = ToInt(arg->Child("parent")) == 1 ? &GetTransform() : nullptr;
  const std::string name = NameIn(arg);

  for (int yaw = 0; yaw < 360; yaw += std::min(step, 360)) {
    if (!bShoot) co_return;
    Clone(name, GetTransform().Position(), {0, static_cast<float>(yaw), 0}, par);
    if (delay > 0) co_await RealSeconds(delay);
  }
  arg->Finish();
}

void DanmakuBase::DoMovement(Arg arg) {
  startTime = Time::Now();
  lineSpeed = ToVector(arg->Child("line"));
  acceleration = ToVector(arg->Child("acc"));
  angularSpeed = ToFloat(arg->Child("agl"));
  arg->Finish();
}

void DanmakuBase::DoMoveForward(Arg arg) {
  if (BattleUtils::LogHits) Log::Info("向前运行");
  startTime = Time::Now();
  forwardSpeed = ToFloat(arg->Child("line"));
  forwardAcc = ToFloat(arg->Child("acc"));
  lineSpeed = GetTransform().Forward() * forwardSpeed;
  acceleration = GetTransform().Forward() * forwardAcc;
  arg->Finish();
}

void DanmakuBase::DoSetDamage(Arg arg) {
  Damage =
      isEnemyAttack ? MonsterDamage(ToFloat(arg->Child("factor"))) : Floor(GameHelper::Player()->BattleProperty.Atk());
  if (const Ref<Bullet> bullet = GetComponent<Bullet>()) {
    bullet->Damage = Damage;
    bullet->DmgName = "子弹伤害";
  }
  arg->Finish();
}

int DanmakuBase::MonsterDamage(float factor) {
  const ChapterSystem& chapters = ChapterSystem::Instance();
  baseDamage = Floor(ChapterSystem::MapMonsterIdToData.At(EnemyID).atk);
  const float damage = factor * static_cast<float>(baseDamage);
  if (BattleMgr->GetChapterBattleType() != ChapterBattleType::BossDungeon) {
    const int roomPercent = chapters.GetCurrentChapterLevelOrderData(BattleMgr->CurRoundNum).monsterAtkPercent;
    return Floor(damage * static_cast<float>(roomPercent) * 0.01f);
  }

  const auto& tables = Vantrel::Data::LocalData();
  const int phase = BattleMgr->BossDungeonRecorder->CurrentPhase();
  const int chapterPercent = tables.NightmareBossDifficultConfig->GetInfo(chapters.CurrentChapterId())->AtkPercent;
  const int phasePercent =
      tables.NightmareBossBattlePhaseConfig->Get(chapters.nightmareBossDiff, phase)->BossAtkPercent;
  return Floor(damage * 0.01f * static_cast<float>(chapterPercent) * 0.01f * static_cast<float>(phasePercent));
}

void DanmakuBase::DoWait(Arg arg) {
  Wait = StartRoutine(GameHelper::IEWait(ToFloat(arg), [arg] { arg->Finish(); }));
}

// The script of a parked object must not go on.
void DanmakuBase::DoKill(Arg arg) {
  const Ref<DanmakuBase> self = this;
  Kill();
  arg->Finish();
  if (self && !IsActiveAndEnabled()) Interrupt();
}

void DanmakuBase::DoHide(Arg arg) {
  for (const Ref<Renderer>& renderer : GetComponentsInChildren<Renderer>()) renderer->SetEnabled(ToInt(arg) != 0);
}

void DanmakuBase::HitConfig(Arg arg) {
  if (!BattleUtils::LogHits) return;
  Log::Info("hit");
  if (const Arg mask = arg->Child("mask")) {
    for (const Arg& value : mask->Values()) Log::Info(value->Value.ToString());
  }
}

DESCRIBE(DanmakuBase) {
  using D = DanmakuBase;
  type.Inherits<QuorlBehaviour>()
      .Implements<IPrefabPoolObject, IFireOption, IRepelForce>()
      .Fields<&D::acceleration, &D::lineSpeed, &D::forwardSpeed, &D::forwardAcc, &D::emitAngular, &D::angularSpeed,
              &D::startTime, &D::hitEffect, &D::startOnAwake, &D::parent, &D::isKillSelfOnDisable, &D::isEnemyAttack,
              &D::EnemyID, &D::baseDamage>()
      .State<&D::buffer_startOnAwake, &D::bInit, &D::IsNeedPreCache, &D::Wait, &D::Damage, &D::CritRate, &D::RepelForce,
             &D::bShoot>()
      .Property<&D::GetAttackType>("AttackType")
      .Property<&D::GetSourceId>("SourceId")
      .Methods<&D::Reset, &D::Kill, &D::Clone>();
  type.Methods<&D::DoEmit>().With(QuorlEventAttribute{"emit"});
  type.Methods<&D::DoEmitCircle>().With(QuorlEventAttribute{"emitCircle"});
  type.Methods<&D::DoEscort>().With(QuorlEventAttribute{"escort"});
  type.Methods<&D::DoMovement>().With(QuorlEventAttribute{"move"});
  type.Methods<&D::DoMoveForward>().With(QuorlEventAttribute{"moveForward"});
  type.Methods<&D::DoSetDamage>().With(QuorlEventAttribute{"setDamage"});
  type.Methods<&D::DoWait>().With(QuorlEventAttribute{"wait"});
  type.Methods<&D::DoKill>().With(QuorlEventAttribute{"kill"});
  type.Methods<&D::DoHide>().With(QuorlEventAttribute{"hide"});
  type.Methods<&D::HitConfig>().With(QuorlEventAttribute{"hit"});
}

}  // namespace Test::Quorl::Danmaku
