#include "battle/weapons/bullets/CurvedBullets.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/weapons/FireBase.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace {

constexpr float CaughtSqrDistance = 0.1f;
constexpr float AbsurdGravity = 1000;

}  // namespace

void BoomerangBullet::Init(float vyo) {
  backTarget = Shooter ? Shooter->GetTransform().Root().OwnerIfAny() : nullptr;
  lastBackPos_ = GetTransform().Position();
  moveType = MoveType::Forwarding;
  Bullet::Init(vyo);
  StartRoutine(TurnBackLater());
}

Routine BoomerangBullet::TurnBackLater() {
  co_await Seconds(backDelay);
  moveType = MoveType::Backing;
  Velocity = 0;
  GetTransform().SetForward(-GetTransform().Forward());
  if (backPalstance <= 0) backPalstance = 360;
}

Vector3 BoomerangBullet::BackPos() const {
  return (backTarget ? backTarget->GetTransform().Position() : lastBackPos_).WithY(0);
}

void BoomerangBullet::OnFrame() {
  if (moveType == MoveType::Forwarding) Fly();
}

void BoomerangBullet::OnFixedStep() {
  if (moveType == MoveType::Backing) FlyBack();
  lastBackPos_ = BackPos();
}

void BoomerangBullet::FlyBack() {
  Transform& place = GetTransform();
  const Vector3 way = BackPos() - place.Position().WithY(0);
  TurnTowards(way, backPalstance, Time::FixedStep);
  if (MinVelocity <= Velocity && Velocity <= MaxVelocity) Velocity += Time::FixedStep * backAcceleration;
  place.SetPosition(place.Position() + place.Forward() * Velocity * Time::FixedStep);
  if (way.SqrMagnitude() >= CaughtSqrDistance) return;
  Expire();
  moveType = MoveType::Complete;
}

void ParabolaBullet::Init(float vyo) {
  Vyo = vyo;
  Vxo = Velocity;
  if (Gy > AbsurdGravity) {
    Log::Info("Gy 过大 将降低 ；目前Gy为{0};Vx0为{1} ;Vy0为{2}", Gy, Vxo, Vyo);
    Gy = 19.8f;
    Vyo = 0;
    Vxo = 2;
  }
  For = GetTransform().Forward();
  dTime = 0;
  Bullet::Init(vyo);
}

void ParabolaBullet::OnFrame() {
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  if ((room && !room->CheckIsOnMap(GetTransform().Position().XZ())) || IsBeyondRoom()) LeaveRoom();
}

void ParabolaBullet::OnFixedStep() {
  dTime += Time::FixedStep;
  Vyt.y = Vyo - dTime * Gy;
  Vxt = For.WithY(0).Normalized() * (Vxo + dTime * Acceleration);
  GetTransform().Translate((Vxt + Vyt) * Time::FixedStep, Space::World);
  GetTransform().SetForward((Vxt + Vyt).Normalized());
}

DESCRIBE(BoomerangBullet) {
  using T = BoomerangBullet;
  type.Inherits<Bullet>()
      .Fields<&T::backDelay, &T::backAcceleration, &T::backPalstance>()
      .State<&T::backTarget, &T::moveType>()
      .Properties<&T::BackPos>();
}

DESCRIBE(ParabolaBullet) {
  using T = ParabolaBullet;
  type.Inherits<Bullet>().Fields<&T::Gy>().State<&T::For, &T::Vxo, &T::Vyo, &T::Vxt, &T::Vyt, &T::dTime>();
}
