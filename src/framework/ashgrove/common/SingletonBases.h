#pragma once
// The framework's singleton components. They belong to the main thread, like the scenes they live in.
#include "framework/ashgrove/config/ExecutionOrder.h"
#include "framework/ashgrove/exceptions/Exceptions.h"
#include "framework/core/MonoSingleton.h"

namespace Ashgrove::Common::Singleton {

class ISingleton {
 public:
  virtual ~ISingleton() = default;
  virtual engine::Ref<engine::Object> GetInstance() = 0;
};

enum class SceneSearch { First, Never };

// Made whenever it is asked for and there is none, also after it was disposed of.
template <class T, SceneSearch Search>
class OnDemandSingleton : public engine::Component, public ISingleton {
 public:
  // Of the object that is made; a subclass may have its own.
  static constexpr const char* NamePrefix = "(singleton)";

  // One that is found in a scene keeps its name and goes with that scene; one that is made is kept across loads.
  static engine::Ref<T> Instance() {
    if (!instance_ && Search == SceneSearch::First) instance_ = engine::Scenes::FindFirst<T>();
    if (!instance_) Singletons::CreateKept(T::NamePrefix + engine::TypeOf<T>().FullName, instance_);
    return instance_;
  }
  static engine::Ref<T> I() { return Instance(); }
  static engine::Ref<T> CreateInstance() { return Instance(); }
  // The instance if there is one now; never searches or makes.
  static engine::Ref<T> Existing() { return instance_; }
  engine::Ref<engine::Object> GetInstance() override { return Instance(); }

  virtual void Dispose() {
    instance_ = nullptr;
    Search == SceneSearch::First ? Owner().Destroy() : Owner().DestroyNow();
  }

  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    using Self = OnDemandSingleton;
    type.template Inherits<Component>()
        .template Implements<ISingleton>()
        .template Properties<&Self::Instance, &Self::I>()
        .template Methods<&Self::CreateInstance, &Self::GetInstance, &Self::Dispose>()
        .ExecutionOrder(Search == SceneSearch::First ? Config::ExecutionOrder::DCL_SINGLETON
                                                     : Config::ExecutionOrder::NON_LOCK_SINGLETON);
  }

 private:
  static inline engine::Ref<T> instance_;
};

// Takes a T of the loaded scenes when there is one. Dispose destroys the object at the end of the frame.
template <class T>
using DCLSingletonBase = OnDemandSingleton<T, SceneSearch::First>;

// Always makes its own. Dispose destroys the object at once.
template <class T>
using NonLockSingletonBase = OnDemandSingleton<T, SceneSearch::Never>;

// A singleton that a scene must contain. A subclass that overrides OnWake or OnDestroy calls the base's.
template <class T>
class ComponentSingletonBase : public engine::Component {
 public:
  // Throws SingletonNotInstantiateException until the scene's copy has woken.
  static engine::Ref<T> I() {
    if (!instance_) throw Exceptions::SingletonNotInstantiateException(engine::TypeOf<ComponentSingletonBase>());
    return instance_;
  }
  static bool HasInstantiated() { return static_cast<bool>(instance_); }

  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    type.template Inherits<Component>()
        .template Properties<&ComponentSingletonBase::I, &ComponentSingletonBase::HasInstantiated>()
        .ExecutionOrder(Config::ExecutionOrder::COMPONENT_SINGLETON);
  }

 protected:
  void OnWake() override {
    const std::vector<engine::Ref<T>> all = engine::Scenes::FindAll<T>();
    if (all.size() > 1) throw Exceptions::DuplicateSingletonException(GetType());
    instance_ = static_cast<T*>(this);
  }
  void OnDestroy() override { instance_ = nullptr; }

 private:
  static inline engine::Ref<T> instance_;
};

}  // namespace Ashgrove::Common::Singleton
