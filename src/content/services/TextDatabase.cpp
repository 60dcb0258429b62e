/*
 * Reads the localization document into one TextTable per document table. ReadAllData loads the
 * document and then handles its tables in turn: each adds its language columns to the shared
 * KnownLanguages, converts its rows in the background and enters the resulting lines. Languages
 * thus gather from table to table, and a later table is asked for those of the earlier ones too.
 */
#include "content/services/TextDatabase.h"

#include "data/kelvo/KelvoInstance.h"
#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/config/Configure.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Data::I18n::Internal {
namespace {

using DocumentTable = Torvane::IO::Kelvo::Core::KelvoTable;

// This runs in the background, so it works only on what it is given and touches no shared state.
// The first column holds the key, whatever its heading.
std::vector<Shared<TextLine>> LinesOf(const DocumentTable& table, const std::vector<std::string>& languages) {
  using Torvane::IO::Kelvo::Utilities::KelvoValueUtilities::AsString;
  std::vector<Shared<TextLine>> lines;
  for (const auto& row : table) {
    TextLine& line = lines.emplace_back().Ensure();
    for (const std::string& language : languages) line.Set(language, AsString(row->Get(language)));
    line.Key = row->Get(size_t{0}).ToString();
  }
  return lines;
}

}  // namespace

Task<> TextTable::ReadData(Shared<Core::Kelvo::KelvoInstance> instance) {
  // The pointer refers to one table but shares ownership of the whole document, which therefore
  // lives until the conversion is done.
  return PushData({instance->Document, &instance->Get(TableName())});
}

Task<> TextTable::PushData(Shared<const DocumentTable> table) {
  const std::vector<std::string> columns = table->Columns().Keys();
  // Column 0 is the key, so the columns Key, en, fr add en and fr.
  for (size_t i = 1; i < columns.size(); ++i) TextDatabase::AddLanguage(columns[i]);
  // The language list is copied into the work, because the static one can change while that runs.
  const auto converting =
      InBackground([table, languages = TextDatabase::KnownLanguages] { return LinesOf(*table, languages); });
  const std::vector<Shared<TextLine>> lines = co_await converting;
  for (const Shared<TextLine>& line : lines) SetInfo(line->Key, line);
}

// This is no coroutine, so it throws at the call itself and not when the task is awaited.
Task<> TextTable::SaveData(Shared<Core::Kelvo::KelvoInstance>) { throw std::runtime_error("Cannot Save Localization"); }
void TextTable::ResetInfo() { throw std::runtime_error("Cannot Reset Localization"); }
void TextTable::RemoveRow(const Core::DataKey&) { throw std::runtime_error("Cannot Remove Localization"); }

TextDatabase::TextDatabase() {
  SetDatabaseName(Config::Configure::LANGUAGE_DATA_PATH());
  SetDatabasePathType(Core::DataPathType::Absolute);
}

void TextDatabase::AddLanguage(const std::string& lang) {
  // New languages go to the end, which keeps the first one met at the front, where
  // Localization::Reload looks for its fallback.
  if (std::ranges::count(KnownLanguages, lang) == 0) KnownLanguages.push_back(lang);
}

Task<> TextDatabase::ReadAllData() {
  KnownLanguages.clear();
  try {
    co_await KelvoDatabase::ReadAllData();
  } catch (const std::exception& error) {
    // Only a failure to read the document is wrapped with the database name; errors from the
    // tables below pass through unchanged.
    throw Exceptions::DatabaseIOException(DatabaseName(), error);
  }
  const Shared<Core::Kelvo::KelvoInstance> instance = Document();
  for (const auto& entry : *instance->Document) {
    const Shared<TextTable> table = std::make_shared<TextTable>(entry.first);
    co_await table->ReadData(instance);
    // Entered after its reading has finished, so no half-filled table can be found here.
    Tables.Set(entry.first, table);
  }
}

DESCRIBE(TextLine) {
  type.Inherits<DataModelBase>().Key<&TextLine::Key>("Key").Methods<&TextLine::Set>();
  type.Method < &TextLine::operator[]>("Indexer");
}

DESCRIBE(TextTable) { type.Inherits<KelvoTableBase>().Methods<&TextTable::ResetInfo>(); }

DESCRIBE(TextDatabase) {
  using D = TextDatabase;
  type.Inherits<KelvoDatabase>().State<&D::KnownLanguages, &D::Tables>().Methods<&D::AddLanguage>();
}

}  // namespace Ashgrove::Data::I18n::Internal
