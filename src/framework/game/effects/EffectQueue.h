#pragma once
#include "engine/scene/Component.h"

DESCRIBED_ENUM(EffectQueueState, Start, Loop, End, Stop);

// An effect of three parts that follow each other in fixed steps: a start, a loop of a given length, and an end.
class EffectQueue : public engine::Component {
 public:
  using LuaDelegate = engine::Callback<const engine::Value&>;

  engine::Ref<engine::SceneObject> startEffect, loopEffect, endEffect;
  float startEffectToTime = 0.5f;    // when the loop part begins
  float startEffectLifeTime = 0.8f;  // the start part may reach into the loop
  float endEffectLifeTime = 1;
  bool isAutoPlay = false;  // with a loop of 6 seconds, when it wakes

  float loopEffectLifeTime = 0;
  float startToLoopTime = 0;  // how long the start part stays into the loop
  EffectQueueState state = EffectQueueState::Stop;
  float timer = 0;  // within the stage
  // Each forgets its listeners when it fires.
  engine::Signal<> onStartEffectPlayEnd, onLoopEffectPlayEnd, onEndEffectPlayEnd;

  // Plays from the start. An action that is given replaces its event's listeners.
  void Init(float time, engine::Callback<> onPlayEnd = nullptr, engine::Callback<> onLoopEnd = nullptr);
  // `onLoopEnd` counts only together with `onPlayEnd`.
  void InitLua(float time, engine::Value self, LuaDelegate onPlayEnd = nullptr, LuaDelegate onLoopEnd = nullptr);
  // Cuts the loop short; the end part still plays.
  void ForceEnd() { loopEffectLifeTime = 0; }
  // Hides all parts and stops.
  void _Reset();

 protected:
  void OnWake() override;
  void OnFixedStep() override;

 private:
  void Enter(EffectQueueState stage, engine::Ref<engine::SceneObject> part);
  EffectQueueState GetState() const { return state; }
  void SetState(EffectQueueState value) { state = value; }

  DESCRIBED(EffectQueue)
};
