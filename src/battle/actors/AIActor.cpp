// A monster's life. What hurts it is in AIActorDamage.cpp.
#include "battle/actors/AIActor.h"

#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/actors/gauges/DemoUICtrl.h"
#include "battle/actors/gauges/ValueDemo.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/BossDungeonRecorder.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/drops/ItemObjectEmitter.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/objects/looks/MonsterInjuredInflation.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/Summoned.h"
#include "data/design/DataManager.h"
#include "data/design/dungeons/NightmareTables.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/physics/Collider.h"
#include "engine/scene/loop/Time.h"
#include "engine/ui/graphics/Image.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/motion/ClipOperations.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace {

constexpr float LeastFightingHp = 0.01f;

}  // namespace

void AIActor::OnStart() {
  if (bUseDefProperty) ActorProperty.SetAIPropDef();
  onStart();
  Tree = GetComponent<BehaviorTree>();
  held_.Listen(On<&AIActor::CreatLock>(this));
  held_.Listen(On<&AIActor::RemoveLock>(this));
  ItemObjectEmitter = GetComponent<::ItemObjectEmitter>();
}

void AIActor::OnDestroy() {
  if (AIImage) AIImage->Owner().Destroy();
  AIImage = nullptr;
  Holder::OnDestroy();
}

void AIActor::Setup(float hpFactor, float atkFactor, bool) {
  IsSetUp = false;
  const MonsterResData& row = ChapterSystem::MapMonsterIdToData.At(ResId);
  type = row.type;
  if (IsInBossDungeon()) {
    ScaleForBossDungeon(row.hp, row.atk);
  } else {
    ScaleForRoom(row.hp, row.atk, hpFactor, atkFactor);
  }
  SetHp(Property.MaxHP);
  BattleProperty.mMoveSpeed = row.moveSpeed;

  Damage = Truncate(BattleProperty.Atk());
  DmgName = "碰撞伤害";
  for (const Ref<FireBase>& weapon : GetComponentsInChildren<FireBase>()) weapon->SetDamage(Damage, 0, 0, 0);
  if (type == MonsterType::Boss || type == MonsterType::Elite) InitAIState = ActorState::SuperArmor;
  CurAIState = InitAIState;

  creatPos = GetTransform().Position();
  if (BattleUtils::ValueDemoMgr) markers_ = BattleUtils::ValueDemoMgr->GetComponent<DemoUICtrl>();
  inflation_ = GetComponent<MonsterInjuredInflation>();
  IsSetUp = true;
}

bool AIActor::IsInBossDungeon() {
  return BattleUtils::BattleMgr && BattleUtils::BattleMgr->GetChapterBattleType() == ChapterBattleType::BossDungeon;
}

void AIActor::ScaleForRoom(float hp, float atk, float hpFactor, float atkFactor) {
  const LevelOrderResData room =
      ChapterSystem::Instance().GetCurrentChapterLevelOrderData(BattleUtils::BattleMgr->CurRoundNum);
  BattleProperty.mAtk = room.monsterAtkPercent * 0.01f * atk * atkFactor;
  Property.MaxHP = room.monsterHpPercent * 0.01f * hpFactor * hp;
}

void AIActor::ScaleForBossDungeon(float hp, float atk) {
  const ChapterSystem& chapters = ChapterSystem::Instance();
  const Ref<BossDungeonRecorder> recorder = BattleUtils::BattleMgr->BossDungeonRecorder;
  const auto& tables = Vantrel::Data::LocalData();
  const auto difficulty = tables.NightmareBossDifficultConfig->GetInfo(chapters.CurrentChapterId());
  const auto phase = tables.NightmareBossBattlePhaseConfig->Get(chapters.nightmareBossDiff, recorder->CurrentPhase());
  const bool boss = type == MonsterType::Boss;
  const int atkPercent = boss ? phase->BossAtkPercent : phase->MercenaryAtkPercent;
  const int hpPercent = boss ? phase->BossHpPercent : phase->MercenaryHpPercent;
  BattleProperty.SetAtk(atk * 0.01f * difficulty->AtkPercent * 0.01f * atkPercent);
  Property.MaxHP = hp * 0.01f * 0.01f * difficulty->HpPercent * hpPercent;
  if (boss) recorder->SetTarget(this);
}

void AIActor::InitHpBar() {
  if (!HpBar) return;
  if (type == MonsterType::Boss) HpBar->SetType(HpBarType::Boss);
  if (type == MonsterType::Elite) HpBar->SetType(HpBarType::Elite);
  if (type == MonsterType::Normal) HpBar->SetType(HpBarType::Enemy);
  ShowHpOnBar();
  ExtensionMethods::SetPositionY(HpBar->GetTransform(), GetHpbarHeight());
}

float AIActor::GetHpbarHeight() const { return ActorProperty.HpbarHeight != 0 ? ActorProperty.HpbarHeight : 2; }

void AIActor::KeepOnMap(const PTRoomCtrl& room) {
  const Vector3 position = GetTransform().Position();
  if (!room.CheckIsOnMap(position.x, position.z)) SetHp(0, true);
}

void AIActor::OnFixedStep() {
  if (!IsOnAttack) AttackTimer += Time::FixedStep;
  const bool dying = BattleProperty.HP > 0 && BattleProperty.HP < LeastFightingHp;
  if (dying && wait_.IsRunning()) {
    wait_.Stop();
    EndWait();
  }
  if (bOnHit && !bOnWait) KnockBack();
}

void AIActor::OnHitReAction(Vector3 direction, float repelForce) {
  if (ResistsKnockBack()) return;
  hitTimer = 0;
  hitRepelForce = repelForce;
  bOnHit = true;
  hitDir = direction;
  RunTree(false);
  if (CurAIState != ActorState::CanRepelCannotHitRecover) PlayHitAnimation(ActorProperty.repelTime);
}

bool AIActor::ResistsKnockBack() const {
  if (CurAIState == ActorState::SuperArmor || ActorProperty.repelTime <= 0) return true;
  if (BattleProperty.HP < LeastFightingHp || bOnWait || HasBuff(ActorBuffType::Immobilize)) return true;
  if (SA_distance <= 0) return false;
  const Ref<PlayerActor> player = GameHelper::Player();
  return player && Distance(GetTransform().Position().XZ(), player->GetTransform().Position().XZ()) <= SA_distance;
}

void AIActor::PlayHitAnimation(float time) {
  if (!animation || !hitanimClip || time <= 0) return;
  animation->Stop();
  if (!animation->State(hitanimClip->Name)) animation->AddClip(hitanimClip);
  ExtensionMethods::PlayAnimationWithTime(animation, hitanimClip->Name, time);
}

void AIActor::KnockBack() {
  hitTimer += Time::FixedStep;
  if (hitTimer > ActorProperty.repelTime) {
    hitTimer = 0;
    bOnHit = false;
    RunTree(true);
  }
  if (CurAIState == ActorState::CanHitRecoverCannotRepel || ActorProperty.mass <= 0) return;
  const float force = hitRepelForce + hitRepelForce * GamePropSystem::ValueOf(PropNameType::pRepel) * 0.01f;
  Mover()->ParalMove(hitDir.Normalized() * Time::FixedStep * force / ActorProperty.mass, 1, 1);
  if (BattleUtils::LogHits) Log::Info("击退中！");
}

Ref<BehaviorTree> AIActor::OwnTree() {
  // It may be told to wait before its first frame.
  if (!Tree) Tree = GetComponent<BehaviorTree>();
  return Tree;
}

void AIActor::RunTree(bool running) {
  if (OwnTree()) running ? Tree->Play() : Tree->Pause();
}

void AIActor::SetWait(float time) {
  bOnWait = true;
  if (OwnTree()) Tree->StartWhenEnabled = false;
  wait_ = GameHelper::Wait(time, On<&AIActor::EndWait>(this), wait_);
  AddWait(wait_);
}

void AIActor::EndWait() {
  bOnWait = false;
  if (OwnTree()) Tree->StartWhenEnabled = true;
  RunTree(true);
}

void AIActor::DelayLive(float delay, Callback<> action) {
  const std::vector<Ref<Collider>> colliders = GetComponentsInChildren<Collider>();
  for (const Ref<Collider>& collider : colliders) collider->SetEnabled(false);
  if (OwnTree()) Tree->SetEnabled(false);
  const auto comeAlive = [this, colliders, action] {
    for (const Ref<Collider>& collider : colliders) {
      if (collider) collider->SetEnabled(true);
    }
    if (Tree) Tree->SetEnabled(true);
    action();
  };
  GameHelper::Wait(delay, {this, comeAlive});
}

bool AIActor::AttackStart() {
  if (AttackTimer < ActorProperty.atkWait) return false;
  IsOnAttack = true;
  CurAIState = ActorState::SuperArmor;
  return true;
}

void AIActor::AttackEnd() {
  AttackTimer = 0;
  IsOnAttack = false;
  CurAIState = InitAIState;
}

void AIActor::Dead() {
  Actor::Dead();
  if (EnemyOnHitEventHandler) EventManager::RemoveListener(EnemyOnHitEventHandler);
  SummonedSystem::Instance().RemoveFromMaster(ID);
  EventManager::QueueEvent(AIActorDeadEvent(this, false));
  HealKiller();
  wait_.Stop();
  PlayDeadEffect();
  PlayDropItem();
  onDead();
}

void AIActor::HealKiller() const {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player || lastAttackerId_ != player->ID) return;
  const float flat = GamePropSystem::ValueOf(PropNameType::KillHpCure);
  const float percent = GamePropSystem::ValueOf(PropNameType::pKillHpCure);
  player->SetHP(player->HP() + flat + percent * 0.01f * player->MaxHp());
}

void AIActor::PlayDeadEffect() {
  const Ref<SceneObject> effect =
      deadEffect || !BattleUtils::ActorMgr ? deadEffect : BattleUtils::ActorMgr->ExplodeEffect;
  if (!effect) return;
  ExplodeIns = ObjectPool::Instance().GetObj(effect, nullptr);
  ExplodeIns->GetTransform().SetPosition(GetTransform().Position().WithY(0));
  ExtensionMethods::StartAllEffect(ExplodeIns);
  const Ref<EffectCtrl> life = ExplodeIns->GetOrAddComponent<EffectCtrl>();
  life->StartRoutine(life->AutoRecycle());
}

void AIActor::PlayDropItem() {
  if (ItemObjectEmitter && DropItem) ItemObjectEmitter->EmitterHandle(DropItem);
}

void AIActor::CreatLock(const CreatAILockEvent& event) {
  const Ref<PTBattleActorMgr> actors = BattleUtils::ActorMgr;
  if (event.Target.Get() != this || bDebug || !actors) return;
  if (std::ranges::count(actors->CurrentLookedOnEnemy, ID) > 0) return;
  ShowMarker(true);
  if (!LockIns && actors->AILookonEffct) {
    LockIns = ObjectPool::Instance().GetObj(actors->AILookonEffct, GetTransform());
    ExtensionMethods::ResetLocal(LockIns->GetTransform(), true);
  }
  actors->SetLookedTargetAI(ID);
}

void AIActor::RemoveLock(const RemoveAILockEvent& event) {
  if (event.Target != ID || bDebug) return;
  ShowMarker(false);
  ObjectPool::Instance().RecycleObj(std::exchange(LockIns, nullptr));
  const Ref<PTBattleActorMgr> actors = BattleUtils::ActorMgr;
  if (actors && std::ranges::count(actors->CurrentLookedOnEnemy, ID) > 0) actors->RemoveLookedTargetAI();
}

void AIActor::ShowMarker(bool attacked) {
  const Ref<Image> image = AIImage ? AIImage->GetComponent<Image>() : nullptr;
  if (image && markers_) image->SetSprite(attacked ? markers_->BeAttacked : markers_->Normal);
}

void AIActor::OnFrame() {
  if (!AIImage || !markers_ || ++framesSinceMarker_ < 2) return;
  framesSinceMarker_ = 0;
  markers_->CheckObjOutLeftRight(Owner(), AIImage);
}

::AttackType AIActor::GetAttackType() const { throw std::logic_error("A monster's body has no attack type"); }

DESCRIBE(AIActor) {
  using T = AIActor;
  type.Inherits<Actor>()
      .Implements<IDamage>()
      .Fields<&T::InitAIState, &T::bUseDefProperty, &T::ActorProperty, &T::hasDeadAction, &T::deadEffect, &T::animation,
              &T::hitanimClip, &T::onHit, &T::onDead, &T::onStart, &T::isNormalAttackInvalid, &T::isFrontAttackInvalid,
              &T::isNoDamageTo, &T::isColliderEnemy, &T::SA_distance>()
      .State<&T::type, &T::IsSetUp, &T::creatPos, &T::CurAIState, &T::bOnHit, &T::bOnWait, &T::hitDir,
             &T::hitRepelForce, &T::hitTimer, &T::IsOnAttack, &T::AttackTimer, &T::DamageAdd, &T::CriteAdd, &T::Damage,
             &T::CritRate, &T::DmgName, &T::Tree, &T::ItemObjectEmitter, &T::AIImage, &T::LockIns, &T::ExplodeIns,
             &T::KillIns, &T::_lastPos>()
      .Properties<&T::bOnDead>()
      .Property<&GameHelper::Player>("PlayerActor")
      .Property<&T::LastIDamage, &T::SetLastIDamage>()
      .Property<&T::DamageDownPercent, &T::SetDamageDownPercent>()
      .Methods<&T::GetHpbarHeight, &T::BeInjured, &T::GetCriAtk, &T::CheckBossHpDownDrop, &T::PlayHitAnimation,
               &T::SetWait, &T::AttackStart, &T::AttackEnd, &T::PlayDeadEffect, &T::PlayDropItem, &T::CreatLock,
               &T::RemoveLock>();
  type.Methods<&T::SetHp>().Defaults({false, DamgeType::Default});
}
