#pragma once
#include "engine/animation/clips/AnimationClip.h"

namespace engine {

// A trigger is a switch that the transition which it lets through puts back.
DESCRIBED_ENUM(AnimatorParameterKind, Float, Int, Bool, Trigger);
DESCRIBED_ENUM(AnimatorTest, On, Off, Greater, Less, Equals, NotEqual);

struct AnimatorParameter {
  std::string Name;
  AnimatorParameterKind Kind = AnimatorParameterKind::Float;
  float Default = 0;

  DESCRIBED(AnimatorParameter)
};

struct AnimatorState {
  std::string Name;
  Ref<AnimationClip> Clip;  // none leaves the objects alone; one that does not loop holds its last frame
  float Speed = 1;

  DESCRIBED(AnimatorState)
};

struct AnimatorCondition {
  std::string Parameter;
  AnimatorTest Test = AnimatorTest::On;
  float Value = 0;

  bool Holds(float parameter) const;

  DESCRIBED(AnimatorCondition)
};

struct AnimatorTransition {
  std::string From;  // empty: from any other state
  std::string To;
  std::vector<AnimatorCondition> When;  // all of them
  float ExitTime = 0;                   // not before this many lengths of the state's clip have been played
  float Fade = 0;                       // seconds

  DESCRIBED(AnimatorTransition)
};

// What an Animator follows. It begins in the first state, and takes the first transition that is open.
//
//   Class: AnimatorGraph
//   Parameters: [[Hp, Float, 100], [Hit, Trigger]]
//   States: [[Idle, Idle.anim], [Flinch, Flinch.anim], [Broken, Broken.anim]]
//   Transitions:
//     - {To: Broken, When: [[Hp, Less, 1]], Fade: 0.2}
//     - {From: Idle, To: Flinch, When: [[Hit]]}
//     - {From: Flinch, To: Idle, ExitTime: 1}
class AnimatorGraph : public Asset {
 public:
  std::vector<AnimatorParameter> Parameters;
  std::vector<AnimatorState> States;
  std::vector<AnimatorTransition> Transitions;

  const AnimatorParameter* FindParameter(std::string_view name) const;
  const AnimatorState* FindState(std::string_view name) const;

  void OnLoaded() override;

  DESCRIBED(AnimatorGraph)
};

}  // namespace engine
