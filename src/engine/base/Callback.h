#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

// What tells one callback from another.
struct CallbackIdentity {
  const void* Function = nullptr;
  const void* Target = nullptr;
  int32_t OwnerId = 0;  // an object's memory is used again, its id is not

  bool operator==(const CallbackIdentity&) const = default;
};

namespace detail {
template <auto Method>
inline char methodTag;
}

template <class Signature>
class Function;

// A function that can be found again: two are equal when they mean the same method of the same target, or are copies
// of one lambda. Calling an empty one, or one whose owner is gone, does nothing and gives R's default.
template <class R, class... Parameters>
class Function<R(Parameters...)> {
 public:
  Function() = default;
  Function(std::nullptr_t) {}

  template <class F>
  requires(!std::same_as<F, Function> && std::is_invocable_r_v<R, F&, Parameters...>) Function(F function)
      : state_(std::make_shared<F>(std::move(function))) {
    identity_.Function = state_.get();
    if constexpr (std::is_pointer_v<F>) identity_.Function = reinterpret_cast<const void*>(function);
    call_ = [](const Function& self, Parameters... arguments) -> R {
      // The function may replace the very callback that it is called through.
      const std::shared_ptr<void> state = self.state_;
      return static_cast<R>((*static_cast<F*>(state.get()))(std::forward<Parameters>(arguments)...));
    };
  }

  // A lambda that is called only while `owner` lives: Callback<>(this, [this] { Close(); }).
  template <class F>
  Function(const Object* owner, F function) : Function(std::move(function)) {
    owner_ = owner;
  }

  // A function that brings its own identity, such as a script's.
  template <class F>
  Function(CallbackIdentity identity, F function) : Function(std::move(function)) {
    identity_ = identity;
  }

  // See On<>().
  template <auto Method, class T>
  static Function OfMethod(T* target) {
    Function function;
    if constexpr (std::derived_from<T, Object>) function.owner_ = target;
    function.target_ = const_cast<std::remove_const_t<T>*>(target);
    function.identity_ = {&detail::methodTag<Method>, target, function.owner_.InstanceId()};
    function.call_ = [](const Function& self, Parameters... arguments) -> R {
      return static_cast<R>((static_cast<T*>(self.target_)->*Method)(std::forward<Parameters>(arguments)...));
    };
    return function;
  }

  explicit operator bool() const { return call_ != nullptr; }
  // For any thread, unlike the question whether that owner lives.
  bool HasOwner() const { return owner_.InstanceId() != 0; }
  bool OwnerIsGone() const { return owner_.WasDestroyed(); }
  const CallbackIdentity& Identity() const { return identity_; }
  bool operator==(const Function& other) const { return identity_ == other.identity_; }

  R operator()(Parameters... arguments) const {
    if (!call_ || OwnerIsGone()) return R();
    return call_(*this, std::forward<Parameters>(arguments)...);
  }

 private:
  R (*call_)(const Function&, Parameters...) = nullptr;
  void* target_ = nullptr;
  std::shared_ptr<void> state_;
  CallbackIdentity identity_;
  Ref<const Object> owner_;
};

template <class... Parameters>
using Callback = Function<void(Parameters...)>;

namespace detail {
template <class R, class C, class... Parameters, bool Safe>
std::pair<Function<R(Parameters...)>, C*> Shape(R (C::*)(Parameters...) noexcept(Safe));
template <class R, class C, class... Parameters, bool Safe>
std::pair<Function<R(Parameters...)>, const C*> Shape(R (C::*)(Parameters...) const noexcept(Safe));
}  // namespace detail

// On<&HpBar::OnDamage>(this). A target that is not an Object must outlive the callback or take it back.
template <auto Method, class T>
auto On(T* target) {
  using Shape = decltype(detail::Shape(Method));
  using Class = std::remove_pointer_t<typename Shape::second_type>;
  // Going through the declaring class makes the callback equal whichever subclass asks for it.
  if constexpr (std::derived_from<Class, Object> || !std::derived_from<T, Object>) {
    return Shape::first_type::template OfMethod<Method, Class>(target);
  } else {
    return Shape::first_type::template OfMethod<Method, T>(target);
  }
}

// Many callbacks, called in the order they were added. A call goes to those that were there when it began, so they may
// add and remove callbacks, themselves included. An exception ends the call.
template <class... Parameters>
class Signal {
 public:
  using Listener = Callback<Parameters...>;

  // False when it is empty or there already.
  bool Add(Listener listener) {
    if (!listener || Contains(listener)) return false;
    Editable().push_back(std::move(listener));
    return true;
  }
  bool Remove(const Listener& listener) {
    if (!Contains(listener)) return false;
    const CallbackIdentity identity = listener.Identity();
    std::erase_if(Editable(), [&](const Listener& other) { return other.Identity() == identity; });
    return true;
  }
  void Clear() { listeners_.reset(); }

  bool Contains(const Listener& listener) const {
    return listeners_ && std::find(listeners_->begin(), listeners_->end(), listener) != listeners_->end();
  }
  size_t Count() const { return listeners_ ? listeners_->size() : 0; }
  bool IsEmpty() const { return Count() == 0; }
  // The listeners of this moment; none when there never were any.
  std::shared_ptr<const std::vector<Listener>> Snapshot() const { return listeners_; }

  void operator()(Parameters... arguments) const {
    if (const auto listeners = listeners_) {
      for (const Listener& listener : *listeners) listener(arguments...);
    }
  }

 private:
  std::vector<Listener>& Editable() {
    if (!listeners_) {
      listeners_ = std::make_shared<std::vector<Listener>>();
    } else if (listeners_.use_count() > 1) {
      listeners_ = std::make_shared<std::vector<Listener>>(*listeners_);
    }
    std::erase_if(*listeners_, [](const Listener& listener) { return listener.OwnerIsGone(); });
    return *listeners_;
  }

  std::shared_ptr<std::vector<Listener>> listeners_;
};

}  // namespace engine
