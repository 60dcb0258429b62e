#include "tools/pack/TableText.h"

#include <set>

#include "data/kelvo/document/bytes/DataUtilities.h"
#include "engine/base/text/Text.h"

using namespace engine;
using namespace Torvane::IO::Kelvo;

namespace {

using Cells = std::vector<std::string>;

constexpr size_t HeadLines = 3;

std::string Unescape(std::string_view cell) {
  std::string text;
  for (size_t i = 0; i < cell.size(); ++i) {
    if (cell[i] == '\a') throw std::runtime_error("a text cannot hold the character BEL");
    if (cell[i] != '\\') {
      text += cell[i];
      continue;
    }
    const char letter = ++i < cell.size() ? cell[i] : '\0';
    if (letter != 'n' && letter != 't' && letter != '\\')
      throw std::runtime_error("a backslash stands before n, t or another");
    text += letter == 'n' ? '\n' : letter == 't' ? '\t' : letter;
  }
  return text;
}

template <class E>
E Named(const std::string& word, std::string_view what) {
  const Enumerator* found = TypeOf<E>().FindEnumerator(word);
  if (!found || found->Number < 0) throw std::runtime_error(Format("\"{0}\" is no {1}", word, what));
  return E{found->Number};
}

Core::KelvoConstraint ParseConstraints(const std::string& text) {
  int bits = 0;
  for (const std::string& word : Text::Split(text, "+"))
    bits |= static_cast<int>(Named<Core::KelvoConstraint>(word, "constraint"));
  return Core::KelvoConstraint{bits};
}

class TableReader {
 public:
  TableReader(const std::filesystem::path& file, std::string_view text) : file_(file) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
    for (const std::string& line : Text::Split(Text::Replace(text, "\r\n", "\n"), "\n"))
      lines_.push_back(Text::Split(line, "\t"));
    lines_.resize(std::max(lines_.size(), HeadLines));
  }

  std::vector<std::string> AddTo(KelvoDocument& document) {
    Check(0, "table", [&] { table_ = &document.AddTable(file_.stem()); });
    if (table_) ReadColumns();
    if (!mistakes_.empty()) return mistakes_;
    for (size_t line = HeadLines; line < lines_.size(); ++line) {
      if (!Text::IsBlank(Text::Join(lines_[line], ""))) ReadRow(line);
    }
    return mistakes_;
  }

 private:
  const Cells& Names() const { return lines_[0]; }
  std::string Cell(size_t line, size_t column) const {
    return column < lines_[line].size() ? lines_[line][column] : "";
  }

  void Check(size_t line, const std::string& place, const std::function<void()>& step) {
    try {
      step();
    } catch (const std::exception& error) {
      mistakes_.push_back(Format("{0}:{1}: {2}: {3}", file_, line + 1, place, error.what()));
    }
  }

  void CheckWidth(size_t line, const std::string& place) {
    Check(line, place + Format("column {0}", Names().size() + 1), [&] {
      if (lines_[line].size() > Names().size()) throw std::runtime_error("there are more cells than columns");
    });
  }

  void ReadColumns() {
    for (size_t i = 0; const std::string& name : Names()) {
      const std::string place = "column " + (name.empty() ? ToString(i + 1) : name);
      Core::KelvoColumnMetadata metadata;
      Check(1, place, [&] { metadata.Type = Named<Core::KelvoDataType>(Cell(1, i), "type"); });
      Check(2, place, [&] { metadata.Constraints = ParseConstraints(Cell(2, i)); });
      Check(0, place, [&] {
        if (name.empty()) throw std::runtime_error("the name is missing");
        table_->AddColumn(name, metadata);
      });
      ++i;
    }
    CheckWidth(1, "");
    CheckWidth(2, "");
  }

  void ReadRow(size_t line) {
    Core::KelvoRow& row = table_->CreateRow();
    const std::string place = Format("row {0}, ", table_->RowCount());
    for (size_t i = 0; const std::string& name : Names()) {
      Check(line, place + "column " + name, [&] {
        const Data::KelvoCell cell = Utilities::DataUtilities::DefaultValue(row[i].GetDataType());
        cell->FromBytes(Unescape(Cell(line, i)));
        row.SetValue(name, cell);
      });
      ++i;
    }
    CheckWidth(line, place);
  }

  std::filesystem::path file_;
  std::vector<Cells> lines_;
  Core::KelvoTable* table_ = nullptr;
  std::vector<std::string> mistakes_;
};

}  // namespace

std::vector<std::string> TableText::AddTo(KelvoDocument& document, const std::filesystem::path& file,
                                          std::string_view text) {
  return TableReader(file, text).AddTo(document);
}

std::vector<std::string> TableText::FindMissingLanguages(const KelvoDocument& texts) {
  std::set<std::string> languages;
  for (const auto& [name, table] : texts) {
    const std::vector<std::string> columns = table->Columns().Keys();
    languages.insert(columns.begin() + 1, columns.end());
  }
  std::vector<std::string> mistakes;
  for (const auto& [name, table] : texts) {
    for (const std::string& language : languages) {
      if (table->TryGetColumn(language)) continue;
      mistakes.push_back(Format("{0}.tsv:1: the column {1} is missing, which other texts have", name, language));
    }
  }
  return mistakes;
}
