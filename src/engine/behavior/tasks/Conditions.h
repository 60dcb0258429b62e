#pragma once
#include "engine/behavior/BehaviorTask.h"

namespace engine::Tasks {

class IsTrue : public ConditionalTask {
 public:
  SharedBool Flag;

 protected:
  TaskStatus OnTick() override { return SucceedIf(*Flag); }

  DESCRIBED(IsTrue)
};

class IsLess : public ConditionalTask {
 public:
  SharedFloat Number;
  SharedFloat Than;

 protected:
  TaskStatus OnTick() override { return SucceedIf(*Number < *Than); }

  DESCRIBED(IsLess)
};

// Whether the object exists and is active.
class HasObject : public ConditionalTask {
 public:
  SharedObject Object;

 protected:
  TaskStatus OnTick() override { return SucceedIf(*Object && (*Object)->ActiveInHierarchy()); }

  DESCRIBED(HasObject)
};

// Draws once for each entry, so by default it aborts nothing.
class Chance : public ConditionalTask {
 public:
  SharedFloat Probability = 0.5f;

  Chance() { Aborts = AbortMode::None; }

 protected:
  TaskStatus OnTick() override;

  DESCRIBED(Chance)
};

}  // namespace engine::Tasks
