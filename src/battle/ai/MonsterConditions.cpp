#include "battle/ai/MonsterConditions.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/core/IFireOption.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/motion/NavOperations.h"

using namespace engine;
using enum TaskStatus;

TaskStatus IsExist::OnTick() {
  if (!Objects.IsBound()) return Failure;
  const auto exists = [](const Ref<SceneObject>& object) { return static_cast<bool>(object); };
  return SucceedIf(Wanted == Exist::任意元素 ? std::ranges::any_of(*Objects, exists)
                                             : std::ranges::all_of(*Objects, exists));
}

TaskStatus IsAIOnDeadAction::OnTick() {
  const float hp = Monster() ? Monster()->BattleProperty.HP : 0;
  if (hp <= 0 || hp >= 0.01f) return Failure;
  if (Monster()->Cloaking()) Monster()->SetCloaking(false);
  for (const Ref<SceneObject>& object : *Colliders) {
    if (const Ref<Collider> collider = object ? object->GetComponent<Collider>() : nullptr) collider->SetEnabled(false);
  }
  Mover().Stop();
  for (const Ref<IFireOption>& weapon : GetComponentsInChildren<IFireOption>()) weapon->FireShut();
  return Success;
}

void IsEnemyOnHit::OnInit() {
  if (!Monster()) return;
  Monster()->EnemyOnHitEventHandler = Listener<&IsEnemyOnHit::OnBulletHit>(this);
  EventManager::AddListener(Monster()->EnemyOnHitEventHandler);
}

void IsEnemyOnHit::OnBulletHit(const BulletHitEnemyEvent& event) {
  if (event.Actor == OwnActor()) bOnHit.Set(true);
}

TaskStatus IsHpLessCondition::OnTick() {
  const Ref<Actor> actor = OwnActor();
  if (!actor) return Failure;
  if (!*isKillRunning && *hadInto) return Success;
  if (actor->BattleProperty.HP >= actor->Property.MaxHP * *hpPercent * 0.01f) return Failure;
  hadInto.Set(true);
  return Success;
}

TaskStatus IsPlayerWithin::OnTick() {
  const Ref<PlayerActor> player = GameHelper::Player();
  return SucceedIf(player && FlatDistanceTo(player->GetTransform().Position()) <= *Distance);
}

TaskStatus CanTarget2See::OnTick() {
  constexpr int Rays = 3;
  self.Set(OrOwner(self));
  if (useTag) other.Set(Scenes::FindWithTag(*otherTag));
  if (!*other) return Failure;
  const Transform& target = (*other)->GetTransform();
  const Ray ray{(*self)->GetTransform().Position().WithY(*height), Gaze()};
  for (const RaycastHit& hit :
       GameHelper::RaycastAll(ray, true, *width, Rays, Physics::Unlimited, GameHelper::LayersOf(targetObjectTypes))) {
    if (std::ranges::count(targetObjectTypes, ExtensionMethods::GetTagType(hit.Owner())) == 0) continue;
    return SucceedIf(hit.GetTransform().IsChildOf(target) || target.IsChildOf(hit.GetTransform()));
  }
  return Failure;
}

Vector3 CanTarget2See::Gaze() const {
  Transform& eye = (*self)->GetTransform();
  if (seeMode == SeeMode::Forward) return eye.Forward();
  return seeMode == SeeMode::TargetLine ? ExtensionMethods::GetOffsetXZ(eye, (*other)->GetTransform()) : Vector3::Zero;
}

void ColliderMoveBack::OnStart() {
  hasBounced_ = false;
  radius_.reset();
  if (!Monster()) return;
  ExtensionMethods::StopAgent(Owner().GetOrAddComponent<NavAgent>());
  if (const Optional<float> radius = GameHelper::GetAIActorSizeRadius(Monster())) radius_ = *radius;
}

// A watched condition is ticked once more when its branch is entered, which must not throw the monster twice.
TaskStatus ColliderMoveBack::OnTick() {
  if (radius_ && !hasBounced_) BounceOffWall(*radius_ + 0.1f);
  return SucceedIf(hasBounced_);
}

void ColliderMoveBack::BounceOffWall(float reach) {
  const GameHelper::OptionalHit wall = GameHelper::CheckCollider(GetTransform(), 0.5f, *rayHeight, false, reach);
  if (!wall || wall->Distance >= reach) return;
  Log::Info("当前距离障碍物{0} ,小于阈值 ，即将执行回弹！", wall->Distance);
  hasBounced_ = true;
  const Vector3 behind = Position() - GetTransform().Forward() * *movebackDistance;
  Tweens::Move(GetTransform(), behind, *moveBackTime).SetEase(Ease::OutCubic);
}

DESCRIBE(IsExist) { type.Inherits<ActorCondition>().Field<&IsExist::Objects>("对于").Field<&IsExist::Wanted>("存在"); }
DESCRIBE(IsAIOnDeadAction) { type.Inherits<ActorCondition>().Field<&IsAIOnDeadAction::Colliders>("碰撞对象们"); }
DESCRIBE(IsEnemyOnHit) { type.Inherits<ActorCondition>().Fields<&IsEnemyOnHit::bOnHit>(); }
DESCRIBE(IsHpLessCondition) {
  using T = IsHpLessCondition;
  type.Inherits<ActorCondition>().Fields<&T::hpPercent, &T::isKillRunning, &T::hadInto>();
}
DESCRIBE(IsPlayerWithin) { type.Inherits<ActorCondition>().Fields<&IsPlayerWithin::Distance>(); }
DESCRIBE(CanTarget2See) {
  using T = CanTarget2See;
  type.Inherits<ActorCondition>()
      .Fields<&T::self, &T::other, &T::useTag, &T::otherTag, &T::seeMode, &T::targetObjectTypes, &T::height,
              &T::width>();
}
DESCRIBE(ColliderMoveBack) {
  using T = ColliderMoveBack;
  type.Inherits<ActorCondition>().Fields<&T::rayHeight, &T::movebackDistance, &T::moveBackTime>();
}
