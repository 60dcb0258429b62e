/*
 * Binds skinned meshes to another object's bones by name, and hangs objects on named bones.
 * ShareSkeletonInstanceWith looks up each bone in the target and has MergeNewBoneToTarget make the
 * missing ones. That asks ParentFor where the new bone belongs, and ParentFor may call it again
 * for a missing parent, so the two climb the source skeleton together until a name matches or its
 * top is reached.
 */
#include "framework/game/looks/AvatarUtils.h"

#include "engine/base/types/Describe.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"

using namespace engine;

namespace AvatarUtils {
namespace {

// The target's counterpart of the bone's parent.
Ref<Transform> ParentFor(Ref<SceneObject> bone, Ref<SceneObject> target) {
  const Ref<Transform> parent = bone->GetTransform().Parent();
  if (!parent) {
    Log::Error("The skeleton \"{0}\" shares no bone with \"{1}\"", bone->Name(), target->Name());
    return target->GetTransform();
  }
  if (const Ref<Transform> found = FindChildRecursion(target->GetTransform(), parent->Owner().Name())) return found;
  // For a hand under an arm under a spine, where the target has only the spine, the call for the
  // hand comes here to make the arm first; the arm's parent is then found, and the hand goes below
  // the new arm.
  return MergeNewBoneToTarget(parent->Owner(), target)->GetTransform();
}

}  // namespace

// Searches the whole branch of one child before looking at the next, so among equal names a deep
// one in an earlier branch wins over a direct child further on.
Ref<Transform> FindChildRecursion(Ref<Transform> t, const std::string& name) {
  for (int index = 0; index < t->ChildCount(); ++index) {
    Transform& child = t->GetChild(index);
    if (child.Owner().Name() == name) return child;
    if (const Ref<Transform> found = FindChildRecursion(child, name)) return found;
  }
  return nullptr;
}

void ShareSkeletonInstanceWith(Ref<SkinnedMeshRenderer> selfSkin, Ref<SceneObject> target) {
  std::vector<Ref<Transform>> bones;
  for (const Ref<Transform>& own : selfSkin->Bones) {
    const std::string& name = own->Owner().Name();
    Ref<Transform> bone = FindChildRecursion(target->GetTransform(), name);
    if (!bone) {
      Log::Info("cannot find bone:" + name);
      bone = MergeNewBoneToTarget(own->Owner(), target)->GetTransform();
    }
    if (selfSkin->RootBone && selfSkin->RootBone->Owner().Name() == name) selfSkin->RootBone = bone;
    // The new list keeps the old one's order and length, because a skinned mesh's vertex weights
    // refer to bones by index.
    bones.push_back(bone);
  }
  // Assigned only now, as the loop above walks the old list.
  selfSkin->Bones = std::move(bones);
}

Ref<SceneObject> MergeNewBoneToTarget(Ref<SceneObject> bone, Ref<SceneObject> target) {
  const Ref<SceneObject> made = SceneObject::Create(bone->Name(), ParentFor(bone, target));
  // Set after the parent is in place, so the bone takes the source bone's pose whatever the pose
  // of its new parent.
  made->GetTransform().SetPosition(bone->GetTransform().Position());
  made->GetTransform().SetRotation(bone->GetTransform().Rotation());
  made->GetTransform().SetLocalScale(bone->GetTransform().LocalScale());
  return made;
}

void AttachGameObjectToSkeleton(Ref<SceneObject> obj, Ref<SceneObject> target, const std::string& dstName,
                                bool worldPositionStays) {
  const Ref<Transform> bone = FindChildRecursion(target->GetTransform(), dstName);
  if (!bone) Log::Error("装载错误！ 未找到指定子节点 " + dstName + " 的对象，请检查！");
  obj->GetTransform().SetParent(bone, worldPositionStays ? Keep::WorldPose : Keep::LocalPose);
}

DESCRIBE_NAMESPACE(AvatarUtils) {
  type.Methods<&FindChildRecursion, &ShareSkeletonInstanceWith, &MergeNewBoneToTarget, &AttachGameObjectToSkeleton>();
}

}  // namespace AvatarUtils
