/*
 * Moves its object forward by Speed units a second and calls TickAction on the way. A GroundBox, a
 * cleared battle or a newly entered room sends the object back to the pool through OnRemove.
 */
#include "battle/weapons/MoveProduct.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/loop/Rhythm.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void MoveProduct::Init(float speed, float tick, Callback<> tickAction) {
  Speed = speed;
  Tick = tick;
  TickAction = std::move(tickAction);
}

void MoveProduct::OnStart() {
  held_.Listen<BattleClearEvent>([this](const BattleClearEvent&) { OnRemove(); });
  held_.Listen<EnterRoomEvent>([this](const EnterRoomEvent&) { OnRemove(); });
}

void MoveProduct::OnFrame() {
  // Switching Activate off halts the travel and the timer alike; the events and the walls can
  // still remove the object.
  if (!Activate) return;
  timer += Time::Delta();
  // TickAction runs at most once a frame, however far the timer has passed Tick.
  if (timer >= Tick) {
    timer = Rhythm::Overrun(timer, Tick);
    TickAction();
  }
  GetTransform().Translate(Vector3::Forward * Speed * Time::Delta());
}

void MoveProduct::OnTriggerEnter(Collider& other) {
  if (ExtensionMethods::GetTagType(other.Owner()) == ObjectType::GroundBox) OnRemove();
}

void MoveProduct::OnRemove() { ObjectPool::Instance().RecycleObj(Owner()); }

DESCRIBE(MoveProduct) {
  using T = MoveProduct;
  type.Inherits<Component>()
      .Fields<&T::Activate, &T::Speed, &T::Tick>()
      .State<&T::TickAction, &T::timer>()
      .Methods<&T::Init, &T::OnRemove>();
}
