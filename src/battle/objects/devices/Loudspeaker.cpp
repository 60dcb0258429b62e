#include "battle/objects/devices/Loudspeaker.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/devices/FlameTuning.h"
#include "battle/weapons/FireBase.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/clips/AnimationClip.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Waits.h"
#include "engine/tween/Tweens.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void Loudspeaker::OnStart() {
  held_.Listen<RoomClearEvent>({this, [this](const auto&) { RemoveWithClear(); }});
  held_.Listen<EnterRoomEvent>({this, [this](const auto&) { RemoveWithClear(); }});
  held_.Listen(On<&Loudspeaker::OnNote>(this));
}

Ref<FireBase> Loudspeaker::Init(float lifeTime, float angleSpeed) {
  isRemoved_ = false;
  AngleSpeed = angleSpeed;
  StopRoutines();
  StartRoutine(Live(lifeTime));
  Fire->Owner().SetActive(true);
  PlayAnim("start");
  forThisUse_.Listen(On<&Loudspeaker::OnLock>(this));
  return Fire;
}

Routine Loudspeaker::Live(float lifeTime) {
  co_await Seconds(lifeTime);
  Remove();
}

void Loudspeaker::OnLock(const CreatAILockEvent& event) {
  if (event.Target) SetTarget(event.Target->Owner());
}

void Loudspeaker::SetTarget(Ref<SceneObject> target) {
  if (target && Enable) Target = target;
}

void Loudspeaker::OnFrame() {
  if (!Target || !RotateParent) return;
  const Vector3 toTarget = (Target->GetTransform().Position() - GetTransform().Position()).WithY(0).Normalized();
  if (Angle(toTarget, RotateParent->Forward()) < 3) return;
  RotateParent->SetLocalRotation(
      RotateTowards(RotateParent->LocalRotation(), Quaternion::LookRotation(toTarget), AngleSpeed * Time::Delta()));
}

void Loudspeaker::SetFlameConfig(float range, float angle, float atkSpeed) { TuneFlame(Fire, range, angle, atkSpeed); }

void Loudspeaker::OnNote(const StrongestVoiceNoteEvent& event) {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!Enable || !player) return;
  if (event.NotePrefab) {
    const Ref<SceneObject> note = EffectSystem::Instance().PlayFromPrefab(event.NotePrefab, GetTransform(), 1);
    note->GetTransform().SetLocalPosition(Vector3::Zero);
  }
  PlayAnim("atk");
  GameHelper::RangeDamage(event.Targets, event.DmgRange, event.Damage, GetTransform().Position(), player->ID,
                          event.DamageTags, AttackType::UniqueAttack, "");
}

Ref<AnimationClip> Loudspeaker::PlayAnim(const std::string& aniName) {
  const std::string name = "Player_FG_03_YinXiang_" + aniName;
  return Anim && Anim->Play(name) ? Anim->GetClip(name) : nullptr;
}

bool Loudspeaker::IsRemoved() const { return isRemoved_ || ObjectPool::Instance().Holds(Owner()); }

void Loudspeaker::Remove() {
  if (IsRemoved()) return;
  ShutDown();
  const Ref<AnimationClip> dying = PlayAnim("die");
  StartRoutine(Die(dying ? dying->Length() : 0));
  std::exchange(OnRemove, nullptr)();
}

Routine Loudspeaker::Die(float seconds) {
  co_await Seconds(seconds);
  ObjectPool::Instance().RecycleObj(Owner());
}

void Loudspeaker::RemoveWithClear() {
  if (IsRemoved()) return;
  ShutDown();
  Guard(std::exchange(OnRemove, nullptr));
  ObjectPool::Instance().RecycleObj(Owner());
}

void Loudspeaker::ShutDown() {
  isRemoved_ = true;
  Target = nullptr;
  Enable = false;
  AngleSpeed = 0;
  Fire->FireShut();
  Fire->Owner().SetActive(false);
  StopRoutines();
  Tweens::Kill(RotateParent);
  forThisUse_.Release();
}

DESCRIBE(Loudspeaker) {
  using T = Loudspeaker;
  type.Inherits<Component>()
      .Fields<&T::Fire, &T::RotateParent, &T::Anim>()
      .State<&T::Target, &T::AngleSpeed, &T::Enable, &T::OnRemove>()
      .Methods<&T::Init, &T::AttackStart, &T::SetTarget, &T::SetFlameConfig, &T::PlayAnim, &T::Remove,
               &T::RemoveWithClear>();
}
