#pragma once
// The avatar previewer: any parts, weapons and clips on the mecha's skeleton.
#include "ui/framework/screen/Wired.h"

namespace engine {
class AnimationClip;
class ClipPlayer;
class Dropdown;
}  // namespace engine

// It has an ActorAvatarBuilder among its children.
class AvatarTest : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> TestParts, WeaponObject;
  engine::Ref<engine::SceneObject> HairObject;
  std::vector<engine::Ref<engine::AnimationClip>> AnimationClips;

  engine::Ref<engine::SceneObject> Obj;
  engine::Ref<engine::ClipPlayer> ObjAnimation;

  // The clips loop from then on, for all their users.
  void Setup();

 protected:
  void OnWake() override;
  void OnStart() override;

  DESCRIBED(AvatarTest)
};

class AvatarTestUICtrl : public Wired<> {
 public:
  static inline engine::Ref<AvatarTest> AvatarTestCtrl;

  engine::Ref<engine::Dropdown> AnimationDropdown;
  engine::Ref<engine::Slider> ObjRotateScrollBar, AnimationSpdScrollBar;

  std::string AnimationName;

  void SetupAvatar();
  void SetlectAnimationName(engine::Ref<engine::Dropdown> drop);
  void SetAnimationSpeed(float v);
  // 0 to 1 is -180 to 180 degrees.
  void RotateObj(float v);

 protected:
  void OnStart() override;

  DESCRIBED(AvatarTestUICtrl)
};
