#include "data/table/model/DataModelBase.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core {

DataModelBase::~DataModelBase() = default;

DataModelBase::Listeners& DataModelBase::List() {
  if (!list_) list_ = std::make_shared<Listeners>(1, std::move(only_));
  std::erase_if(*list_, [](const auto& listener) { return listener.expired(); });
  return *list_;
}

std::vector<IDataListener*> DataModelBase::DataListener() const {
  std::vector<IDataListener*> listeners;
  for (const auto& listener : list_ ? *list_ : Listeners{only_}) {
    if (!listener.expired()) listeners.push_back(listener.lock().get());
  }
  return listeners;
}

void DataModelBase::SetDataListener(const std::vector<IDataListener*>& listeners) {
  only_.reset();
  list_.reset();
  for (IDataListener* listener : listeners) Bind(*listener);
}

void DataModelBase::Bind(IDataListener& listener) {
  if (!list_ && only_.expired()) {
    only_ = listener.Watch();
  } else if (std::ranges::count(DataListener(), &listener) == 0) {
    List().push_back(listener.Watch());
  }
}

void DataModelBase::UnBind(IDataListener& listener) {
  std::erase_if(List(), [&](const auto& bound) { return bound.lock().get() == &listener; });
}

void DataModelBase::Notify() {
  const Instance row = StaticType().Resolve(this);
  Value key;
  for (const FieldInfo& field : row.Type->Fields) {
    if (field.IsKey) key = Value::Copy(*field.Type, field.At(row.Address));
  }
  for (const auto& bound : list_ ? *list_ : Listeners{only_}) {
    if (const auto listener = bound.lock()) listener->NotifyDataChange(key);
  }
}

Shared<DataModelBase> DataModelBase::Clone() {
  List();  // the copy takes the same list
  const Instance row = StaticType().Resolve(this);
  const std::shared_ptr<void> copy = row.Type->NewShared();
  row.Type->Assign(copy.get(), row.Address);
  return {copy, static_cast<DataModelBase*>(row.Type->CastTo(StaticType(), copy.get()))};
}

DESCRIBE(DataModelBase) {
  type.Implements<INotifyPropertyChanged>()
      .Methods<&DataModelBase::Notify, &DataModelBase::Bind, &DataModelBase::UnBind, &DataModelBase::Clone>();
}

}  // namespace Ashgrove::Data::Core
