/*
 * Lets rows tell their listeners of changes at the cost of one pointer per row. A row's first
 * listener lends it a common list; OwnList swaps that for a private copy before a change, and
 * clones share such a private list. Lists hold weak pointers, so dead listeners are skipped or
 * dropped.
 */
#include "data/table/model/DataModelBase.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core {

struct ListenerList {
  std::vector<std::weak_ptr<IDataListener>> Items;
  bool IsCommon = false;  // unrelated rows share it, so a row copies it before any change
};

// life_ owns nothing, as its deleter is empty; it lets weak pointers expire when the listener is
// destroyed. It must stay declared before alone_, whose list copies it.
IDataListener::IDataListener()
    : life_(this, [](IDataListener*) {}), alone_(std::make_shared<ListenerList>(ListenerList{{life_}, true})) {}

DataModelBase::~DataModelBase() = default;

std::vector<std::weak_ptr<IDataListener>>& DataModelBase::OwnList() {
  if (!listeners_) listeners_ = std::make_shared<ListenerList>();
  if (listeners_->IsCommon) listeners_ = std::make_shared<ListenerList>(ListenerList{listeners_->Items});
  std::erase_if(listeners_->Items, [](const auto& listener) { return listener.expired(); });
  return listeners_->Items;
}

std::vector<IDataListener*> DataModelBase::DataListener() const {
  std::vector<IDataListener*> living;
  if (!listeners_) return living;
  for (const auto& listener : listeners_->Items) {
    if (!listener.expired()) living.push_back(listener.lock().get());
  }
  return living;
}

void DataModelBase::SetDataListener(const std::vector<IDataListener*>& listeners) {
  listeners_.reset();
  for (IDataListener* listener : listeners) Bind(*listener);
}

void DataModelBase::Bind(IDataListener& listener) {
  if (!listeners_) {
    listeners_ = listener.alone_;
  } else if (std::ranges::count(DataListener(), &listener) == 0) {
    OwnList().push_back(listener.Watch());
  }
}

void DataModelBase::UnBind(IDataListener& listener) {
  // OwnList comes first, or the listener would vanish from every row that uses its common list.
  std::erase_if(OwnList(), [&](const auto& bound) { return bound.lock().get() == &listener; });
}

void DataModelBase::Notify() {
  const Instance row = StaticType().Resolve(this);
  Value key;
  for (const FieldInfo& field : row.Type->Fields) {
    if (field.IsKey) key = Value::Copy(*field.Type, field.At(row.Address));
  }
  // Walks a copy, since a listener may bind or unbind this row during the call.
  for (const ListenerList list = listeners_ ? *listeners_ : ListenerList(); const auto& bound : list.Items) {
    if (const auto listener = bound.lock()) listener->NotifyDataChange(key);
  }
}

Shared<DataModelBase> DataModelBase::Clone() {
  // Without this, the next new listener on either row would give that row a list of its own.
  OwnList();  // the copy takes the same list
  const Instance row = StaticType().Resolve(this);
  const std::shared_ptr<void> copy = row.Type->NewShared();
  row.Type->Assign(copy.get(), row.Address);
  // Owns the whole copy but points at its DataModelBase part.
  return {copy, static_cast<DataModelBase*>(row.Type->CastTo(StaticType(), copy.get()))};
}

DESCRIBE(DataModelBase) {
  type.Implements<INotifyPropertyChanged>()
      .Property<&DataModelBase::DataListener, &DataModelBase::SetDataListener>()
      .Methods<&DataModelBase::Notify, &DataModelBase::Bind, &DataModelBase::UnBind, &DataModelBase::Clone>();
}

}  // namespace Ashgrove::Data::Core
