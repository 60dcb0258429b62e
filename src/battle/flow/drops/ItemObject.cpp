#include "battle/flow/drops/ItemObject.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Rhythm.h"

using namespace engine;

namespace {

constexpr float SpinSpeed = 50;      // degrees a second
constexpr float FlightShare = 0.2f;  // of the way that is left, in each 1/60 s

}  // namespace

void InsideItem::Use() {
  if (!HasUsed) TakeEffect();
  HasUsed = true;
}

void ItemObject::OnFrame() {
  Transform& transform = GetTransform();
  Delay -= Time::Delta();
  if (IsRotate) transform.Rotate(Vector3::Up, SpinSpeed * Time::Delta());
  if (Target && bFollow && Delay <= 0 && IsDoneAnimation) {
    const float share = Rhythm::ShareIn(Time::Delta(), FlightShare);
    transform.SetPosition(Lerp(transform.Position(), Target->GetTransform().Position(), share));
  }
}

void ItemObject::OnDestroy() {
  if (const Ref<Transform> carrier = GetTransform().Parent()) carrier->Owner().Destroy();
}

DESCRIBE(InsideItem) { type.State<&InsideItem::HasUsed, &InsideItem::value>().Methods<&InsideItem::Use>(); }

DESCRIBE(ItemObject) {
  using T = ItemObject;
  type.Inherits<Component>()
      .Fields<&T::Velocity, &T::Target, &T::bFollow, &T::IsDoneAnimation, &T::IsRotate, &T::Type, &T::Delay,
              &T::bGet>();
}
