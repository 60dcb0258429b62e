#pragma once
#include "engine/scene/Component.h"

namespace engine {
class AnimationClip;
}

// On a weapon: those of its clips that are set take the place of the player's standard ones.
class WeaponAnimation : public engine::Component {
 public:
  engine::Ref<engine::AnimationClip> attackAnim, runAnim, rollAnim, idleAnim;
  bool bLoop = true;  // content may set it; each clip says that itself

 protected:
  void OnStart() override;

  DESCRIBED(WeaponAnimation)
};

// Takes a clip's events.
class BaseAnimationEvent : public engine::Component {
 public:
  std::string objName;

  virtual void OnEventTrigger(int /*frame*/) {}

 protected:
  BaseAnimationEvent() = default;

  DESCRIBED(BaseAnimationEvent)
};

// These two pass them on to the scripts as OnAnimationTriggerEvent.
class TopAniEvent : public BaseAnimationEvent {
 public:
  void OnEventTrigger(int frame) override;

 protected:
  void OnStart() override { objName = "TopResources"; }

  DESCRIBED(TopAniEvent)
};

class RoleMenuAniEvent : public BaseAnimationEvent {
 public:
  void OnEventTrigger(int frame) override;

 protected:
  void OnStart() override { objName = "RoleMenu"; }

  DESCRIBED(RoleMenuAniEvent)
};

// Takes the events that only hold a place in a clip.
class AnimationEvent : public engine::Component {
 public:
  void _() {}

  DESCRIBED(AnimationEvent)
};
