#pragma once
#include "data/store/json/JsonTable.h"

namespace Ashgrove::Data::Core::Json {

// The tables of one JSON file. It must outlast its tasks, which one that is Shared does by itself.
class JsonDatabase : public DatabaseOf<IJsonIO> {
 public:
  // A file that is missing or no JSON object fails it with its own exception, a table with a DatabaseIOException.
  virtual engine::Task<> ReadAllData();
  // Into the document of the last read, whose other members stay. Every failure is a DatabaseIOException.
  virtual engine::Task<> SaveAllData();

  // Of the last read.
  engine::Shared<JsonInstance> Document() const { return document_; }

 private:
  engine::Shared<JsonInstance> document_;

  DESCRIBED(JsonDatabase)
};

}  // namespace Ashgrove::Data::Core::Json
