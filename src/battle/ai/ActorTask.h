#pragma once
// What the game's tasks have in common. One that waits for something:
//
//   class Roar : public ActorTask {
//    public:
//     engine::SharedFloat time = 1;
//
//    protected:
//     void Begin() override {
//       if (!Monster()) return Fail();
//       ThisRun.Listen(On<&Roar::OnHit>(this));
//       SucceedAfter(*time);
//     }
//     ...
//   };
//   DESCRIBE(Roar) { type.Inherits<ActorTask>().Fields<&Roar::time>(); }
#include "engine/behavior/BehaviorTask.h"
#include "framework/core/Holdings.h"

class AIActor;
class Actor;
class MoveComponent;
class PlayerActor;

// A task's ways to the components of the tree's own object. They cost no search once they have found theirs.
template <class Kind>
class OnActor : public Kind {
 protected:
  // Each is none when the object has no such actor.
  engine::Ref<Actor> OwnActor() const;
  engine::Ref<AIActor> Monster() const;
  engine::Ref<PlayerActor> Mecha() const;
  // Added when it is missing.
  MoveComponent& Mover() const;

  engine::Vector3 Position() const { return this->GetTransform().Position(); }
  // The unit direction along the floor; zero for a point straight above or below.
  engine::Vector3 FlatDirectionTo(engine::Vector3 point) const;
  float FlatDistanceTo(engine::Vector3 point) const;
  // That object, or the tree's own when the field holds none.
  engine::SceneObject& OrOwner(const engine::SharedObject& object) const { return *object ? **object : this->Owner(); }

 private:
  mutable engine::Ref<Actor> actor_;
  mutable engine::Ref<MoveComponent> mover_;
};

// A conditional with the runtime's own hooks.
class ActorCondition : public OnActor<engine::ConditionalTask> {
  DESCRIBED(ActorCondition)
};

// An action. A run lasts from the tree's entering to its leaving, and nothing of one run can decide the next.
class ActorTask : public OnActor<engine::ActionTask> {
 protected:
  virtual void Begin() {}
  // Each tick, unless the run has failed already.
  virtual engine::TaskStatus Step() { return Result(); }
  // Also when it is aborted. ThisRun is released afterwards.
  virtual void End() {}

  // Each run begins with Success, so a task that only has a Begin ends on its first tick.
  engine::TaskStatus Result() const { return result_; }
  void KeepRunning() { result_ = engine::TaskStatus::Running; }
  void Succeed() { result_ = engine::TaskStatus::Success; }
  void Fail() { result_ = engine::TaskStatus::Failure; }
  // Keeps it running, and gives the callback that lets this run succeed: for a tween's or a move's end.
  engine::Callback<> SucceedWhenCalled();
  // Keeps it running for that much game time.
  void SucceedAfter(float seconds);

  // A callback that does nothing once this run has ended. What must happen in any case is Guarded instead.
  engine::Callback<> InThisRun(engine::Callback<> action);
  // A wait that ends with this run. Without a positive delay the action runs inside the call.
  void After(float seconds, engine::Callback<> action);

  // The frame times of this run's ticks, the present one included.
  float Elapsed() const { return elapsed_; }
  // Success once Elapsed is strictly greater.
  engine::TaskStatus RunFor(float seconds) const { return RunUntil(elapsed_ > seconds); }
  static engine::TaskStatus RunUntil(bool isDone) {
    return isDone ? engine::TaskStatus::Success : engine::TaskStatus::Running;
  }

  Holdings ThisRun;

 private:
  void OnStart() final;
  engine::TaskStatus OnTick() final;
  void OnEnd() final;

  engine::TaskStatus result_ = engine::TaskStatus::Success;
  float elapsed_ = 0;
  uint32_t run_ = 0;

  DESCRIBED(ActorTask)
};
