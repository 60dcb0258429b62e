#include "framework/game/effects/EffectQueue.h"

#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectOperations.h"

using namespace engine;

namespace {

constexpr float AutoPlaySeconds = 6;

void Replace(Signal<>& event, Callback<> listener) {
  if (!listener) return;
  event.Clear();
  event.Add(std::move(listener));
}

// Emptied first, so that a listener may play the effect again with new actions.
void FireOnce(Signal<>& event) { std::exchange(event, {})(); }

}  // namespace

void EffectQueue::OnWake() {
  _Reset();
  startToLoopTime = startEffectLifeTime - startEffectToTime;
  if (isAutoPlay) Init(AutoPlaySeconds);
}

void EffectQueue::Init(float time, Callback<> onPlayEnd, Callback<> onLoopEnd) {
  _Reset();
  loopEffectLifeTime = time;
  Enter(EffectQueueState::Start, startEffect);
  Replace(onEndEffectPlayEnd, std::move(onPlayEnd));
  Replace(onLoopEffectPlayEnd, std::move(onLoopEnd));
}

void EffectQueue::InitLua(float time, Value self, LuaDelegate onPlayEnd, LuaDelegate onLoopEnd) {
  const auto bound = [&](const LuaDelegate& function) {
    return onPlayEnd && function ? Callback<>(std::bind_front(function, self)) : nullptr;
  };
  Init(time, bound(onPlayEnd), bound(onLoopEnd));
}

void EffectQueue::_Reset() {
  state = EffectQueueState::Stop;
  for (const Ref<SceneObject>& part : {startEffect, loopEffect, endEffect}) part->SetActive(false);
}

void EffectQueue::Enter(EffectQueueState stage, Ref<SceneObject> part) {
  state = stage;
  timer = 0;
  ExtensionMethods::StartAllEffect(part);
}

void EffectQueue::OnFixedStep() {
  if (state == EffectQueueState::Stop) return;
  timer += Time::FixedStep;
  if (state == EffectQueueState::Start && timer > startEffectToTime) {
    Enter(EffectQueueState::Loop, loopEffect);
    if (startToLoopTime <= 0) startEffect->SetActive(false);
    FireOnce(onStartEffectPlayEnd);
  } else if (state == EffectQueueState::Loop) {
    if (startToLoopTime > 0 && timer > startToLoopTime) startEffect->SetActive(false);
    if (timer <= loopEffectLifeTime) return;
    loopEffect->SetActive(false);
    Enter(EffectQueueState::End, endEffect);
    FireOnce(onLoopEffectPlayEnd);
  } else if (state == EffectQueueState::End && timer > endEffectLifeTime) {
    // The start part is still there after a loop that was shorter than their overlap.
    _Reset();
    FireOnce(onEndEffectPlayEnd);
  }
}

DESCRIBE(EffectQueue) {
  using T = EffectQueue;
  type.Inherits<Component>()
      .Fields<&T::startEffect, &T::loopEffect, &T::endEffect, &T::startEffectToTime, &T::startEffectLifeTime,
              &T::endEffectLifeTime, &T::isAutoPlay>()
      .State<&T::loopEffectLifeTime, &T::startToLoopTime, &T::state, &T::timer, &T::onStartEffectPlayEnd,
             &T::onLoopEffectPlayEnd, &T::onEndEffectPlayEnd>()
      .Property<&T::GetState, &T::SetState>("_state")
      .Methods<&T::ForceEnd, &T::_Reset>();
  type.Methods<&T::Init>().Defaults({nullptr, nullptr});
  type.Methods<&T::InitLua>().Defaults({nullptr, nullptr});
}
