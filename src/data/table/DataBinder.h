#pragma once
#include "data/table/DataDictionary.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Data::Core {

// Shows or uses rows, and wants to hear of their changes. It leaves its tables before it is destroyed.
class IDataBinder {
 public:
  virtual ~IDataBinder() = default;

  virtual engine::Shared<INotifyPropertyChanged> DataContext() const = 0;
  virtual void SetDataContext(engine::Shared<INotifyPropertyChanged> context) = 0;
  virtual void OnDataChanged(const engine::Value& key, DataChangeType change) = 0;
  virtual void RegistDataEvent() = 0;
  virtual void RemoveDataEvent() = 0;
};

// A component that is registered from its waking to its destruction.
class DataBindedBehaviour : public engine::Component, public IDataBinder {
 public:
  void Notify() { DataContext()->Notify(); }

 protected:
  void OnWake() override { RegistDataEvent(); }
  void OnDestroy() override { RemoveDataEvent(); }

  DESCRIBED(DataBindedBehaviour)
};

class DataBindedObject : public IDataBinder {
 public:
  // Makes one and registers it, which a base's constructor cannot do.
  template <std::derived_from<DataBindedObject> T, class... Arguments>
  static std::shared_ptr<T> Create(Arguments&&... arguments) {
    auto object = std::make_shared<T>(std::forward<Arguments>(arguments)...);
    object->RegistDataEvent();
    return object;
  }

  void Notify() { DataContext()->Notify(); }
};

}  // namespace Ashgrove::Data::Core
