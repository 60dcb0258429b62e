#pragma once
#include "engine/assets/Asset.h"
#include "engine/behavior/BehaviorTask.h"
#include "engine/behavior/TreeVariables.h"

namespace engine {

// A tree that several objects use. Each runs a copy of its own.
class BehaviorTreeAsset : public Asset {
 public:
  Dictionary<std::string, Value> Variables;
  Shared<BehaviorTask> Root;

  DESCRIBED(BehaviorTreeAsset)
};

// Ticks a tree of tasks once a frame, after the frame hooks. The tasks in tasks/ serve every tree.
//
//   - BehaviorTree:
//       Variables: {Target: null, Speed: 2.5, Muzzles: [{SceneObject: ./Left}, {SceneObject: ./Right}]}
//       Root:
//         Class: Selector
//         Children:
//           - {Class: Sequence, Children: [{Class: HasObject, Object: $Target}, {Class: Chase, Speed: $Speed}]}
//           - {Class: Wait, Seconds: 1}
class BehaviorTree : public Component {
 public:
  // These three are read once, when the tree first runs or a variable is first used.
  Ref<BehaviorTreeAsset> Source;
  Dictionary<std::string, Value> Variables;  // first values, over those of the source
  Shared<BehaviorTask> Root;                 // in place of the source's

  bool StartWhenEnabled = true;  // looked at in the first tick after enabling
  bool Repeats = true;           // begins again in the frame after the root's result

  // A task may call these four on its own tree: they take effect when its hook returns.
  // Resumes a paused tree, or starts a stopped one from its root. Enables the component; an inactive object stays
  // still.
  void Play();
  // The running tasks stay as they are.
  void Pause();
  // Ends the running tasks, as disabling does. Variables keep their values.
  void Stop();
  void Restart();

  bool IsPlaying() const { return mode_ == Mode::Playing || (mode_ == Mode::Enabled && StartWhenEnabled); }
  bool IsPaused() const { return mode_ == Mode::Paused; }
  // What the root reported last; Inactive before the first tick and after Stop.
  TaskStatus Status() const { return status_; }

  // An unknown name, or a value of the wrong type, is logged and changes nothing.
  bool HasVariable(const std::string& name);
  void SetVariable(const std::string& name, const Value& value);
  Value GetVariable(const std::string& name);
  // Numbers convert; anything else that is no T throws InvalidCast.
  template <class T>
  T Get(const std::string& name) {
    T result{};
    const Value value = GetVariable(name);
    if (!value.ConvertTo(TypeOf<T>(), &result)) throw InvalidCast(value.Type(), TypeOf<T>());
    return result;
  }

  // The loop's side.
  static void TickAll();

 protected:
  void OnEnable() override;
  void OnDisable() override { Stop(); }

 private:
  friend class BehaviorTask;

  enum class Mode { Stopped, Enabled, Playing, Paused };

  void Load();
  void Tick();
  // Tells the tasks what was asked for, unless one of their hooks is running.
  void Settle();
  bool MayGoOn() const { return mode_ == Mode::Playing && !endIsDue_; }

  Shared<BehaviorTask> root_;
  TreeVariables variables_;
  Mode mode_ = Mode::Stopped;
  TaskStatus status_ = TaskStatus::Inactive;
  bool loaded_ = false;
  bool listed_ = false;
  bool initialized_ = false;
  bool tasksArePaused_ = false;
  bool endIsDue_ = false;
  bool busy_ = false;

  DESCRIBED(BehaviorTree)
};

}  // namespace engine
