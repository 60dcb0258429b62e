#include "battle/flow/drops/ItemObject.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Rhythm.h"
#include "engine/tween/TransformTweens.h"

using namespace engine;

namespace {

constexpr float SpinSpeed = 50;      // degrees a second
constexpr float FlightShare = 0.2f;  // of the way that is left, in each 1/60 s

}  // namespace

void InsideItem::Use() {
  if (!HasUsed) TakeEffect();
  HasUsed = true;
}

void ItemObject::ShowAside(Vector3 offset, float seconds) {
  for (const Ref<Transform>& look : GetTransform().Children())
    Tweens::LocalMove(look, look->LocalPosition() + offset, seconds).SetEase(Ease::OutQuad);
}

void ItemObject::OnFrame() {
  Transform& transform = GetTransform();
  Delay -= Time::Delta();
  if (IsRotate) {
    for (const Ref<Transform>& look : transform.Children())
      look->Rotate(Vector3::Up, SpinSpeed * Time::Delta(), Space::World);
  }
  if (!Target || !bFollow || Delay > 0 || !IsDoneAnimation) return;
  const float share = Rhythm::ShareIn(Time::Delta(), FlightShare);
  transform.SetPosition(Lerp(transform.Position(), Target->GetTransform().Position(), share));
  for (const Ref<Transform>& look : transform.Children()) {
    const Vector3 place = look->LocalPosition();
    look->SetLocalPosition(Lerp(place, {0, place.y, 0}, share));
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
