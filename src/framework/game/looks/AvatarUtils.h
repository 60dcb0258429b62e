#pragma once
// Putting a mecha together from parts that were each made with a skeleton of their own.
#include <string>

#include "engine/scene/Component.h"

namespace engine {
class SkinnedMeshRenderer;
}

namespace AvatarUtils {

// The first descendant of that name, depth first; not `t` itself.
engine::Ref<engine::Transform> FindChildRecursion(engine::Ref<engine::Transform> t, const std::string& name);

// Makes the mesh follow the target's bones of the same names. Those that the target lacks are added to it.
void ShareSkeletonInstanceWith(engine::Ref<engine::SkinnedMeshRenderer> selfSkin,
                               engine::Ref<engine::SceneObject> target);
// Gives the target a bone like this one, with as many of its ancestors as it lacks. A chain that meets none of the
// target's bones is reported, and hangs on the target itself.
engine::Ref<engine::SceneObject> MergeNewBoneToTarget(engine::Ref<engine::SceneObject> bone,
                                                      engine::Ref<engine::SceneObject> target);

// Without such a bone the object goes to the scene's root, with an error.
void AttachGameObjectToSkeleton(engine::Ref<engine::SceneObject> obj, engine::Ref<engine::SceneObject> target,
                                const std::string& dstName, bool worldPositionStays);

}  // namespace AvatarUtils
