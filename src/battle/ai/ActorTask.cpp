/*
 * Gives tasks cached access to their object's components, and gives actions a run with a clear
 * start and end. A run goes through OnStart, which resets it and calls Begin, then OnTick, which
 * calls Step, and at last OnEnd. Callbacks may set the result between ticks, and the next Step
 * reports it. A run number tells late callbacks that their run is over.
 */
#include "battle/ai/ActorTask.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "engine/base/types/Describe.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

template <class Kind>
Ref<Actor> OnActor<Kind>::OwnActor() const {
  // Only a found actor is remembered; while there is none, each call searches again.
  if (!actor_) actor_ = this->template GetComponent<Actor>();
  return actor_;
}

template <class Kind>
Ref<AIActor> OnActor<Kind>::Monster() const {
  return OwnActor().template As<AIActor>();
}

template <class Kind>
Ref<PlayerActor> OnActor<Kind>::Mecha() const {
  return OwnActor().template As<PlayerActor>();
}

template <class Kind>
MoveComponent& OnActor<Kind>::Mover() const {
  if (!mover_) mover_ = this->Owner().template GetOrAddComponent<MoveComponent>();
  return *mover_;
}

template <class Kind>
Vector3 OnActor<Kind>::FlatDirectionTo(Vector3 point) const {
  return (point - Position()).WithY(0).Normalized();
}

template <class Kind>
float OnActor<Kind>::FlatDistanceTo(Vector3 point) const {
  return (point - Position()).WithY(0).Magnitude();
}

// The members are defined in this source file, so each base must be instantiated here; another one
// would not link without its own line.
template class OnActor<ActionTask>;
template class OnActor<ConditionalTask>;

Callback<> ActorTask::SucceedWhenCalled() {
  KeepRunning();
  return InThisRun([this] { Succeed(); });
}

void ActorTask::SucceedAfter(float seconds) {
  KeepRunning();
  After(seconds, [this] { Succeed(); });
}

// The number is copied when the callback is made. One made in run 3 finds 4 after OnEnd, and does
// nothing.
Callback<> ActorTask::InThisRun(Callback<> action) {
  return Guarded([this, run = run_, action = std::move(action)] {
    if (run == run_) action();
  });
}

void ActorTask::After(float seconds, Callback<> action) {
  ThisRun.Keep(GameHelper::Wait(seconds, Guarded([action = std::move(action)] { action(); })));
}

void ActorTask::OnStart() {
  // The reset comes before Begin, which may already set the result to running or failed.
  result_ = TaskStatus::Success;
  elapsed_ = 0;
  Begin();
}

TaskStatus ActorTask::OnTick() {
  if (result_ == TaskStatus::Failure) return result_;
  elapsed_ += Time::Delta();
  return Step();
}

void ActorTask::OnEnd() {
  // The number rises before End, so callbacks that End sets off, for instance by stopping a tween,
  // no longer count.
  ++run_;
  Guard([this] { End(); }, GetType().Name);
  ThisRun.Release();
}

DESCRIBE(ActorCondition) { type.Inherits<ConditionalTask>(); }
DESCRIBE(ActorTask) { type.Inherits<ActionTask>(); }
