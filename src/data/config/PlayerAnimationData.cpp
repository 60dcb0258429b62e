/*
 * Loads a weapon style's clips into the model's clip player under fixed names, then the skill
 * clips under their own. OnWake has to run first, as it finds the player and fills the names that
 * the other methods use.
 */
#include "data/config/PlayerAnimationData.h"

#include "data/config/StaticDataUtils.h"
#include "data/player/PlayerData.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"

using namespace engine;

void PlayerAnimationData::OnWake() {
  Animation = GetComponent<ClipPlayer>();
  InitAnimation();
}

void PlayerAnimationData::InitAnimation() {
  // The order counts: a group's clip at position 0 goes under ANI_Aim_01, the one at 4 under
  // ANI_Run_01.
  AnimationNames.insert(AnimationNames.end(),
                        {"ANI_Aim_01", "ANI_Attack_01", "ANI_Idle_01", "ANI_Roll_01", "ANI_Run_01"});
}

void PlayerAnimationData::SetAnimationGroup() {
  const std::string style = PlayerModel::LocalRecord()->GetActorAnimationName();
  SetAnimationGroup(StaticDataUtils::Instance()->GetActorAnimations(style));
  SetSkillAnimation();
}

void PlayerAnimationData::SetAnimationGroup(const AnimationClipList& clips) {
  // Stops at the shorter list: six clips against five names leave the sixth out.
  for (size_t i = 0; i < std::min(clips.size(), AnimationNames.size()); ++i) {
    Animation->AddClip(clips[i], AnimationNames[i]);
  }
}

void PlayerAnimationData::SetSkillAnimation() {
  for (const Ref<AnimationClip> clip : StaticDataUtils::Instance()->GetSkillAnimations()) {
    // The test keeps a second call, say after a change of weapon, from adding the same clip again.
    if (!Animation->GetClip(clip->Name)) Animation->AddClip(clip);
  }
}

DESCRIBE(PlayerAnimationData) {
  using T = PlayerAnimationData;
  type.Inherits<Component>()
      .State<&T::AnimationNames, &T::Animation>()
      .Methods<&T::InitAnimation, Overload<void()>(&T::SetAnimationGroup),
               Overload<void(const AnimationClipList&)>(&T::SetAnimationGroup), &T::SetSkillAnimation>();
}
