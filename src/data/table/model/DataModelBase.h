#pragma once
#include <memory>
#include <vector>

#include "engine/base/types/Value.h"

namespace Ashgrove::Data::Core {

class IDataBinder;

// Hears of changes to the rows that it is bound to. Rows forget a listener that is gone.
class IDataListener {
 public:
  IDataListener() = default;
  IDataListener(const IDataListener&) = delete;
  IDataListener& operator=(const IDataListener&) = delete;
  virtual ~IDataListener() = default;

  virtual void RegistDataEvent(IDataBinder& receiver) = 0;
  virtual void RemoveDataEvent(IDataBinder& receiver) = 0;
  virtual void NotifyDataChange(const engine::Value& key) = 0;

  // Expires with the listener.
  std::weak_ptr<IDataListener> Watch() const { return life_; }

 private:
  std::shared_ptr<IDataListener> life_{this, [](IDataListener*) {}};
};

class INotifyPropertyChanged {
 public:
  virtual std::vector<IDataListener*> DataListener() const = 0;
  virtual void SetDataListener(const std::vector<IDataListener*>& listeners) = 0;
  virtual void Notify() = 0;
  virtual void Bind(IDataListener& listener) = 0;
  virtual void UnBind(IDataListener& listener) = 0;

 protected:
  ~INotifyPropertyChanged() = default;
};

// A table's row. Its description names the columns and the one key:
//
//   DESCRIBE(ArmorData) {
//     type.Inherits<DataModelBase>().Key<&ArmorData::Id>("Id").Column<&ArmorData::Rank>("Grade");
//   }
class DataModelBase : public engine::Polymorphic, public INotifyPropertyChanged {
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
  using Listeners = std::vector<std::weak_ptr<IDataListener>>;

  Listeners& List();

  // Nearly every row has one listener, its table, and needs no list.
  std::weak_ptr<IDataListener> only_;
  std::shared_ptr<Listeners> list_;

  DESCRIBED(DataModelBase)
};

}  // namespace Ashgrove::Data::Core
