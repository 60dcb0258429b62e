#pragma once
#include <memory>
#include <vector>

#include "engine/base/types/Value.h"

namespace Ashgrove::Data::Core {

class IDataBinder;
struct ListenerList;

// Hears of changes to the rows that it is bound to. Rows forget a listener that is gone.
class IDataListener {
 public:
  IDataListener();
  IDataListener(const IDataListener&) = delete;
  IDataListener& operator=(const IDataListener&) = delete;
  virtual ~IDataListener() = default;

  virtual void RegistDataEvent(IDataBinder& receiver) = 0;
  virtual void RemoveDataEvent(IDataBinder& receiver) = 0;
  virtual void NotifyDataChange(const engine::Value& key) = 0;

  // Expires with the listener.
  std::weak_ptr<IDataListener> Watch() const { return life_; }

 private:
  friend class DataModelBase;

  std::shared_ptr<IDataListener> life_;
  std::shared_ptr<ListenerList> alone_;  // for all rows that have no other listener
};

class INotifyPropertyChanged : public engine::Polymorphic {
 public:
  virtual std::vector<IDataListener*> DataListener() const = 0;
  virtual void SetDataListener(const std::vector<IDataListener*>& listeners) = 0;
  virtual void Notify() = 0;
  virtual void Bind(IDataListener& listener) = 0;
  virtual void UnBind(IDataListener& listener) = 0;
};

// A table's row. Its description names the columns and the one key:
//
//   DESCRIBE(ArmorData) {
//     type.Inherits<DataModelBase>().Key<&ArmorData::Id>("Id").Column<&ArmorData::Rank>("Grade");
//   }
class DataModelBase : public INotifyPropertyChanged {
 public:
  ~DataModelBase() override;

  std::vector<IDataListener*> DataListener() const override;
  void SetDataListener(const std::vector<IDataListener*>& listeners) override;
  // Tells each listener that the row with this key has changed.
  void Notify() override;
  void Bind(IDataListener& listener) override;
  void UnBind(IDataListener& listener) override;

  // A shallow copy, which shares its list of listeners with this row.
  virtual engine::Shared<DataModelBase> Clone();

 private:
  std::vector<std::weak_ptr<IDataListener>>& OwnList();

  std::shared_ptr<ListenerList> listeners_;

  DESCRIBED(DataModelBase)
};

}  // namespace Ashgrove::Data::Core
