#pragma once
// The lists through which the loop reaches components, and which hooks a class has.
#include <algorithm>
#include <array>
#include <vector>

#include "engine/scene/Component.h"

namespace engine::detail {

enum class Hook { FixedStep, Frame, LateFrame, Start };

// What all components of one C++ class share.
struct ComponentClass {
  const std::type_info* Id;
  std::array<bool, 4> Overrides;  // by Hook
  bool IgnoresActivity;           // it has none of those hooks, and none for being enabled or disabled
  bool HeedsSetActive, WatchesRendering;
  bool IsCopyAware;
  int ExecutionOrder;
  std::vector<Component*> Instances;  // templates' too, in no order
};

class Hooks {
 public:
  // `sameClassAs` saves the look-up.
  static void Register(Component& component, const Component* sameClassAs = nullptr);
  static void Unregister(Component& component);
  static const std::vector<ComponentClass*>& Classes();
  // Moves a component that is not running to a twin of its class that has only the wanted hooks.
  static void Narrow(Component& component, std::array<bool, 4> wanted);

  // Records its object's activity in a component that has woken and has no hook for it. False for any other.
  static bool FollowQuietly(Component& component, bool active) {
    if (!component.class_->IgnoresActivity || !component.awake_ || component.waking_) return false;
    component.running_ = active && component.enabled_ && !component.dying_;
    return true;
  }
  // By a flag of ComponentClass: whether any of the components has that hook.
  static bool Any(const std::vector<Component*>& components, bool ComponentClass::*hasHook) {
    return std::ranges::any_of(components, [&](const Component* each) { return each->class_->*hasHook; });
  }
  static void TellCopied(Component& copy, const Component& original);
  static void Subscribe(Component& component);
  static void Unsubscribe(Component& component);
  // Starts the components that have not started yet, then calls the hook on all that are enabled.
  static void Run(Hook hook);

  // Calls a hook as a boundary for exceptions.
  static void Call(Component& component, void (Component::*hook)());
  static void SortByExecutionOrder(std::vector<Component*>& components);

 private:
  struct List;
  static List& ListOf(size_t hook);
  static ComponentClass& ClassOf(Component& component);
  static void RunStarts();
  template <void (Component::*Method)()>
  static void CallAll(const std::vector<Component*>& components);
};

}  // namespace engine::detail
