#pragma once
// Values that may be absent and whose use, when they are, is an exception and not a crash.
#include <concepts>
#include <memory>
#include <optional>
#include <stdexcept>

namespace engine {

struct AbsentValue : std::runtime_error {
  AbsentValue() : std::runtime_error("value is absent") {}
};

// A record, list or map that several owners share.
template <class T>
class Shared : public std::shared_ptr<T> {
 public:
  using std::shared_ptr<T>::shared_ptr;
  Shared(std::shared_ptr<T> pointer) : std::shared_ptr<T>(std::move(pointer)) {}

  T* operator->() const { return this->get() ? this->get() : throw AbsentValue(); }
  T& operator*() const { return *operator->(); }

  // The value, made first when it is absent.
  T& Ensure() {
    if (!*this) *this = std::make_shared<T>();
    return *this->get();
  }
};

// Share(Armor{.Id = 7})
template <class T>
Shared<T> Share(T value) {
  return std::make_shared<T>(std::move(value));
}

template <class T>
class Optional : public std::optional<T> {
 public:
  using std::optional<T>::optional;
  Optional(std::optional<T> value) : std::optional<T>(std::move(value)) {}

  T& operator*() { return this->has_value() ? this->value() : throw AbsentValue(); }
  const T& operator*() const { return this->has_value() ? this->value() : throw AbsentValue(); }
  T* operator->() { return &**this; }
  const T* operator->() const { return &**this; }

  // Only for its own kind: comparing with a plain value is std::optional's.
  template <std::same_as<Optional> Other>
  bool operator==(const Other& other) const {
    return this->has_value() == other.has_value() && (!other.has_value() || **this == *other);
  }
};

}  // namespace engine
