#pragma once
#include "engine/base/Log.h"
#include "engine/base/types/Value.h"

namespace engine {

// A call that a layout binds to an event: a method by name, with the event's values or with a fixed argument.
struct BoundCall {
  Ref<Object> Target;
  std::string Method;
  Value Argument;

  // Does nothing once the target is gone.
  void Run(std::span<const Value> eventArguments) const;

  DESCRIBED(BoundCall)
};

// A component's event with two lists of listeners: those bound in the layout, which stay and are copied with a
// template, and those that code adds. Each listener is a boundary for exceptions.
template <class... Parameters>
class BindableEvent {
 public:
  using Listener = Callback<Parameters...>;

  std::vector<BoundCall> Bound;

  bool Add(Listener listener) { return added_.Add(std::move(listener)); }
  bool Remove(const Listener& listener) { return added_.Remove(listener); }
  // Removes what code added.
  void Clear() { added_.Clear(); }
  bool IsEmpty() const { return Bound.empty() && added_.IsEmpty(); }

  void operator()(Parameters... arguments) const {
    const auto listeners = added_.Snapshot();
    if (!Bound.empty()) {
      const Args values{Value::Copy(TypeOf<std::remove_cvref_t<Parameters>>(), &arguments)...};
      for (const auto calls = Bound; const BoundCall& call : calls) Guard([&] { call.Run(values); });
    }
    if (!listeners) return;
    for (const Listener& listener : *listeners) Guard([&] { listener(arguments...); });
  }

 private:
  Signal<Parameters...> added_;
};

}  // namespace engine
