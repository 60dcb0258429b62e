#include "data/kelvo/document/KelvoDocument.h"

#include "data/kelvo/document/KelvoExceptions.h"
#include "data/kelvo/document/bytes/DataUtilities.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"

using namespace engine;

namespace Torvane::IO::Kelvo {

using namespace Exception;
using namespace Utilities;

namespace {
constexpr std::string_view Magic = "vwrx84017356";
constexpr size_t NameWidth = DataUtilities::LongestName;
constexpr size_t SizeWidth = 32;
constexpr char FieldMask = '\b';
}  // namespace

Core::KelvoTable& KelvoDocument::Get(const std::string& name) const {
  const auto* table = tables_->Find(name);
  if (!table) throw KelvoTableNotFoundException(name);
  return **table;
}

Core::KelvoTable& KelvoDocument::AddTable(const std::string& name, const Core::KelvoTable::ColumnList& columns) {
  if (tables_->Contains(name)) throw KelvoTableNameDuplicateException(name);
  DataUtilities::AssertValidation(name);
  auto table = std::make_unique<Core::KelvoTable>(name);
  table->AddColumns(columns);
  return *tables_->Add(name, std::move(table));
}

std::string KelvoDocument::GetBytes() const {
  std::string content(Magic);
  for (const auto& [name, table] : *tables_) {
    const std::string blob = table->GetBytes();
    content += DataUtilities::Pad(name, NameWidth, FieldMask);
    content += DataUtilities::Pad(ToString(blob.size()), SizeWidth, FieldMask);
    content += blob;
  }
  // Packing the blobs again would gain nothing, and only one thread could undo it.
  return GzipUtilities::Store(content);
}

void KelvoDocument::FromBytes(std::string_view bytes) {
  tables_->Clear();
  UnpackBudget budget(bytes.size());
  const auto content = std::make_shared<const std::string>(GzipUtilities::Decompress(bytes, budget));
  if (!content->starts_with(Magic)) throw KelvoInvalidDocumentException("File header");

  KelvoDocument read;
  std::vector<std::pair<Core::KelvoTable*, std::string_view>> blobs;
  for (std::string_view rest = std::string_view(*content).substr(Magic.size()); !rest.empty();) {
    if (rest.size() < NameWidth + SizeWidth) throw KelvoInvalidDocumentException("Table header");
    const std::string name = DataUtilities::Unpad(rest.substr(0, NameWidth), FieldMask);
    const int32_t size =
        TryParse<int32_t>(DataUtilities::Unpad(rest.substr(NameWidth, SizeWidth), FieldMask)).value_or(-1);
    rest.remove_prefix(NameWidth + SizeWidth);
    if (size < 0 || size > std::ssize(rest)) throw KelvoInvalidDocumentException("Table size" + Place{name}.ToString());
    blobs.emplace_back(&read.AddTable(name), rest.substr(0, size));
    rest.remove_prefix(size);
  }
  Workers::RunAll(blobs.size(), [&](size_t i) { blobs[i].first->ReadBlob(content, blobs[i].second, budget); });
  *tables_ = std::move(*read.tables_);
}

Task<> KelvoDocument::WriteFileAsync(std::filesystem::path path) const {
  return InBackground([document = *this, path] { Files::Write(path, document.GetBytes()); });
}

Task<> KelvoDocument::FromFileAsync(std::filesystem::path path) {
  return InBackground([document = *this, path]() mutable { document.FromBytes(Files::Read(path)); });
}

}  // namespace Torvane::IO::Kelvo
