/*
 * Takes tasks through start, tick and end. Tick lets Probe call the hooks, and Abort closes the
 * branch once the result is not Running. The walks down the tree mark the tasks on their way, so a
 * task placed below itself is turned back. Attach has to come first, because Tree() casts the host
 * that it sets.
 */
#include "engine/behavior/BehaviorTask.h"

#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"

namespace engine {
namespace {

// The shared fields in a value: itself, or those of its fields and items.
void BindFields(const TypeInfo& type, void* value, TreeVariables& variables, const std::string& where) {
  if (type.Kind == Kind::List && type.Element->Kind == Kind::Record) {
    for (size_t i = 0; i < type.List->Size(value); ++i) {
      BindFields(*type.Element, type.List->At(value, i), variables, where);
    }
  } else if (type.Kind != Kind::Record) {
    return;
  } else if (void* shared = type.CastTo(TypeOf<SharedField>(), value)) {
    // Guarded one by one, so a field that names an unknown variable is logged and the fields after
    // it still bind.
    Guard([&] { static_cast<SharedField*>(shared)->Bind(variables); }, where);
  } else {
    for (const FieldInfo& field : type.Fields) BindFields(*field.Type, field.At(value), variables, where);
  }
}

}  // namespace

BehaviorTree& BehaviorTask::Tree() const { return static_cast<BehaviorTree&>(Host()); }

TaskStatus BehaviorTask::Tick() {
  const Passage passage(*this, Walk::Tick);
  if (passage.IsCircle) {
    Log::Error("a {0} task contains itself", GetType().Name);
    return TaskStatus::Failure;
  }
  const TaskStatus status = Probe();
  if (status != TaskStatus::Running) Abort();
  return result_ = status;
}

// A hook may pause, stop or destroy the tree. Then nothing more is called, and the branch reports that it goes on.
TaskStatus BehaviorTask::Probe() {
  const auto mayGoOn = [this] { return HasHost() && Tree().MayGoOn(); };
  TaskStatus status = TaskStatus::Running;
  const bool sound = Guard(
      [&] {
        if (!running_ && mayGoOn()) {
          // Set before OnStart, so that when OnStart throws, the Abort in Tick still calls OnEnd.
          running_ = true;
          ForgetResults();
          OnStart();
        }
        if (mayGoOn()) status = OnTick();
      },
      GetType().Name);
  return sound ? status : TaskStatus::Failure;
}

void BehaviorTask::ForgetResults() {
  ForEach([](BehaviorTask& task) { task.result_ = TaskStatus::Running; });
}

void BehaviorTask::Abort() {
  const Passage passage(*this, Walk::Abort);
  if (passage.IsCircle) return;
  for (const auto& branch : Branches()) {
    if (branch) branch->Abort();
  }
  // Cleared before OnEnd, so a second Abort finds nothing to end.
  if (std::exchange(running_, false)) Guard([this] { OnEnd(); }, GetType().Name);
}

void BehaviorTask::ForEach(const std::function<void(BehaviorTask&)>& visit) {
  // The mark lasts only while the walk is below this task, so one that hangs under two parents is
  // visited twice.
  const Passage passage(*this, Walk::Visit);
  if (passage.IsCircle) return;
  visit(*this);
  for (const auto& branch : Branches()) {
    if (branch) branch->ForEach(visit);
  }
}

void BehaviorTask::Attach(BehaviorTree& tree, TreeVariables& variables) {
  SetHost(tree);
  const Instance self = TypeOf<BehaviorTask>().Resolve(this);
  BindFields(*self.Type, self.Address, variables, self.Type->Name);
}

TaskStatus ConditionalTask::Foresee(AbortMode mode) {
  // With Aborts at Self, a Self query probes and a LowerPriority query repeats the last result.
  // What Probe returns is not stored, so LastResult keeps what the last Tick gave.
  return Aborts == mode || Aborts == AbortMode::Both ? Probe() : LastResult();
}

DESCRIBE(BehaviorTask) { type.Properties<&BehaviorTask::Tree, &BehaviorTask::IsRunning>(); }

DESCRIBE(ActionTask) { type.Inherits<BehaviorTask>(); }

DESCRIBE(ConditionalTask) { type.Inherits<BehaviorTask>().Fields<&ConditionalTask::Aborts>(); }

}  // namespace engine
