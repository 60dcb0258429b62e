#pragma once
// Tweens whose target is a transform. An empty one throws MissingObject.
#include "engine/scene/Transform.h"
#include "engine/tween/Tweens.h"

namespace engine {

// Shortest: each angle takes the shorter way. Beyond360: from the present angles, in 0..360, to the given numbers, with
// all their turns. The other two turn by the given angles, about the outer axes or about the object's own.
DESCRIBED_ENUM(RotateMode, Shortest, Beyond360, WorldAxisAdd, LocalAxisAdd);

DESCRIBED_ENUM(PathType, Linear, Smooth);

namespace Tweens {

Tween Move(Ref<Transform> target, Vector3 end, float duration);
Tween MoveX(Ref<Transform> target, float end, float duration);
Tween MoveY(Ref<Transform> target, float end, float duration);
Tween MoveZ(Ref<Transform> target, float end, float duration);
Tween LocalMove(Ref<Transform> target, Vector3 end, float duration);
Tween LocalMoveX(Ref<Transform> target, float end, float duration);
Tween LocalMoveY(Ref<Transform> target, float end, float duration);
Tween LocalMoveZ(Ref<Transform> target, float end, float duration);
// These add their steps to whatever else moves the object meanwhile.
Tween MoveBy(Ref<Transform> target, Vector3 offset, float duration);
Tween LocalMoveBy(Ref<Transform> target, Vector3 offset, float duration);

// From the present position through the points; a linear ease gives an even speed.
Tween Path(Ref<Transform> target, std::vector<Vector3> points, float duration, PathType type = PathType::Linear);
Tween LocalPath(Ref<Transform> target, std::vector<Vector3> points, float duration, PathType type = PathType::Linear);

Tween Rotate(Ref<Transform> target, Vector3 degrees, float duration, RotateMode mode = RotateMode::Shortest);
Tween LocalRotate(Ref<Transform> target, Vector3 degrees, float duration, RotateMode mode = RotateMode::Shortest);
// Along the shortest arc.
Tween RotateTo(Ref<Transform> target, Quaternion end, float duration);
Tween LocalRotateTo(Ref<Transform> target, Quaternion end, float duration);

Tween Scale(Ref<Transform> target, Vector3 end, float duration);
Tween Scale(Ref<Transform> target, float end, float duration);
Tween ScaleX(Ref<Transform> target, float end, float duration);
Tween ScaleY(Ref<Transform> target, float end, float duration);
Tween ScaleZ(Ref<Transform> target, float end, float duration);

// Swings out by `punch` and dies down where it began. `vibrations` are swings a second, of which there are at least
// two; `elasticity`, 0 to 1, is how far it swings to the other side. Positions are local; `snap` keeps them whole.
Tween PunchPosition(Ref<Transform> target, Vector3 punch, float duration, int vibrations = 10, float elasticity = 1,
                    bool snap = false);
Tween PunchScale(Ref<Transform> target, Vector3 punch, float duration, int vibrations = 10, float elasticity = 1);
// Swings to and fro by `strength`; each swing strays from the way back by up to `randomness` degrees.
Tween ShakePosition(Ref<Transform> target, float duration, float strength = 1, int vibrations = 10,
                    float randomness = 90, bool snap = false, bool fadeOut = true);

}  // namespace Tweens
}  // namespace engine
