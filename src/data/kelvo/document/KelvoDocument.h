#pragma once
// A table document: named tables with typed, constrained columns.
//
//   file    gzip of the magic and one record for each table
//   record  the name in 64 bytes and the blob's size as decimal digits in 32, both padded in front with 0x08; the blob
//   blob    gzip of parts, each followed by 07 07: the column count padded with "A" to 8, each column's name and
//           "type,constraints", then the cells as text, row by row
#include <filesystem>

#include "data/kelvo/document/KelvoTable.h"
#include "engine/base/async/Task.h"

namespace Torvane::IO::Kelvo {

// Several threads may read one document at once, while none changes it.
class KelvoDocument : public IKelvoSerializable {
 public:
  // Throws KelvoTableNotFoundException.
  Core::KelvoTable& Get(const std::string& name) const;
  // Throws when the name is taken or not allowed.
  Core::KelvoTable& AddTable(const std::string& name, const Core::KelvoTable::ColumnList& columns = {});

  auto begin() const { return tables_->begin(); }
  auto end() const { return tables_->end(); }

  std::string GetBytes() const;
  // Reads the tables side by side. Throws GzipError or a KelvoException, and leaves the document empty then.
  void FromBytes(std::string_view bytes) override;

  // On a worker. The file holds either its old or its new bytes.
  engine::Task<> WriteFileAsync(std::filesystem::path path) const;
  engine::Task<> FromFileAsync(std::filesystem::path path);

 private:
  using Tables = engine::Dictionary<std::string, std::unique_ptr<Core::KelvoTable>>;

  // Copies of a document share their tables, which keeps them alive for a worker.
  std::shared_ptr<Tables> tables_ = std::make_shared<Tables>();
};

}  // namespace Torvane::IO::Kelvo
