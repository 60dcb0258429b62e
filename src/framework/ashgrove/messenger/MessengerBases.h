#pragma once
// Bases whose marked methods listen by themselves. A subclass that overrides OnWake, OnDestroy or Dispose calls the
// base's.
#include "framework/ashgrove/common/SingletonBases.h"
#include "framework/ashgrove/messenger/MessengerHelper.h"

namespace Ashgrove::Common::inline Internal {

// Listens from its waking to its destruction.
class MessengerBehaviourBase : public engine::Component {
 protected:
  void OnWake() override { events_ = Helper::MessengerHelper::FindMessenger(*this); }
  void OnDestroy() override { Helper::MessengerHelper::RemoveMessenger(std::exchange(events_, {})); }

 private:
  Helper::MessengerHelper::Events events_;

  DESCRIBED(MessengerBehaviourBase)
};

// Listens until it is disposed of or gone.
class MessengerObjectBase : public engine::Polymorphic {
 public:
  MessengerObjectBase(const MessengerObjectBase&) = delete;
  MessengerObjectBase& operator=(const MessengerObjectBase&) = delete;
  ~MessengerObjectBase() override { MessengerObjectBase::Dispose(); }

  // Makes one and lets it listen, which a base's constructor cannot do.
  template <std::derived_from<MessengerObjectBase> T, class... Arguments>
  static std::shared_ptr<T> Create(Arguments&&... arguments) {
    const auto listener = std::make_shared<T>(std::forward<Arguments>(arguments)...);
    listener->MessengerObjectBase::events_ = Helper::MessengerHelper::FindMessenger(*listener);
    return listener;
  }

  virtual void Dispose() { Helper::MessengerHelper::RemoveMessenger(std::exchange(events_, {})); }

 protected:
  MessengerObjectBase() = default;

 private:
  Helper::MessengerHelper::Events events_;

  DESCRIBED(MessengerObjectBase)
};

// Listens from its waking until it is disposed of or destroyed.
template <class T>
class MessengerSingletonBase : public Singleton::DCLSingletonBase<T> {
 public:
  void Dispose() override {
    Singleton::DCLSingletonBase<T>::Dispose();
    StopListening();
  }

  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    Singleton::DCLSingletonBase<T>::DescribeInherited(type);
    type.ExecutionOrder(Config::ExecutionOrder::MESSENGER_SINGLETON);
  }

 protected:
  void OnWake() override { events_ = Helper::MessengerHelper::FindMessenger(*this); }
  void OnDestroy() override { StopListening(); }

 private:
  void StopListening() { Helper::MessengerHelper::RemoveMessenger(std::exchange(events_, {})); }

  Helper::MessengerHelper::Events events_;
};

}  // namespace Ashgrove::Common::inline Internal
