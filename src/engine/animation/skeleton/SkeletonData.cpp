#include "engine/animation/skeleton/SkeletonData.h"

#include "engine/base/types/Describe.h"

namespace engine {

std::vector<std::string> SkeletonData::AnimationNames() const {
  std::vector<std::string> names;
  for (const Ref<AnimationClip>& animation : Animations) {
    if (animation) names.push_back(animation->Name);
  }
  return names;
}

Ref<AnimationClip> SkeletonData::FindAnimation(std::string_view name) const {
  const auto found = std::ranges::find_if(Animations, [&](const auto& clip) { return clip && clip->Name == name; });
  return found == Animations.end() ? nullptr : *found;
}

DESCRIBE(SkeletonData) {
  using D = SkeletonData;
  type.Inherits<Asset>().Fields<&D::Rig, &D::Animations>().Methods<&D::AnimationNames, &D::FindAnimation>();
}

}  // namespace engine
