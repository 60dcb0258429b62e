#include "battle/ai/attacks/Shots.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/parts/FxCollision.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/special/EmissionEffectCtrl.h"
#include "battle/weapons/special/EmissionRayCtrl.h"
#include "engine/base/types/Describe.h"
#include "framework/game/audio/nodes/AudioNode.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr const char* ShotDamage = "子弹伤害";

}  // namespace

void AIRemoteShootOne::Begin() {
  const Ref<IFireOption> weapon = FillWithOwner(FirePos).GetComponentInChildren<IFireOption>();
  if (!weapon || !Monster()) return;
  if (const Ref<ShooterSystem> emitter = weapon.As<ShooterSystem>()) Aim(*emitter);
  sinceShot_ = 0;
  weapon->FireBegin(Monster()->ID, AttackType::NormalAttack);
}

void AIRemoteShootOne::Aim(ShooterSystem& emitter) {
  const Ref<PlayerActor> player = GameHelper::Player();
  Vector3 point;
  if (TargetPosType == ::TargetPosType::PlayerTransform) {
    emitter.SetTarget(player ? &player->Owner() : nullptr);
    point = emitter.TargetPos();
  } else {
    if (TargetPosType == ::TargetPosType::MapCenterPos) point = GameHelper::GetMapCenterPoint(0);
    if (TargetPosType == ::TargetPosType::PlayerPos) point = PlayerPosition();
    emitter.SetTarget(nullptr);
    emitter.SetTargetPos(point.WithY(0.2f));
  }
  emitter.bLoop = bAutoShoot;
  emitter.DmgName = ShotDamage;
  if (*bPositiveShoot) return;
  GetTransform().SetForward(FlatDirectionTo(point));
  (*FirePos)->GetTransform().SetForward(FlatDirectionTo(point));
}

TaskStatus AIRemoteShootOne::Step() { return RunUntil((sinceShot_ += engine::Time::Delta()) > *Time); }

void AIShootList::Begin() {
  fired_ = 0;
  emitters_.clear();
  for (const Ref<SceneObject>& muzzle : *firePos) {
    if (const Ref<ShooterSystem> emitter = muzzle ? muzzle->GetComponentInChildren<ShooterSystem>() : nullptr)
      emitters_.push_back(emitter);
  }
}

TaskStatus AIShootList::Step() {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (emitters_.empty() || !player || !Monster()) return TaskStatus::Failure;
  if (Elapsed() <= *eachDurTime * static_cast<float>(fired_)) return TaskStatus::Running;
  if (fired_ == emitters_.size()) return TaskStatus::Success;

  ShooterSystem& emitter = *emitters_[fired_++];
  if (!*bPositiveShoot) {
    emitter.SetTarget(player->Owner());
    if (!isStatic) GetTransform().SetForward(FlatDirectionTo(PlayerPosition()));
  }
  emitter.FireBegin(Monster()->ID, AttackType::NormalAttack);
  return TaskStatus::Running;
}

void ShootFlame::Begin() {
  if (!Monster() || !*fx) return Fail();
  const Ref<SceneObject> flame = *fx;
  ExtensionMethods::StartAllEffect(flame);
  const Ref<IAudioNode> roar = GetComponent<IAudioNode>();
  if (roar) roar->Play();

  const Ref<FxCollision> burn = flame->GetOrAddComponent<FxCollision>();
  burn->Set(Monster()->BattleProperty.Atk(), {ObjectType::Player});
  burn->DmgName = ShotDamage;

  GameHelper::Wait(*fxLifeTime, [flame, roar, succeed = SucceedWhenCalled()] {
    if (roar) roar->Stop();
    if (flame) flame->SetActive(false);
    succeed();
  });
}

template <class Beam>
TaskStatus BeamTask::KeepOn() {
  if (!Monster()) return TaskStatus::Failure;
  if (Elapsed() <= ReadyTime) return TaskStatus::Running;
  const bool isOver = Elapsed() > ReadyTime + autoCloseTime;
  for (const Ref<Beam>& beam : GetComponentsInChildren<Beam>()) {
    beam->DmgName = ShotDamage;
    beam->FireBegin(Monster()->ID, AttackType::NormalAttack);
    if (isOver) beam->FireShut();
  }
  return RunUntil(isOver);
}

TaskStatus ShootEmission::Step() { return KeepOn<EmissionRayCtrl>(); }
TaskStatus ShootEmissionEffect::Step() { return KeepOn<EmissionEffectCtrl>(); }

void ShutEmission::Begin() {
  for (const Ref<SceneObject>& holder : *EmissionShooterList) {
    if (!holder) continue;
    for (const Ref<EmissionRayCtrl>& beam : holder->GetComponentsInChildren<EmissionRayCtrl>()) beam->FireShut();
  }
}

DESCRIBE(AIRemoteShootOne) {
  using T = AIRemoteShootOne;
  type.Inherits<MonsterTask>().Fields<&T::FirePos, &T::Time, &T::TargetPosType, &T::bAutoShoot, &T::bPositiveShoot>();
}

DESCRIBE(AIShootList) {
  using T = AIShootList;
  type.Inherits<MonsterTask>().Fields<&T::firePos, &T::eachDurTime, &T::bPositiveShoot, &T::isStatic>();
}

DESCRIBE(ShootFlame) { type.Inherits<MonsterTask>().Fields<&ShootFlame::fx, &ShootFlame::fxLifeTime>(); }
DESCRIBE(BeamTask) { type.Inherits<MonsterTask>().Fields<&BeamTask::ReadyTime, &BeamTask::autoCloseTime>(); }
DESCRIBE(ShootEmission) { type.Inherits<BeamTask>(); }
DESCRIBE(ShootEmissionEffect) { type.Inherits<BeamTask>(); }
DESCRIBE(ShutEmission) { type.Inherits<MonsterTask>().Fields<&ShutEmission::EmissionShooterList>(); }
