#include "data/store/json/JsonDatabase.h"

#include "data/store/json/JsonInstance.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Data::Core::Json {

Task<> JsonDatabase::ReadAllData() {
  const std::string path = FullPath();
  const Shared<JsonInstance> document = document_ = Share(JsonInstance());
  co_await document->Read(path);
  try {
    for (IJsonIO* table : ListTables()) co_await table->ReadData(document);
  } catch (const std::exception& error) {
    throw Exceptions::DatabaseIOException(DatabaseName(), error);
  }
}

Task<> JsonDatabase::SaveAllData() {
  const Shared<JsonInstance> document = document_;
  try {
    for (IJsonIO* table : ListTables()) co_await table->ApplyData(document);
    co_await document->Save();
  } catch (const std::exception& error) {
    throw Exceptions::DatabaseIOException(DatabaseName(), error);
  }
}

DESCRIBE(JsonDatabase) {
  type.Inherits<Database>()
      .Properties<&JsonDatabase::Document>()
      .Methods<&JsonDatabase::ReadAllData, &JsonDatabase::SaveAllData>();
}

}  // namespace Ashgrove::Data::Core::Json
