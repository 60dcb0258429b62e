#pragma once
// The headers of this folder show Bullet's types: only engine/physics includes them.
#include <LinearMath/btTransform.h>

#include "engine/base/math/Quaternion.h"

namespace engine::physics {

inline btVector3 ToBullet(Vector3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Quaternion q) { return {q.x, q.y, q.z, q.w}; }
inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quaternion FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

}  // namespace engine::physics
