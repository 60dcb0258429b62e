#pragma once
// What tasks and routines have in common: whatever one of them can await, the other can too.
#include <coroutine>
#include <memory>

#include "engine/base/Object.h"

namespace engine {

// A suspended piece of work, as the thing it waits for sees it.
class Resumable {
 public:
  virtual ~Resumable() = default;
  // On the main thread. Does nothing when the work was stopped meanwhile.
  virtual void Resume() = 0;
};
using Continuation = std::shared_ptr<Resumable>;

// The base of awaitables. `Self::Suspend(Continuation)` arranges for one Resume, later and on the main thread.
template <class Self>
struct Awaitable {
  bool await_ready() const { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> waiting) {
    static_cast<Self*>(this)->Suspend(waiting.promise().ContinueAt(waiting));
  }
  void await_resume() const {}
};

namespace detail {

// A coroutine that is a method keeps its object's memory until it ends, also when the object is destroyed meanwhile.
struct OwnerPin {
  OwnerPin() = default;
  template <class First, class... Rest>
  explicit OwnerPin(First& first, Rest&...) {
    using Plain = std::remove_cvref_t<First>;
    if constexpr (std::is_convertible_v<Plain*, const Object*>) {
      Owner = Pin<const Object>(&first);
    } else if constexpr (requires { first.weak_from_this().lock(); }) {
      SharedOwner = first.weak_from_this().lock();
    }
  }

  Pin<const Object> Owner;
  std::shared_ptr<const void> SharedOwner;
};

}  // namespace detail
}  // namespace engine
