#pragma once
#include <atomic>
#include <functional>
#include <mutex>

#include "engine/base/types/Described.h"

namespace Singletons {

// From any thread. The calls are made when the application has shut down, the latest first.
void AtShutdown(std::function<void()> reset);

}  // namespace Singletons

// The base of managers that are plain objects: class ObjectPool : public Singleton<ObjectPool>.
template <class T>
class Singleton {
 public:
  virtual ~Singleton() = default;
  Singleton(const Singleton&) = delete;
  Singleton& operator=(const Singleton&) = delete;

  // Made on first use, on any thread.
  static T& Instance() {
    T* const present = instance_.load(std::memory_order_acquire);
    return present ? *present : Create();
  }

  // The instance if there is one now; never makes it.
  static T* Existing() { return instance_.load(std::memory_order_acquire); }

  // The next Instance is a new object. The old one stays as it is until shutdown, for those who still refer to it.
  virtual void Dispose() { instance_ = nullptr; }

  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    type.template Properties<&Singleton::Instance>().template Methods<&Singleton::Dispose>();
  }

 protected:
  Singleton() = default;

 private:
  static T& Create() {
    const std::lock_guard lock(mutex_);
    if (T* const present = instance_) return *present;
    T* const made = new T;
    Singletons::AtShutdown([made] {
      instance_ = nullptr;
      delete made;
    });
    instance_ = made;
    return *made;
  }

  static inline std::atomic<T*> instance_ = nullptr;
  static inline std::mutex mutex_;
};
