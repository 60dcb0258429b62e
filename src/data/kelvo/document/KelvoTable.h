#pragma once
#include <mutex>
#include <unordered_map>

#include "data/kelvo/document/KelvoRow.h"
#include "data/kelvo/document/bytes/GzipUtilities.h"
#include "data/kelvo/document/bytes/PackedRows.h"

namespace Torvane::IO::Kelvo::Core {

// One table of a document. Several threads may read it at once. Rows that came from bytes stay compressed until
// somebody walks or changes them.
class KelvoTable : public IKelvoSerializable {
 public:
  using ColumnList = std::vector<std::pair<std::string, KelvoColumnMetadata>>;

  std::string Name;

  explicit KelvoTable(std::string name = {}) : Name(std::move(name)) {}

  KelvoColumns Columns() const { return columns_; }
  std::optional<KelvoColumnMetadata> TryGetColumn(const std::string& name) const;
  // The rows that are there get the type's default. Throws when the name is taken or not allowed.
  KelvoTable& AddColumn(const std::string& name, KelvoColumnMetadata metadata);
  KelvoTable& AddColumns(const ColumnList& columns);
  // Takes names and metadata texts in turn, and does not test the names.
  void ReadColumns(const std::vector<std::string>& parts);

  // Appends a row of default values.
  KelvoRow& CreateRow();
  void AddRow(engine::Shared<KelvoRow> row);
  // Removes the rows; the columns stay.
  void Clear();

  size_t RowCount() const;
  auto begin() const { return Rows().cbegin(); }
  auto end() const { return Rows().cend(); }
  // The fast way through all cells.
  PackedRows Packed() const;

  // Throws KelvoException when a text holds the separator.
  std::string GetBytes() const;
  // Throws a KelvoException that names the place, and leaves the table empty then.
  void FromBytes(std::string_view bytes) override;
  // The same for `bytes` that lie in `content`, which the table keeps in place of a copy.
  void ReadBlob(std::shared_ptr<const std::string> content, std::string_view bytes, Utilities::UnpackBudget& budget);

 private:
  friend class KelvoRow;

  // Rows that were read and found sound. They are unpacked again for each reader, so that a large
  // document's text is never in memory all at once.
  struct Blob {
    std::shared_ptr<const std::string> Content;
    std::string_view Bytes;
    size_t Start;
    size_t Count;

    PackedRows Unpack() const;
  };

  std::vector<engine::Shared<KelvoRow>>& Rows() const;
  engine::Shared<KelvoRow> DefaultRow() const;
  void WriteCells(Utilities::PartWriter& parts) const;
  PackedRows ReadHead(std::string parts);

  // How many rows hold that text form in the column.
  int UsesOf(const std::string& column, const std::string& text);
  void CountUse(const std::string& column, const Data::IKelvoValue& cell, int change);

  KelvoColumns columns_;
  mutable std::mutex unpacking_;
  mutable std::shared_ptr<const Blob> blob_;  // none once `rows_` stands for it
  mutable std::vector<engine::Shared<KelvoRow>> rows_;
  engine::Dictionary<std::string, std::unordered_map<std::string, int>> uses_;  // of the columns asked for so far
};

}  // namespace Torvane::IO::Kelvo::Core
