#pragma once
#include "battle/core/EquipEnums.h"
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

namespace engine {
class AnimationClip;
class ClipPlayer;
enum class WrapMode : int32_t;
}  // namespace engine

struct ActorPart;

// How the avatar stands in the menus, and shows off new armor: the part's clip, the weapon's, then it stands again.
class ActorAnimation : public engine::Component {
 public:
  using Clip = engine::Ref<engine::AnimationClip>;

  Clip LoopAnimation, IdleAnimation;  // standing without a weapon, and what it does now and then
  float LoopTime = 0;                 // seconds between two chances of that
  bool bShowWeapon = false;           // it stands as its weapon's clips say
  int IdleRate = 0;                   // content may set it; the chance is fixed
  bool bRandomIdle = false;
  Clip aniArmShow, aniLegShow, aniHeadShow, aniBodyShow;

  float IdleTime = 0;  // since the last chance
  engine::Ref<engine::SceneObject> weapon;

  // Stands.
  void BuildAnimation();
  void ShowWeapon();
  void OnReplaceEquip(engine::Shared<ActorPart> part);
  void OnAniArmorShowEnd(int partType);
  void OnAniWeaponShowEnd() { BuildAnimation(); }

 protected:
  void OnFrame() override;

 private:
  engine::ClipPlayer& Player() const;
  Clip ShowClipOf(PartType type) const;
  void FadeTo(Clip clip, engine::WrapMode wrap);
  // Plays it and holds its last frame.
  void Show(Clip clip, engine::Callback<> atEnd);

  engine::RoutineHandle showEnd_;

  DESCRIBED(ActorAnimation)
};
