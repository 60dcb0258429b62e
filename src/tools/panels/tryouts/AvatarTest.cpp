#include "tools/panels/tryouts/AvatarTest.h"

#include "battle/actors/avatar/ActorAvatarBuilder.h"
#include "data/config/StaticDataUtils.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/entry/Dropdown.h"

using namespace engine;

void AvatarTest::OnWake() { AvatarTestUICtrl::AvatarTestCtrl = this; }

void AvatarTest::OnStart() { Log::Info("{0}", AnimationClips.size()); }

void AvatarTest::Setup() {
  StaticDataUtils::Instance()->Init();  // says where the parts hang; a test scene has no start-up
  Obj = GetComponentInChildren<ActorAvatarBuilder>()->TestAvatar(TestParts, WeaponObject, HairObject);
  ObjAnimation = Obj->GetComponent<ClipPlayer>();
  for (const Ref<AnimationClip>& clip : AnimationClips) {
    if (!clip) continue;
    clip->Wrap = WrapMode::Loop;
    ObjAnimation->AddClip(clip);
  }
}

void AvatarTestUICtrl::OnStart() {
  AnimationDropdown->ClearOptions();
  for (const Ref<AnimationClip>& clip : AvatarTestCtrl->AnimationClips) {
    if (clip) AnimationDropdown->AddOption(clip->Name);
  }
  wired_.OnEvent(AnimationDropdown, &Dropdown::OnValueChanged,
                 [this](int) { SetlectAnimationName(AnimationDropdown); });
  wired_.OnSlide(ObjRotateScrollBar, On<&AvatarTestUICtrl::RotateObj>(this));
  wired_.OnSlide(AnimationSpdScrollBar, On<&AvatarTestUICtrl::SetAnimationSpeed>(this));
  SetupAvatar();
}

void AvatarTestUICtrl::SetupAvatar() {
  AvatarTestCtrl->Setup();
  SetlectAnimationName(AnimationDropdown);
}

void AvatarTestUICtrl::SetlectAnimationName(Ref<Dropdown> drop) {
  if (!AvatarTestCtrl->ObjAnimation) return;
  AnimationName = drop->ChosenText();
  AvatarTestCtrl->ObjAnimation->Play(AnimationName);
  SetAnimationSpeed(AnimationSpdScrollBar->GetValue());
}

void AvatarTestUICtrl::SetAnimationSpeed(float v) {
  if (const Shared<ClipState> state = AvatarTestCtrl->ObjAnimation->State(AnimationName)) state->SetSpeed(v);
}

void AvatarTestUICtrl::RotateObj(float v) {
  AvatarTestCtrl->Obj->GetTransform().SetEulerAngles({0, (2 * v - 1) * 180, 0});
}

DESCRIBE(AvatarTest) {
  using T = AvatarTest;
  type.Inherits<Component>()
      .Fields<&T::TestParts, &T::WeaponObject, &T::HairObject, &T::AnimationClips>()
      .State<&T::Obj, &T::ObjAnimation>()
      .Methods<&T::Setup>();
}

DESCRIBE(AvatarTestUICtrl) {
  using T = AvatarTestUICtrl;
  type.Inherits<Component>()
      .Fields<&T::AnimationDropdown, &T::ObjRotateScrollBar, &T::AnimationSpdScrollBar>()
      .State<&T::AnimationName>()
      .Methods<&T::SetupAvatar, &T::SetlectAnimationName, &T::SetAnimationSpeed, &T::RotateObj>();
}
