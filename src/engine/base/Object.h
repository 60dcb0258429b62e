#pragma once
#include <concepts>
#include <cstdint>
#include <utility>

#include "engine/base/types/Described.h"

namespace engine {

// Something that others refer to through a Ref. It is made with New<T>() and owns itself until it is retired.
// Objects belong to the main thread.
class Object : public Polymorphic {
 public:
  Object();
  ~Object() override;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  // Never 0, and never used twice in a run.
  int32_t InstanceId() const { return id_; }
  bool IsAlive() const { return !retired_; }

  // The living object with that id, or none. Walks all objects: for tools, not for game code.
  static Object* FromInstanceId(int32_t id);
  // Frees the memory of retired objects that nothing pins. The frame loop calls it where no object's code is running.
  static void CollectRetired();

 protected:
  // From now on every Ref to this object is empty. Its memory stays until the end of the frame, or while it is pinned.
  void Retire();

 private:
  template <class>
  friend class Ref;
  template <class>
  friend class Pin;
  friend class Copier;

  void Unpin() const;

  mutable Object* copy_ = nullptr;  // while a Copier is at work
  uint32_t slot_;
  int32_t id_;
  mutable uint32_t pins_ = 0;
  bool retired_ = false;
  bool collected_ = false;

  DESCRIBED(Object)
};

// Keeps an object's memory, not its life: for the few holders that read a destroyed object's fields.
template <class T>
class Pin {
 public:
  Pin() = default;
  explicit Pin(T* object) : object_(object) {
    if (object_) ++object_->pins_;
  }
  Pin(const Pin& other) : Pin(other.object_) {}
  Pin(Pin&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  Pin& operator=(Pin other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }
  ~Pin() {
    if (object_) object_->Unpin();
  }

  T* Get() const { return object_; }
  T* operator->() const { return object_; }
  explicit operator bool() const { return object_ != nullptr; }

 private:
  T* object_ = nullptr;
};

namespace detail {
inline constexpr uint32_t MaxObjects = 1u << 22;
// The id of each slot's living object, or 0. A fixed array, so that testing a Ref is one load and one compare.
extern int32_t livingIds[MaxObjects];
extern Object* livingObjects[MaxObjects];
}  // namespace detail

}  // namespace engine
