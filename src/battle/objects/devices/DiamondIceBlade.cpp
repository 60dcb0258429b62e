/*
 * Sets pooled blades on a circle as its children, then moves and turns only itself, which carries
 * them round. RemoveSelf gives the blades back before the owner is destroyed, as they would
 * otherwise go with it.
 */
#include "battle/objects/devices/DiamondIceBlade.h"

#include "engine/base/types/Describe.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void DiamondIceBlade::Init(Ref<SceneObject> bladePrefab, Ref<SceneObject> target, float rotateSpeed, int count,
                           float radius) {
  BladePref = bladePrefab;
  Target = target;
  RotateSpeed = rotateSpeed;
  Count = count;
  Radius = radius;
  // Whole division: 7 blades stand 51 degrees apart, with a last gap of 54. A count of 0 skips the
  // loop and so the division.
  for (int i = 0; i < count; ++i) AddBlade(i * (360 / count));
  Follow();
}

void DiamondIceBlade::AddBlade(int degrees) {
  const Vector3 outward = Quaternion::AngleAxis(static_cast<float>(degrees), Vector3::Up) * GetTransform().Forward();
  Transform& blade = ItemList.emplace_back(ObjectPool::Instance().GetObj(BladePref))->GetTransform();
  blade.SetParent(GetTransform());
  blade.SetLocalPosition(outward * Radius);
  // Needs the parent and position set above, as it faces the blade outward from the centre.
  blade.SetForward(blade.Position() - GetTransform().Position());
}

// The height is fixed, whatever the target's.
void DiamondIceBlade::Follow() { GetTransform().SetPosition(Target->GetTransform().Position().WithY(0.6f)); }

void DiamondIceBlade::OnFrame() {
  // Without its target the ring stands still until RemoveSelf.
  if (!Target) return;
  Follow();
  GetTransform().Rotate(Vector3::Up, RotateSpeed * Time::Delta());
}

void DiamondIceBlade::RemoveSelf() {
  for (const Ref<SceneObject>& blade : std::exchange(ItemList, {})) {
    // One that was parked meanwhile may be another ring's by now.
    if (blade && blade->ActiveSelf() && blade->GetTransform().IsChildOf(GetTransform())) {
      ObjectPool::Instance().RecycleObj(blade);
    }
  }
  Owner().Destroy();
}

DESCRIBE(DiamondIceBlade) {
  using T = DiamondIceBlade;
  type.Inherits<Component>()
      .Fields<&T::BladePref, &T::Target, &T::RotateSpeed, &T::Count, &T::Radius>()
      .State<&T::ItemList>()
      .Methods<&T::Init, &T::RemoveSelf>();
}
