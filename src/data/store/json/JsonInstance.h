#pragma once
#include "data/store/JobQueue.h"
#include "engine/base/json/Json.h"

namespace Ashgrove::Data::Core::Json {

// A loaded JSON file with the path that it came from. Leave the document alone while a task on it runs.
class JsonInstance : public std::enable_shared_from_this<JsonInstance> {
 public:
  engine::Shared<engine::JsonObject> Document;  // none until a Read has succeeded
  std::string FullPath;
  JobQueue Jobs;  // all work on the document

  // UTF-8, unless a byte-order mark says otherwise.
  engine::Task<> Read(std::string path);
  // Compact UTF-8. The file holds either its old or its new text.
  engine::Task<> Save();

  operator engine::JsonObject&() const { return *Document; }

  DESCRIBED(JsonInstance)
};

}  // namespace Ashgrove::Data::Core::Json
