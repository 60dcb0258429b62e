#pragma once
#include "data/kelvo/KelvoTable.h"

namespace Ashgrove::Data::Core::Kelvo {

// The tables of one document file. A file that is missing or no valid document fails a read with its own exception,
// a table that cannot be filled with a DatabaseIOException.
class KelvoDatabase : public DatabaseOf<KelvoTableBase> {
 public:
  // One table after another, while frames go on.
  virtual engine::Task<> ReadAllData();
  // Once the document is loaded, the main thread blocks while the tables are filled in parallel batches.
  virtual engine::Task<> ReadAllDataMT();

  // Of the last read.
  engine::Shared<KelvoInstance> Document() const { return document_; }

  // How many tables each batch takes, in their order. One processor is left to the rest of the device.
  static std::vector<size_t> BatchSizes(size_t tables, size_t processors);

 private:
  engine::Task<engine::Shared<KelvoInstance>> ReadDocument();

  engine::Shared<KelvoInstance> document_;

  DESCRIBED(KelvoDatabase)
};

}  // namespace Ashgrove::Data::Core::Kelvo
