#include "engine/scene/Component.h"

#include <unordered_map>

#include "engine/base/types/Describe.h"
#include "engine/scene/Search.h"
#include "engine/scene/loop/Hooks.h"

namespace engine {
namespace {

using detail::Hooks;

// Lives as long as its wait does, and is listed under its component meanwhile.
struct DelayedCall : Resumable {
  static std::unordered_multimap<int32_t, DelayedCall*>& Pending() {
    static auto& pending = *new std::unordered_multimap<int32_t, DelayedCall*>;
    return pending;
  }

  DelayedCall(Component& target, std::string_view method) : Target(target), Method(method) {
    Pending().emplace(target.InstanceId(), this);
  }
  ~DelayedCall() override {
    auto entry = Pending().equal_range(Target.InstanceId()).first;
    while (entry->second != this) ++entry;
    Pending().erase(entry);
  }

  void Resume() override {
    if (!Target || std::exchange(Over, true)) return;
    if (!Target->OnMessage(Method, {})) Log::Error("{0} has no method {1} to call", Target->GetType().Name, Method);
  }

  Ref<Component> Target;
  std::string Method;
  bool Over = false;
};

}  // namespace

void Component::SetEnabled(bool enabled) {
  if (std::exchange(enabled_, enabled) != enabled) Sync();
}

void Component::Sync() {
  const auto isActive = [this] { return !dying_ && owner_ && owner_->activeInHierarchy_; };
  if (!awake_ && isActive()) {
    awake_ = waking_ = true;
    Hooks::Call(*this, &Component::OnWake);
    waking_ = false;
  }
  const bool shouldRun = enabled_ && isActive();
  if (waking_ || std::exchange(running_, shouldRun) == shouldRun) return;
  shouldRun ? Hooks::Subscribe(*this) : Hooks::Unsubscribe(*this);
  Hooks::Call(*this, shouldRun ? &Component::OnEnable : &Component::OnDisable);
}

RoutineHandle Component::StartRoutine(Routine routine) {
  SceneObject& owner = Owner();
  if (dying_ || !owner.activeInHierarchy_) {
    Log::Error("{0} cannot start a routine: \"{1}\" is inactive", GetType().Name, owner.Path());
    return {};
  }
  // Ended routines are dropped only when the list would grow, which keeps a busy host's starts cheap.
  auto& routines = owner.routines_;
  if (routines.size() == routines.capacity()) {
    std::erase_if(routines, [](const auto& hosted) { return !hosted.Handle.IsRunning(); });
    routines.reserve(routines.size() * 2);
  }
  const RoutineHandle handle(std::move(routine));
  routines.push_back({this, handle});
  handle.RunFirstStep();
  return handle;
}

void Component::StopRoutines() {
  if (owner_) owner_->StopRoutines(*this);
}

void Component::CallLater(std::string_view method, float seconds) {
  Seconds(seconds).Suspend(std::make_shared<DelayedCall>(*this, method));
}

void Component::CancelCalls(std::string_view method) {
  for (auto [entry, end] = DelayedCall::Pending().equal_range(InstanceId()); entry != end; ++entry) {
    if (method.empty() || entry->second->Method == method) entry->second->Over = true;
  }
}

bool Component::HasPendingCall(std::string_view method) const {
  const auto [first, end] = DelayedCall::Pending().equal_range(InstanceId());
  return std::any_of(first, end,
                     [&](const auto& entry) { return !entry.second->Over && entry.second->Method == method; });
}

bool Component::OnMessage(std::string_view method, const Value& argument) {
  return CallByName(*this, method, argument);
}

void Component::Destroy(float delay) {
  if (!dying_) detail::Doom(*this, delay);
}

void Component::DestroyNow() {
  if (dying_ || Owner().dying_) return;
  if (this == &GetTransform()) return Log::Error("The transform of \"{0}\" goes only with its object", Owner().Path());
  Finish();
  if (!IsAlive()) return;  // a hook destroyed the whole object
  std::erase(Owner().components_, this);
  Release();
}

void Component::Finish() {
  // A disable hook that destroys the whole object comes here again, while the object is still there.
  dying_ = true;
  StopRoutines();
  Sync();
  if (awake_ && !std::exchange(finished_, true)) Hooks::Call(*this, &Component::OnDestroy);
}

void Component::Release() {
  Hooks::Unregister(*this);
  owner_ = nullptr;
  Retire();
}

DESCRIBE(Component) {
  type.Inherits<Object>()
      .Field<&Component::enabled_, &Component::SetEnabled>("Enabled")
      .Property<&Component::GetTransform>("Transform")
      .Properties<&Component::Owner, &Component::IsActiveAndEnabled>()
      .Methods<&Component::StopRoutines, &Component::CallLater, &Component::HasPendingCall, &Component::CancelCalls>()
      .Defaults({""})
      .Methods<&Component::DestroyNow, &Component::Destroy>()
      .Defaults({0.0f});
}

}  // namespace engine
