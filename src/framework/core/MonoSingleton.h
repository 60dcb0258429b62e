#pragma once
#include "engine/scene/Scenes.h"
#include "framework/core/Singleton.h"

namespace Singletons {

// Gives the object that name and keeps it across scene loads.
void Settle(engine::SceneObject& object, const std::string& name);

// Makes a kept object with a T on it. `instance` is set before the T wakes, which may ask for it.
template <class T>
void CreateKept(const std::string& name, engine::Ref<T>& instance) {
  const engine::Ref<engine::SceneObject> object = engine::SceneObject::Create(name);
  object->KeepAcrossScenes();
  object->AddComponent<T>([&](T& made) { instance = &made; });
}

}  // namespace Singletons

// The base of managers that are components, for the main thread. A subclass that overrides OnWake or OnDestroy calls
// the base's.
template <class T>
class MonoSingleton : public engine::Component {
 public:
  // Found in the loaded scenes or made, and kept across scene loads. Once it was destroyed other than by Dispose
  // there is none, with a warning, until another T wakes.
  static engine::Ref<T> Instance() {
    if (destroyed_) {
      engine::Log::Warning(
          "[Singleton] Instance '{0}' already destroyed on application quit. Won't create again - returning null.",
          engine::TypeOf<T>().FullName);
      return instance_ = nullptr;
    }
    if (!instance_) FindOrCreate();
    return instance_;
  }
  // The instance if there is one now; never searches, makes or warns.
  static engine::Ref<T> Existing() { return destroyed_ ? nullptr : instance_; }

  virtual engine::Ref<T> Init() { return Instance(); }
  // Destroys the scene object at the end of the frame. From now on Instance gives a new one.
  virtual void Dispose() {
    disposed_ = true;
    if (instance_ == static_cast<T*>(this)) instance_ = nullptr;
    Owner().Destroy();
  }

  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    type.template Inherits<Component>()
        .template Properties<&MonoSingleton::Instance>()
        .template Methods<&MonoSingleton::Init, &MonoSingleton::Dispose>();
  }

 protected:
  void OnWake() override { destroyed_ = false; }
  void OnDestroy() override {
    if (disposed_) return;
    destroyed_ = true;
    Singletons::AtShutdown([] { destroyed_ = false; });
  }

 private:
  static void FindOrCreate() {
    const std::string name = "(singleton) " + engine::TypeOf<T>().FullName;
    std::vector<engine::Ref<T>> found = engine::Scenes::FindAll<T>();
    std::erase_if(found, [](const engine::Ref<T>& other) { return other->MonoSingleton::disposed_; });
    if (found.empty()) return Singletons::CreateKept(name, instance_);
    instance_ = found.front();
    if (found.size() == 1) return Singletons::Settle(instance_->Owner(), name);
    engine::Log::Error(
        "[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopening the scene "
        "might fix it.");
  }

  static inline engine::Ref<T> instance_;
  static inline bool destroyed_ = false;
  bool disposed_ = false;
};
