#include "framework/game/extensions/Transforms.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace ExtensionMethods {

void ResetLocal(Ref<Transform> transform, bool bChangeScale) {
  transform->SetLocalPosition(Vector3::Zero);
  transform->SetLocalRotation(Quaternion::Identity);
  if (bChangeScale) transform->SetLocalScale(Vector3::One);
}

void CopyTransform(Ref<Transform> transform, Ref<Transform> other) {
  transform->SetLocalPosition(other->LocalPosition());
  transform->SetLocalRotation(other->LocalRotation());
  transform->SetLocalScale(other->LocalScale());
}

void LookAtXZ(Ref<Transform> transform, Ref<Transform> target) {
  const float turn = SignedAngle(transform->Forward().WithY(0), GetOffsetXZ(transform, target), transform->Up());
  transform->Rotate(Vector3::Up, turn, Space::World);
}

Vector3 GetOffsetXZ(Ref<Transform> transform, Ref<Transform> other) {
  return (other->Position() - transform->Position()).WithY(0).Normalized();
}

void SetPositionX(Ref<Transform> transform, float x) { transform->SetPosition(transform->Position().WithX(x)); }
void SetPositionY(Ref<Transform> transform, float y) { transform->SetPosition(transform->Position().WithY(y)); }
void SetPositionZ(Ref<Transform> transform, float z) { transform->SetPosition(transform->Position().WithZ(z)); }
void SetEulerAnglesX(Ref<Transform> transform, float x) {
  transform->SetEulerAngles(transform->EulerAngles().WithX(x));
}
void SetEulerAnglesY(Ref<Transform> transform, float y) {
  transform->SetEulerAngles(transform->EulerAngles().WithY(y));
}
void SetEulerAnglesZ(Ref<Transform> transform, float z) {
  transform->SetEulerAngles(transform->EulerAngles().WithZ(z));
}
void SetLocalScaleX(Ref<Transform> transform, float x) { transform->SetLocalScale(transform->LocalScale().WithX(x)); }
void SetLocalScaleY(Ref<Transform> transform, float y) { transform->SetLocalScale(transform->LocalScale().WithY(y)); }
void SetLocalScaleZ(Ref<Transform> transform, float z) { transform->SetLocalScale(transform->LocalScale().WithZ(z)); }

void ResetRange(Ref<Transform> transform, Vector3 min, Vector3 max) {
  const Vector3 position = transform->Position(), inside = Max(min, Min(position, max));
  if (inside != position) transform->SetPosition(inside);
}

bool CheckInBound(Ref<Transform> transform, Vector3 min, Vector3 max) {
  const float z = transform->Position().z;
  return min.z <= z && z <= max.z;
}

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Extensions<&ResetLocal, &CopyTransform, &LookAtXZ, &GetOffsetXZ, &SetPositionX, &SetPositionY, &SetPositionZ,
                  &SetEulerAnglesX, &SetEulerAnglesY, &SetEulerAnglesZ, &SetLocalScaleX, &SetLocalScaleY,
                  &SetLocalScaleZ, &ResetRange, &CheckInBound>();
}

}  // namespace ExtensionMethods
