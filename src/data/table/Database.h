#pragma once
#include "data/table/DataTable.h"
#include "engine/base/async/Task.h"

namespace Ashgrove::Data {

namespace Core {

// What a back-end's tables do with its loaded file.
template <class TDataInstance>
class IDatabaseIO {
 public:
  virtual engine::Task<> ReadData(engine::Shared<TDataInstance> instance) = 0;
  virtual engine::Task<> SaveData(engine::Shared<TDataInstance> instance) = 0;
  virtual engine::Task<> Flush(engine::Shared<TDataInstance> instance) = 0;
  virtual engine::Task<> ApplyData(engine::Shared<TDataInstance> instance) = 0;

 protected:
  ~IDatabaseIO() = default;
};

}  // namespace Core

// One file of tables. Its description names the file and lists the tables, which it holds by value or as Shared:
//
//   DESCRIBE(SaveData) {
//     type.Inherits<KelvoDatabase>().Attribute(DatabaseAttribute{DataPathType::UserSavePath, "SAVE.klv"})
//         .State<&SaveData::Slots, &SaveData::Options>();
//   }
//
// A base's constructor sees nothing of its subclass, so both are looked up when they are first needed.
class Database : public engine::Polymorphic, public std::enable_shared_from_this<Database> {
 public:
  Database() = default;
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  Core::DataPathType DatabasePathType() const;
  void SetDatabasePathType(Core::DataPathType type) { pathType_ = type; }
  // Empty when there is none.
  std::string DatabaseName() const;
  void SetDatabaseName(std::string name) { name_ = std::move(name); }
  std::string FullPath() const;

 protected:
  // The members whose class has a table name, in their order, each told of this database. Throws when one is absent.
  virtual std::vector<Core::DataTableBase*> CollectTables();

 private:
  std::optional<Core::DataPathType> pathType_;
  std::optional<std::string> name_;

  DESCRIBED(Database)
};

// TI is the class or interface that a back-end's tables have in common.
template <class TI>
class DatabaseOf : public Database {
 public:
  const std::vector<TI*>& ListTables() {
    if (tables_.empty()) GetDataModel();
    return tables_;
  }

 protected:
  // Collects the tables. A subclass whose tables must know their database at once ends its constructor with it.
  // Throws std::bad_cast for a table of another back-end.
  virtual void GetDataModel() {
    std::vector<TI*> tables;
    for (Core::DataTableBase* table : CollectTables()) tables.push_back(&dynamic_cast<TI&>(*table));
    tables_ = std::move(tables);
  }

 private:
  std::vector<TI*> tables_;
};

}  // namespace Ashgrove::Data
