#include "battle/weapons/bullets/Movers.h"

#include "battle/actors/Actor.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Scenes.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

constexpr float FacingDegrees = 0.1f;
constexpr float ArrivalDistance = 0.2f;

}  // namespace

void PlanetComponent::Set(Ref<SceneObject> target, float rotateSpeed) {
  Target = target;
  RotateSpeed = rotateSpeed;
  Activate = true;
  Follow();
}

void PlanetComponent::Follow() {
  if (Target) GetTransform().SetPosition(Target->GetTransform().Position());
}

void PlanetComponent::OnFrame() {
  Follow();
  waited_ += Time::Delta();
  if (!Activate || waited_ < Delay) return;
  waited_ = Delay;
  GetTransform().Rotate(Vector3::Up, RotateSpeed * Time::Delta());
}

Ref<Actor> RotateComponent::GetActor() const { return GetComponent<Actor>(); }

void RotateComponent::ToForword(Vector3 target, float speed) {
  TargetForword = target;
  RotateSpeed = speed;
}

void RotateComponent::OnFrame() {
  if (TargetForword == Vector3::Zero) return;
  Transform& actor = GetTransform();
  CurAngle = Angle(actor.Forward(), TargetForword);
  if (CurAngle > FacingDegrees) {
    return actor.SetForward(RotateTowards(actor.Forward(), TargetForword, RotateSpeed * Time::Delta(), 0));
  }
  actor.SetForward(TargetForword);
  Stop();
}

void GoBackComponent::Init(Ref<Transform> target) {
  target_ = target;
  const Ref<BulletHit> hit = GetComponent<BulletHit>();
  if (hit->Ignores(ObjectType::Collider)) return;
  hit->IgnoreTypes.push_back(ObjectType::Collider);
  passingObstacles_ = hit;
}

void GoBackComponent::OnFrame() {
  if (!target_) return;
  const Vector3 home = target_->Position();
  GetTransform().LookAt(home);
  const Ref<Bullet> bullet = GetComponent<Bullet>();
  const float stride = bullet ? bullet->Velocity * Time::Delta() : 0;  // a longer one would carry it past
  if (Distance(GetTransform().Position().XZ(), home.XZ()) <= std::max(ArrivalDistance, stride))
    ObjectPool::Instance().RecycleObj(Owner());
}

void GoBackComponent::OnDisable() {
  target_ = nullptr;
  if (const Ref<BulletHit> hit = std::exchange(passingObstacles_, nullptr)) {
    std::erase(hit->IgnoreTypes, ObjectType::Collider);
  }
  Destroy();
}

void PierceMoveComponent::OnStart() {
  const Ref<Collider> own = GetComponentInChildren<Collider>();
  if (!own) return;
  for (const Ref<SceneObject>& obstacle : Scenes::FindAllWithTag(ExtensionMethods::GetTagType(ObjectType::Collider))) {
    if (const Ref<Collider> other = obstacle->GetComponentInChildren<Collider>())
      Physics::IgnoreCollision(*own, *other);
  }
}

void ShootRangeComponent::OnStart() {
  Mat = GetTransform().GetChild(0).GetComponent<Renderer>()->OwnMaterial();
  Color1 = Color2 = Mat->MainColor();
  Color2.a = 0;
  flickerLeft_ = sinceChange_ = 0;
  Owner().GetOrAddComponent<PlanetComponent>()->Set(GetTransform().Parent()->Owner(), RotateSpeed);
}

void ShootRangeComponent::SetFlicker() {
  if (!std::exchange(bFlicker, true)) flickerLeft_ = FlickerTime;
}

void ShootRangeComponent::CloseFilcker() {
  flickerLeft_ = 0;
  bFlicker = false;
}

void ShootRangeComponent::OnFrame() {
  if (!bFlicker) return;
  flickerLeft_ -= Time::Delta();
  if (flickerLeft_ <= 0) return Mat->SetMainColor(Color1);
  sinceChange_ += Time::Delta();
  if (sinceChange_ <= FlickerSpeed) return;
  sinceChange_ = 0;
  Mat->SetMainColor(hidesNext_ ? Color2 : Color1);
  hidesNext_ = !hidesNext_;
}

DESCRIBE(PlanetComponent) {
  using T = PlanetComponent;
  type.Inherits<Component>().Fields<&T::Activate, &T::RotateSpeed, &T::Delay, &T::Target>().Methods<&T::Set>();
}

DESCRIBE(RotateComponent) {
  using T = RotateComponent;
  type.Inherits<Component>()
      .Fields<&T::RotateSpeed>()
      .State<&T::CurAngle, &T::TargetForword>()
      .Property<&T::GetActor>("Actor")
      .Methods<&T::ToForword, &T::Stop, &T::OnEnd>();
}

DESCRIBE(GoBackComponent) { type.Inherits<Component>().Methods<&GoBackComponent::Init>(); }
DESCRIBE(PierceMoveComponent) { type.Inherits<Component>(); }

DESCRIBE(ShootRangeComponent) {
  using T = ShootRangeComponent;
  type.Inherits<Component>()
      .Fields<&T::RotateSpeed, &T::FlickerTime, &T::FlickerSpeed>()
      .State<&T::Mat, &T::Color1, &T::Color2, &T::bFlicker>()
      .Methods<&T::SetFlicker, &T::CloseFilcker>();
}
