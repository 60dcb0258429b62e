#pragma once
// Operations on a transform's place. Values are in the world unless the name says local.
#include "engine/scene/Transform.h"

namespace ExtensionMethods {

void ResetLocal(engine::Ref<engine::Transform> transform, bool bChangeScale);
// The local position, rotation and scale.
void CopyTransform(engine::Ref<engine::Transform> transform, engine::Ref<engine::Transform> other);

// Turns about the world's up axis only.
void LookAtXZ(engine::Ref<engine::Transform> transform, engine::Ref<engine::Transform> target);
// The unit direction to `other` along the ground.
engine::Vector3 GetOffsetXZ(engine::Ref<engine::Transform> transform, engine::Ref<engine::Transform> other);

void SetPositionX(engine::Ref<engine::Transform> transform, float x);
void SetPositionY(engine::Ref<engine::Transform> transform, float y);
void SetPositionZ(engine::Ref<engine::Transform> transform, float z);
void SetEulerAnglesX(engine::Ref<engine::Transform> transform, float x);
void SetEulerAnglesY(engine::Ref<engine::Transform> transform, float y);
void SetEulerAnglesZ(engine::Ref<engine::Transform> transform, float z);
void SetLocalScaleX(engine::Ref<engine::Transform> transform, float x);
void SetLocalScaleY(engine::Ref<engine::Transform> transform, float y);
void SetLocalScaleZ(engine::Ref<engine::Transform> transform, float z);

// Moves it to the box's closest point when it lies outside.
void ResetRange(engine::Ref<engine::Transform> transform, engine::Vector3 min, engine::Vector3 max);
// Tests z only.
bool CheckInBound(engine::Ref<engine::Transform> transform, engine::Vector3 min, engine::Vector3 max);

}  // namespace ExtensionMethods
