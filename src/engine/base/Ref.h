#pragma once
#include <concepts>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/base/Object.h"

namespace engine {

struct MissingObject : std::runtime_error {
  explicit MissingObject(const std::string& className) : std::runtime_error(className + " is missing or destroyed") {}
};

namespace detail {

[[noreturn]] void ThrowMissingObject(const char* signature);

// The signature spells out T, also one that is only declared.
template <class T>
[[noreturn, gnu::cold, gnu::noinline]] void ThrowMissing() {
  ThrowMissingObject(__PRETTY_FUNCTION__);
}

// The layout that all Refs share, for code that works from descriptions.
struct RefData {
  void* Pointer = nullptr;
  uint32_t Slot = 0;
  int32_t Id = 0;

  void* Get() const { return livingIds[Slot] == Id ? Pointer : nullptr; }
  Object* GetObject() const { return Get() ? livingObjects[Slot] : nullptr; }
};

}  // namespace detail

// Refers to an object, or to an interface of one, and tests false once the object is gone.
// T may be a class that is only declared.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}

  template <class U>
  requires std::convertible_to<U*, T*> Ref(U* object) {
    const Object* base = nullptr;
    if constexpr (std::derived_from<U, Object>) {
      base = object;
    } else {
      base = dynamic_cast<const Object*>(object);
    }
    if (base) data_ = {Erase(object), base->slot_, base->id_};
  }

  template <class U>
  requires std::convertible_to<U*, T*> Ref(U& object) : Ref(&object) {}

  template <class U>
  requires std::convertible_to<U*, T*> Ref(const Ref<U>& other)
      : data_{Erase(other.Get()), other.data_.Slot, other.data_.Id} {}

  explicit operator bool() const { return data_.Get() != nullptr; }
  T* Get() const { return static_cast<T*>(data_.Get()); }
  // Throws MissingObject when empty.
  T* operator->() const {
    T* object = Get();
    if (!object) [[unlikely]]
      detail::ThrowMissing<T>();
    return object;
  }
  T& operator*() const { return *operator->(); }

  // The same object as another class or interface; empty when it is not one.
  template <class U>
  Ref<U> As() const {
    return dynamic_cast<U*>(data_.GetObject());
  }

  // The object's instance id, also after it is gone; 0 when this Ref never had an object.
  int32_t InstanceId() const { return data_.Id; }
  bool WasDestroyed() const { return data_.Id != 0 && !*this; }

  // Two Refs are equal when they mean the same object, living or not, so a Ref stays a sound map key.
  template <class U>
  bool operator==(const Ref<U>& other) const {
    return data_.Id == other.data_.Id;
  }
  bool operator==(const T* object) const { return Get() == object; }
  bool operator==(std::nullptr_t) const { return !*this; }
  bool operator<(const Ref& other) const { return data_.Id < other.data_.Id; }

 private:
  template <class>
  friend class Ref;

  static void* Erase(T* object) { return const_cast<void*>(static_cast<const void*>(object)); }

  detail::RefData data_;
};

template <class T>
Ref(T*) -> Ref<T>;

// Makes an object that is not part of a scene, such as an asset.
template <std::derived_from<Object> T, class... Arguments>
Ref<T> New(Arguments&&... arguments) {
  return new T(std::forward<Arguments>(arguments)...);
}

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& ref) const { return static_cast<size_t>(ref.InstanceId()); }
};
