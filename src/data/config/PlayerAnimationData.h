#pragma once
#include "data/config/ActorAnimationData.h"
#include "engine/scene/Component.h"

namespace engine {
class ClipPlayer;
}

// On the mecha's model: gives its clip player the clips of the equipped weapon's style, under names that are the same
// for every style.
class PlayerAnimationData : public engine::Component {
 public:
  std::vector<std::string> AnimationNames;
  engine::Ref<engine::ClipPlayer> Animation;

  // Appends the five names.
  void InitAnimation();
  // The equipped weapon's group, and the skill clips.
  void SetAnimationGroup();
  // Each clip takes the place of the one under the name at its position.
  void SetAnimationGroup(const AnimationClipList& clips);
  // Adds those that the player lacks, under their own names.
  void SetSkillAnimation();

 protected:
  void OnWake() override;

  DESCRIBED(PlayerAnimationData)
};
