#pragma once
#include "data/kelvo/document/KelvoDocument.h"
#include "data/store/JobQueue.h"

namespace Ashgrove::Data::Core::Kelvo {

// A loaded document with the path that it came from.
class KelvoInstance {
 public:
  engine::Shared<Torvane::IO::Kelvo::KelvoDocument> Document;  // none until Read
  std::string FullPath;
  JobQueue Jobs;  // all background work on the document

  engine::Task<> Read(std::string path);
  engine::Task<> Save();

  // Throws KelvoTableNotFoundException.
  Torvane::IO::Kelvo::Core::KelvoTable& Get(const std::string& table) const { return Document->Get(table); }
  operator Torvane::IO::Kelvo::KelvoDocument&() const { return *Document; }

  DESCRIBED(KelvoInstance)
};

}  // namespace Ashgrove::Data::Core::Kelvo
