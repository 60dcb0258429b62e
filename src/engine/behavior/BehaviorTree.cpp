/*
 * Ticks the listed trees once a frame and carries out what is asked of them. Play, Pause and Stop
 * record the wish in mode_ and endIsDue_; Settle passes it on to the tasks, at once or, while
 * busy_ is set, after the running hook has returned. Load prepares variables and tasks on first
 * use.
 */
#include "engine/behavior/BehaviorTree.h"

#include "engine/base/types/Copier.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace {

// In the order in which they were first enabled.
std::vector<Ref<BehaviorTree>> trees;

}  // namespace

AT_STAGE(StartTrees, Stage::Engine) { Loop::Add(Loop::Phase::Behavior, &BehaviorTree::TickAll); }
AT_STAGE(ForgetTrees, Stage::EngineShutdown) { trees = {}; }

void BehaviorTree::TickAll() {
  std::erase_if(trees, [](const Ref<BehaviorTree>& tree) { return !tree; });
  // A tree that a task brings to life begins in the next frame, when its maker has set it up.
  for (size_t i = 0, count = trees.size(); i < count; ++i) {
    // Indexed and tested again, because a tick can make the list grow or destroy a later tree.
    if (BehaviorTree* tree = trees[i].Get()) tree->Tick();
  }
}

void BehaviorTree::OnEnable() {
  if (!std::exchange(listed_, true)) trees.emplace_back(this);
  if (mode_ == Mode::Stopped) mode_ = Mode::Enabled;
}

void BehaviorTree::Play() {
  SetEnabled(true);
  if (!Owner().ActiveInHierarchy()) return;
  mode_ = Mode::Playing;
  Settle();
}

void BehaviorTree::Pause() {
  if (mode_ == Mode::Stopped) return;
  mode_ = Mode::Paused;
  Settle();
}

void BehaviorTree::Stop() {
  mode_ = Mode::Stopped;
  // Kept apart from mode_, because a Play right after, as in Restart, sets Playing again and the
  // end would be lost.
  endIsDue_ = true;
  Settle();
}

void BehaviorTree::Restart() {
  Stop();
  Play();
}

void BehaviorTree::Settle() {
  if (busy_) return;
  busy_ = true;
  // OnEnd and OnPause may ask for more, and their nested calls return at busy_, so this repeats
  // until nothing is due. A Pause and a Play within one hook cancel out without an OnPause.
  while (endIsDue_ || tasksArePaused_ != IsPaused()) {
    if (std::exchange(endIsDue_, false)) {
      initialized_ = tasksArePaused_ = false;
      status_ = TaskStatus::Inactive;
      if (root_) root_->Abort();
      continue;
    }
    tasksArePaused_ = IsPaused();
    if (!root_) continue;
    root_->ForEach([this](BehaviorTask& task) {
      if (task.IsRunning()) Guard([&] { task.OnPause(tasksArePaused_); }, task.GetType().Name);
    });
  }
  busy_ = false;
}

void BehaviorTree::Tick() {
  if (mode_ == Mode::Enabled) mode_ = StartWhenEnabled ? Mode::Playing : Mode::Stopped;
  if (mode_ != Mode::Playing) return;
  Load();
  if (!root_) return;

  busy_ = true;
  if (!std::exchange(initialized_, true)) {
    root_->ForEach([](BehaviorTask& task) { Guard([&] { task.OnInit(); }, task.GetType().Name); });
  }
  status_ = root_->Tick();
  busy_ = false;

  // The root's Tick has already ended its tasks, so status_ can keep the final result; an end
  // through Settle would reset it to Inactive.
  if (status_ != TaskStatus::Running && !Repeats && !endIsDue_) {
    mode_ = Mode::Stopped;
    initialized_ = false;
  }
  Settle();
}

void BehaviorTree::Load() {
  if (std::exchange(loaded_, true)) return;
  if (Source) {
    for (const auto& [name, value] : Source->Variables) variables_.Declare(name, value);
  }
  // Declared second, so own values win: Speed 2.5 in the source and 4 here gives 4. Both come
  // before Attach, which binds fields to them.
  for (const auto& [name, value] : Variables) variables_.Declare(name, value);
  // The source's root is copied, since tasks keep their running state in themselves and other
  // trees may use the same asset.
  root_ = Root || !Source ? Root : DeepCopy(Source->Root);
  if (root_) root_->ForEach([this](BehaviorTask& task) { task.Attach(*this, variables_); });
}

bool BehaviorTree::HasVariable(const std::string& name) {
  Load();
  return variables_.Contains(name);
}

void BehaviorTree::SetVariable(const std::string& name, const Value& value) {
  Load();
  Guard([&] { variables_.Set(name, value); }, Owner().Name());
}

Value BehaviorTree::GetVariable(const std::string& name) {
  Load();
  Value value;
  Guard([&] { value = variables_.Get(name); }, Owner().Name());
  return value;
}

DESCRIBE(BehaviorTreeAsset) {
  type.Inherits<Asset>().Fields<&BehaviorTreeAsset::Variables, &BehaviorTreeAsset::Root>();
}

DESCRIBE(BehaviorTree) {
  using T = BehaviorTree;
  type.Inherits<Component>()
      .Fields<&T::Source, &T::Variables, &T::Root, &T::StartWhenEnabled, &T::Repeats>()
      .Properties<&T::IsPlaying, &T::IsPaused, &T::Status>()
      .Methods<&T::Play, &T::Pause, &T::Stop, &T::Restart, &T::HasVariable, &T::SetVariable, &T::GetVariable>();
}

}  // namespace engine
