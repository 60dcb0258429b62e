/*
 * Finds clip groups and power-skill clips by a part of a clip's name; the first match in list
 * order wins.
 */
#include "data/config/ActorAnimationData.h"

#include "engine/animation/clips/AnimationClip.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace {
bool IsNamed(Ref<AnimationClip> clip, const std::string& part) { return clip->Name.find(part) != std::string::npos; }
}  // namespace

// Only a group's first clip is looked at: for "Rifle", a group that starts with "Rifle_Aim"
// matches, whatever its other clips are called. An empty group met before the match makes at(0)
// throw std::out_of_range instead of the error below.
const AnimationClipList& ActorAnimationData::GetAnimationClips(const std::string& name) const {
  for (const AnimatoinClipsList& group : AnimationStaticcDatas) {
    if (IsNamed(group.AnimationClips.at(0), name)) return group.AnimationClips;
  }
  throw std::runtime_error("不存在该玩家动作组！" + name);
}

Ref<AnimationClip> ActorAnimationData::GetPowerSkillAnimationClip(const std::string& name) const {
  for (const Ref<AnimationClip> clip : PowerSkillDatas) {
    if (IsNamed(clip, name)) return clip;
  }
  // A miss is no error here, unlike for a group, so callers must expect null.
  return nullptr;
}

DESCRIBE(AnimatoinClipsList) { type.Fields<&AnimatoinClipsList::AnimationClips>(); }

DESCRIBE(ActorAnimationData) {
  using T = ActorAnimationData;
  type.Inherits<Asset>()
      .Fields<&T::AnimationStaticcDatas, &T::PowerSkillDatas, &T::SkillAnimDatas>()
      .Methods<Overload<const AnimationClipList&(int) const>(&T::GetAnimationClips),
               Overload<const AnimationClipList&(const std::string&) const>(&T::GetAnimationClips),
               &T::GetPowerSkillAnimationClip, &T::GetAllSkillAnimationClip>();
}
