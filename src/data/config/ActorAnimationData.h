#pragma once
#include <vector>

#include "engine/assets/Asset.h"

namespace engine {
class AnimationClip;
}

using AnimationClipList = std::vector<engine::Ref<engine::AnimationClip>>;

// The clips of one weapon style: aim, attack, idle, roll, run, and the one that shows the weapon off in the menu.
struct AnimatoinClipsList {
  AnimationClipList AnimationClips;

  DESCRIBED(AnimatoinClipsList)
};

// The clips of the player's mecha. They are found by a part of their name.
class ActorAnimationData : public engine::Asset {
 public:
  std::vector<AnimatoinClipsList> AnimationStaticcDatas;
  AnimationClipList PowerSkillDatas;
  AnimationClipList SkillAnimDatas;

  // A group by its position, or by the name of its first clip. Both throw when there is none.
  const AnimationClipList& GetAnimationClips(int idx) const { return AnimationStaticcDatas.at(idx).AnimationClips; }
  const AnimationClipList& GetAnimationClips(const std::string& name) const;
  // None when there is none.
  engine::Ref<engine::AnimationClip> GetPowerSkillAnimationClip(const std::string& name) const;
  const AnimationClipList& GetAllSkillAnimationClip() const { return SkillAnimDatas; }

  DESCRIBED(ActorAnimationData)
};
