#include "battle/objects/looks/IdleMotions.h"

#include "engine/base/types/Describe.h"

using namespace engine;

void ProjectileSwing::OnFixedStep() {
  timer += Time::FixedStep;
  Vector3 place = GetTransform().Position();
  (axis == Axis::X ? place.x : axis == Axis::Y ? place.y : place.z) = std::sin(timer) * offsetValue;
  GetTransform().SetPosition(place);
}

void Rotate_self::OnFrame() {
  num += 20 * Time::Delta();
  if (num > 360) num = 0;
  GetTransform().SetEulerAngles({90, num, 0});
}

void RotateSeeker::OnFrame() { GetTransform().Rotate(Vector3::Up, Speed * Time::Delta(), Space::World); }

DESCRIBE(ProjectileSwing) {
  using T = ProjectileSwing;
  type.Inherits<Component>().Fields<&T::axis, &T::offsetValue, &T::frequency>().State<&T::timer>();
}

DESCRIBE(Rotate_self) { type.Inherits<Component>().Fields<&Rotate_self::num>(); }

DESCRIBE(RotateSeeker) { type.Inherits<Component>().Fields<&RotateSeeker::Speed>(); }
