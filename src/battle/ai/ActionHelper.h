#pragma once
// The warnings that monsters draw before they attack.
#include "engine/scene/Component.h"

namespace engine {
class LineRenderer;
struct RaycastHit;
}  // namespace engine

namespace ActionHelper {

// A stripe on the floor that reaches its full length after 0.7 of `time`. Both forms throw when the template has no
// sprite renderer. A stripe that is parked early stops growing, and calls nobody.

// From the pool; the caller parks it. `onFinished` is never called.
engine::Ref<engine::SceneObject> CreatTrajectoryWarning(engine::Ref<engine::SceneObject> prefab, engine::Vector3 start,
                                                        engine::Vector3 end, float width, float time,
                                                        engine::Callback<> onFinished = nullptr);
// A new one. At its full length it calls `onFinished`, and then parks itself.
engine::Ref<engine::SceneObject> CreatTrajectoryWarning(engine::Ref<engine::SceneObject> prefab,
                                                        engine::Ref<engine::Transform> parent, float width,
                                                        float length, engine::Vector3 dir, float time,
                                                        engine::Callback<> onFinished = nullptr);

// Extends a line whose point `idx` is `hit` by up to `count` bounces off walls. One that reaches the player is the
// last.
void AICheckReflx(engine::Ref<engine::LineRenderer> lineRenderer, engine::RaycastHit hit, engine::Vector3 dir,
                  int count, int idx);

}  // namespace ActionHelper
