#include "tools/pack/TableText.h"

namespace {

using Torvane::IO::Kelvo::KelvoDocument;

const std::string Head = "id\tweight\tname\nInt\tDouble\tText\nUnique\tNone\tAllLower\n";

TEST(TableText, ReadsWhatASpreadsheetSaves) {
  KelvoDocument document;
  EXPECT_THAT(
      TableText::AddTo(document, "tables/Item.tsv", "\xEF\xBB\xBF" + Head + "1\t0.50\ta\\nb\\\\\r\n\t\t\n0\t2\n"),
      testing::IsEmpty());
  std::string cells;
  for (const auto& row : document.Get("Item")) cells += row->GetBytes();
  EXPECT_EQ(cells, "1\a\a0.5\a\aa\nb\\\a\a0\a\a2\a\a\a\a");
}

TEST(TableText, NamesFileRowAndColumnOfAMistake) {
  const std::pair<std::string, std::string> cases[] = {
      {"id\nInteger\nNone", "Item.tsv:2: column id: \"Integer\" is no type"},
      {"id\nInt", "Item.tsv:3: column id: \"\" is no constraint"},
      {"id\tid\nInt\tInt\nNone\tNone", "Item.tsv:1: column id: Kelvo error: Duplicate column name"},
      {Head + "1\t1\n\n2\theavy", "Item.tsv:6: row 2, column weight: "},
      {Head + "1", "Item.tsv:4: row 1, column weight: "},
      {Head + "1\t1\n1\t1", "Item.tsv:5: row 2, column id: Kelvo error: Constraint Unique"},
      {Head + "1\t1\tA", "Item.tsv:4: row 1, column name: Kelvo error: Constraint AllLower"},
      {Head + "1\t1\ta\\", "Item.tsv:4: row 1, column name: a backslash"},
      {Head + "1\t1\ta\tb", "Item.tsv:4: row 1, column 4: there are more cells"},
  };
  for (const auto& [text, mistake] : cases) {
    KelvoDocument document;
    EXPECT_THAT(TableText::AddTo(document, "Item.tsv", text), testing::ElementsAre(testing::StartsWith(mistake)));
  }
}

TEST(TableText, NamesTheTextsThatLackALanguage) {
  KelvoDocument texts;
  TableText::AddTo(texts, "A.tsv", "Key\tde\ten\nText\tText\tText\nNone\tNone\tNone");
  TableText::AddTo(texts, "B.tsv", "Key\ten\nText\tText\nNone\tNone");
  EXPECT_THAT(TableText::FindMissingLanguages(texts),
              testing::ElementsAre("B.tsv:1: the column de is missing, which other texts have"));
}

}  // namespace
