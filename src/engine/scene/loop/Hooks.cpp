/*
 * Finds out once per C++ class which hooks its components override, so that a frame calls just the
 * components that have something to do. Register ties a component to its class record; Subscribe
 * and Unsubscribe then put it on and take it off one list per stepped hook, by the flags in that
 * record. Run first starts what is waiting to start, then tidies the list of its hook and walks it
 * by execution order.
 */
#include "engine/scene/loop/Hooks.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <typeindex>
#include <unordered_map>

#include "engine/scene/CopyAware.h"

namespace engine::detail {
namespace {

constexpr size_t SteppedHooks = 3;

std::vector<ComponentClass*>& classes = *new std::vector<ComponentClass*>;
std::vector<Ref<Component>> unstarted;

// The function that a virtual call would reach. In the platform's C++ ABI, a pointer to a virtual method holds its
// offset in the class's table (plus one on x86).
template <class Hook>
const void* Implementation(const Component& component, Hook hook) {
  // Both copies take only the first word: of the method pointer its offset, of the object its
  // table pointer. The division also drops the plus one: with 8-byte pointers, 17 gives slot 2.
  uintptr_t offset;
  std::memcpy(&offset, &hook, sizeof offset);
  const void* const* table;
  std::memcpy(&table, static_cast<const void*>(&component), sizeof table);
  return table[offset / sizeof(void*)];
}

void Report(const Component& component) {
  const SceneObject* owner = component.OwnerIfAny();
  Log::Exception(std::current_exception(),
                 Format("in {0} of \"{1}\"", component.GetType().Name, owner ? owner->Path() : ""));
}

}  // namespace

// Leaving makes a hole and joining appends, so both are cheap and safe during a pass; the next pass tidies up.
struct Hooks::List {
  std::vector<Component*> Components;
  bool HasHoles = false;
  bool IsSorted = true;
  int HighestOrder = INT32_MIN;
};

Hooks::List& Hooks::ListOf(size_t hook) {
  static std::array<List, SteppedHooks> lists;
  return lists[hook];
}

ComponentClass& Hooks::ClassOf(Component& component) {
  static auto& known = *new std::unordered_map<std::type_index, ComponentClass>;
  const auto [entry, isNew] = known.try_emplace(typeid(component));
  ComponentClass& found = entry->second;
  if (isNew) {
    static const Component& plain = *new Component;
    // Must stand in the order of Hook, whose values index Overrides.
    constexpr std::array Methods = {&Component::OnFixedStep, &Component::OnFrame, &Component::OnLateFrame,
                                    &Component::OnStart};
    const auto overrides = [&](auto hook) { return Implementation(component, hook) != Implementation(plain, hook); };
    std::ranges::transform(Methods, found.Overrides.begin(), overrides);
    found.IgnoresActivity = std::ranges::none_of(Methods, overrides) && !overrides(&Component::OnEnable) &&
                            !overrides(&Component::OnDisable);
    found.HeedsSetActive = overrides(&Component::OnSetActive);
    found.WatchesRendering = overrides(&Component::OnWillRender);
    found.IsCopyAware = dynamic_cast<CopyAware*>(&component) != nullptr;
    found.Id = &typeid(component);
    found.ExecutionOrder = component.GetType().ExecutionOrder;
    classes.push_back(&found);
  }
  return found;
}

const std::vector<ComponentClass*>& Hooks::Classes() { return classes; }

void Hooks::Register(Component& component, const Component* sameClassAs) {
  // A twin made by Narrow keeps its class's Id, so a component registered after a narrowed one
  // joins the same twin.
  component.class_ =
      sameClassAs && sameClassAs->class_->Id == &typeid(component) ? sameClassAs->class_ : &ClassOf(component);
  component.instanceIndex_ = static_cast<uint32_t>(component.class_->Instances.size());
  component.class_->Instances.push_back(&component);
}

void Hooks::Unregister(Component& component) {
  std::vector<Component*>& instances = component.class_->Instances;
  // The last instance fills the gap, so leaving costs the same at any size: with four, removing
  // index 1 moves index 3 there. If the component is itself the last, both writes change nothing.
  instances.back()->instanceIndex_ = component.instanceIndex_;
  instances[component.instanceIndex_] = instances.back();
  instances.pop_back();
}

void Hooks::Narrow(Component& component, std::array<bool, 4> wanted) {
  if (component.dying_ || !component.IsAlive()) return;
  // A running component may stand in lists chosen by its present flags; with other flags,
  // Unsubscribe would miss some of them.
  if (component.running_) throw std::logic_error("a component chooses its steps when it wakes");
  static auto& twins = *new std::map<std::pair<const ComponentClass*, std::array<bool, 4>>, ComponentClass>;
  const ComponentClass& whole = ClassOf(component);
  // Keyed by the whole class, not the present twin, so a second narrowing may bring back hooks
  // that the first took away.
  const auto [entry, isNew] = twins.try_emplace({&whole, wanted});
  ComponentClass& twin = entry->second;
  if (isNew) {
    twin = whole;
    twin.Instances.clear();
    // Wanting a hook adds none: overrides {1, 1, 0, 1} with wanted {0, 1, 1, 1} give {0, 1, 0, 1}.
    std::ranges::transform(whole.Overrides, wanted, twin.Overrides.begin(), std::logical_and());
    classes.push_back(&twin);
  }
  Unregister(component);
  component.class_ = &twin;
  Register(component, &component);
}

void Hooks::Subscribe(Component& component) {
  const ComponentClass& shared = *component.class_;
  if (shared.Overrides[static_cast<size_t>(Hook::Start)] && !component.started_) unstarted.emplace_back(component);
  for (size_t hook = 0; hook < SteppedHooks; ++hook) {
    if (!shared.Overrides[hook]) continue;
    List& list = ListOf(hook);
    component.hookIndex_[hook] = static_cast<uint32_t>(list.Components.size());
    list.Components.push_back(&component);
    // After orders 0 and 5, a component of order 3 clears the flag, and the next Run sorts.
    list.IsSorted = list.IsSorted && shared.ExecutionOrder >= list.HighestOrder;
    list.HighestOrder = std::max(list.HighestOrder, shared.ExecutionOrder);
  }
}

void Hooks::Unsubscribe(Component& component) {
  for (size_t hook = 0; hook < SteppedHooks; ++hook) {
    if (!component.class_->Overrides[hook]) continue;
    List& list = ListOf(hook);
    // Erasing would shift the later components and make their stored indices wrong.
    list.Components[component.hookIndex_[hook]] = nullptr;
    list.HasHoles = true;
  }
}

void Hooks::TellCopied(Component& copy, const Component& original) {
  if (copy.class_->IsCopyAware) dynamic_cast<CopyAware&>(copy).OnCopied(original);
}

void Hooks::SortByExecutionOrder(std::vector<Component*>& components) {
  const auto order = [](const Component* component) { return component->class_->ExecutionOrder; };
  if (!std::ranges::is_sorted(components, {}, order)) std::ranges::stable_sort(components, {}, order);
}

void Hooks::Call(Component& component, void (Component::*hook)()) {
  try {
    (component.*hook)();
  } catch (...) {
    Report(component);
  }
}

void Hooks::RunStarts() {
  // An OnStart may bring in more components; the loop goes on until none is queued, so they start
  // before the hook runs.
  while (!unstarted.empty()) {
    std::vector<Component*> batch;
    for (const Ref<Component>& component : std::exchange(unstarted, {})) {
      if (component) batch.push_back(component.Get());
    }
    SortByExecutionOrder(batch);
    for (Component* component : batch) {
      // One that was disabled meanwhile stays unstarted, and its next Subscribe queues it again.
      // One queued twice starts once, as the flag is set before the call.
      if (component->running_ && !std::exchange(component->started_, true)) Call(*component, &Component::OnStart);
    }
  }
}

// Those that join during the pass wait for the next one.
template <void (Component::*Method)()>
void Hooks::CallAll(const std::vector<Component*>& components) {
  // By index, since a hook that subscribes a component may make the vector move its storage.
  for (size_t i = 0, count = components.size(); i < count; ++i) {
    Component* component = components[i];
    if (!component) [[unlikely]]
      continue;
    try {
      (component->*Method)();
    } catch (...) {
      Report(*component);
    }
  }
}

void Hooks::Run(Hook hook) {
  RunStarts();
  const auto index = static_cast<size_t>(hook);
  List& list = ListOf(index);
  if (list.HasHoles || !list.IsSorted) {
    // The holes go first, because sorting reads each component's class.
    std::erase(list.Components, nullptr);
    if (!list.IsSorted) SortByExecutionOrder(list.Components);
    for (uint32_t i = 0; Component * component : list.Components) component->hookIndex_[index] = i++;
    list.HasHoles = false;
    list.IsSorted = true;
    // Taken anew, or the order of a component that has left could mark later ones as unsorted.
    list.HighestOrder = list.Components.empty() ? INT32_MIN : list.Components.back()->class_->ExecutionOrder;
  }
  switch (hook) {
    case Hook::FixedStep:
      return CallAll<&Component::OnFixedStep>(list.Components);
    case Hook::Frame:
      return CallAll<&Component::OnFrame>(list.Components);
    default:
      return CallAll<&Component::OnLateFrame>(list.Components);
  }
}

}  // namespace engine::detail
