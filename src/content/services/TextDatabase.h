#pragma once
#include "data/kelvo/KelvoDatabase.h"

namespace Torvane::IO::Kelvo::Core {
class KelvoTable;
}

namespace Ashgrove::Data::I18n::Internal {

// One text in all languages.
class TextLine : public Core::DataModelBase {
 public:
  std::string Key;

  void Set(const std::string& lang, std::string text) { texts_.Set(lang, std::move(text)); }
  // Throws KeyNotFound.
  const std::string& operator[](const std::string& lang) const { return texts_.At(lang); }
  const std::string* Find(const std::string& lang) const { return texts_.Find(lang); }

 private:
  engine::Dictionary<std::string, std::string> texts_;

  DESCRIBED(TextLine)
};

// The lines of one scope: the first column is the key, and each further one a language.
class TextTable final : public Core::Kelvo::KelvoTable<std::string, TextLine>,
                        public std::enable_shared_from_this<TextTable> {
 public:
  explicit TextTable(std::string name) { SetTableName(std::move(name)); }

  engine::Task<> ReadData(engine::Shared<Core::Kelvo::KelvoInstance> instance) override;
  // Adds the table's languages to the known ones, all of which it must have.
  engine::Task<> PushData(engine::Shared<const Torvane::IO::Kelvo::Core::KelvoTable> table);

  // It is read-only: these throw.
  engine::Task<> SaveData(engine::Shared<Core::Kelvo::KelvoInstance> instance) override;
  void ResetInfo();
  void RemoveRow(const Core::DataKey& key) override;

  DESCRIBED(TextTable)
};

// The document at LANGUAGE_DATA_PATH, with whatever tables it has.
class TextDatabase : public Core::Kelvo::KelvoDatabase {
 public:
  // In the order in which they were met.
  static inline std::vector<std::string> KnownLanguages;

  engine::Dictionary<std::string, engine::Shared<TextTable>> Tables;

  TextDatabase();

  static void AddLanguage(const std::string& lang);
  // The tables appear one by one. Those that were read stay when a later one fails.
  engine::Task<> ReadAllData() override;

  DESCRIBED(TextDatabase)
};

}  // namespace Ashgrove::Data::I18n::Internal
