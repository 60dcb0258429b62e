#include <random>

#include "data/kelvo/RawDocument.h"
#include "data/kelvo/document/KelvoDocument.h"
#include "data/kelvo/document/KelvoExceptions.h"
#include "data/kelvo/document/bytes/DataUtilities.h"

namespace {

using namespace Torvane::IO::Kelvo;
using namespace Torvane::IO::Kelvo::Exception;
using namespace RawDocument;
using namespace std::string_literals;
using Core::KelvoConstraint;
using testing::HasSubstr;
using testing::ThrowsMessage;
using Type = Core::KelvoDataType;

TEST(KelvoDocument, ItsHelpersConvertColumnsAndBrokenText) {
  using namespace Torvane::IO::Kelvo::Utilities::DataUtilities;
  const Core::KelvoColumns columns{{"id", {Type::Int, KelvoConstraint::Unique}}, {"name", {Type::Text}}};
  EXPECT_EQ(ConvertToBytes(columns), "id\a\a0,1\a\aname\a\a2,0\a\a");
  EXPECT_EQ(At(columns, 1).Type, Type::Text);
  EXPECT_THROW(At(columns, 2), std::out_of_range);
  EXPECT_EQ(ConvertToString("剑\xFF"), "剑\uFFFD");
}

TEST(KelvoDocument, WritesTheFormatByteForByte) {
  KelvoDocument document;
  EXPECT_EQ(Gzip::Decompress(document.GetBytes()), Magic);

  auto& table = document.AddTable("Item", {{"id", {Type::Int, KelvoConstraint::Unique}}, {"name", {Type::Text}}});
  table.CreateRow().Set("id", 1).Set("name", "Sword");
  table.CreateRow().Set("id", -5);
  const std::string parts = "AAAAAAA2/id/0,1/name/2,0/1/Sword/-5//";
  EXPECT_EQ(Gzip::Decompress(table.GetBytes()), Parts(parts));
  EXPECT_EQ(Gzip::Decompress(document.GetBytes()), Magic + Record("Item", parts));
}

TEST(KelvoDocument, DoublesHaveFifteenDigits) {
  const std::pair<engine::Value, std::string> cases[] = {
      {0.0001, "0.0001"},          {0.00001, "1E-05"}, {1e15, "1E+15"},
      {1e14, "100000000000000"},   {-2.5, "-2.5"},     {1.0 / 3, "0.333333333333333"},
      {0.1f, "0.100000001490116"}, {true, "True"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(Utilities::KelvoUtilities::ToKelvoValue(value)->ToString(), text);
}

TEST(KelvoDocument, ReadsWhatOtherWritersMayWrite) {
  KelvoDocument document;
  document.FromBytes(File(Record("a\bb", "A3AA/i/0,0,9/d/1,0/t/2,0/ +7 /1E-05/x\ay/-9223372036854775808/.5//rest") +
                          Record(std::string(64, 'n'), "1/only/-1,0/")));
  std::vector<std::string> cells;
  for (const auto& row : document.Get("ab")) {
    for (const auto& [column, cell] : *row) cells.push_back(cell->ToString());
  }
  EXPECT_THAT(cells, testing::ElementsAre("7", "1E-05", "xy", "-9223372036854775808", "0.5", ""));
  EXPECT_EQ(document.Get(std::string(64, 'n')).RowCount(), 0u);
  EXPECT_THROW(document.Get("c"), KelvoTableNotFoundException);
}

TEST(KelvoDocument, ReadsAnotherEncodersStreamAlsoWithBytesBehindIt) {
  // With a file name in its header, and one stored block.
  const std::string stream = "\37\213\10\10\0\0\0\0\0\377\156\0\1\14\0\363\377"s + Magic + "\217\2\31\152\14\0\0\0"s;
  EXPECT_EQ(Gzip::Decompress(stream), Magic);
  EXPECT_EQ(Gzip::Decompress(stream + "\1\0\0\0"s), Magic);
}

TEST(KelvoDocument, SplittingAgreesWithAByteByByteReader) {
  std::mt19937 random(1);
  const std::string pieces[] = {"\a\a", "\a\a", "\a\a", "a", "bcd", "\0"s, "\a"};
  for (int round = 0; round < 2000; ++round) {
    std::string bytes;
    for (int i = random() % 100; i > 0; --i) bytes += pieces[random() % (random() % 20 ? 6 : 7)];
    std::vector<std::string> parts(1);
    for (char pending = 0; const char byte : bytes) {
      if (byte != '\a') parts.back() += byte;
      if (byte == '\a' && pending == '\a') {
        parts.emplace_back();
        pending = 0;
      } else if (byte != 0) {
        pending = byte;
      }
    }
    parts.pop_back();
    ASSERT_EQ(Utilities::DataUtilities::Split(bytes), parts);
  }
}

TEST(KelvoDocument, ShortNumbersReadAsTheGeneralParserReadsThem) {
  for (const char* text :
       {"0", "-0.1", "0.3", "12.", "123456789.12345", "0.1234567890123456", "1e3", "999999999999999"}) {
    const std::string part = Parts(text + "/"s);
    EXPECT_EQ(Utilities::PartReader(part).NextDouble(), engine::Parse<double>(text)) << text;
  }
}

TEST(KelvoDocument, RefusesBadFilesAndSaysWhere) {
  const std::pair<std::string, std::string> cases[] = {
      {"no gzip", "gzip data"},
      {File("").substr(0, 20), "ends too early"},
      {Gzip::Compress("vwrx84017357"), "Kelvo error: Invalid kelvo document. Error occured when parsing : File header"},
      {File("short"), "Table header"},
      {File(Header("T", "-96")), "Table size (table T)"},
      {File(Header("T", "5") + "1234"), "Table size (table T)"},
      {File(Header("T", "4") + "1234"), "(table T)"},
      {File(Record("T", "0/") + Record("T", "0/")), "Table name T duplicate in document."},
      {File(Record("T'", "0/")), "cannot contain any escape charater. Error in T'."},
      {File(Record("T", "")), "Column count (table T)"},
      {File(Record("T", "-1/x/")), "Column count (table T)"},
      {File(Record("T", "0/x/")), "Cells without columns (table T)"},
      {File(Record("T", "2147483647/a/0,0/")), "Columns (table T)"},
      {File(Record("T", "2/a/0,0/a/0,0/")), "same key"},
      {File(Record("T", "2/a/0,0/b/0,0/1/2/3/")), "Incomplete row (table T, column b, row 1)"},
      {File(Record("T", "1/a/7,0/1/")), "Unknown type (table T, column a, row 0)"},
      {File(Record("T", "1/a/0,0/1/1.5/")), "\"1.5\" (table T, column a, row 1)"},
      {File(Record("T", "1/a/1,0//")), "(table T, column a, row 0)"},
      {File(Record("T", "1/a/0,1/1/3/2/+03/")),
       "Constraint Unique fail on a when modify values. (table T, column a, row 3)"},
      {File(Record("T", "1/a/1,1/1.0/1/")), "Constraint Unique"},
      {File(Record("T", "1/a/2,3/A/A/")), "Constraint Unique"},
      {File(Record("T", "1/a/2,3/ /")), "Constraint NotNull"},
      {File(Record("T", "1/a/2,3/Aé/")), "Constraint AllUpper"},
      {File(Record("T", "1/a/2,4/a/aB/")), "Constraint AllLower"},
      {File(Record("T", "1/a/2,0/" + std::string(6 << 20, 'x') + "/")), "more than its size justifies"},
      {File(Record("T", "1/a/2,0/" + std::string(200'000, '/'))), "more than its size justifies (table T)"},
  };
  for (const auto& [bytes, message] : cases) {
    KelvoDocument document;
    EXPECT_THAT([&] { document.FromBytes(bytes); }, ThrowsMessage<std::exception>(HasSubstr(message)));
    EXPECT_TRUE(document.begin() == document.end());
  }
}

TEST(KelvoDocument, RefusesTextsThatWouldShiftLaterCells) {
  const auto write = [](std::string first, std::string second) {
    Core::KelvoTable table("T");
    table.AddColumn("a", {Type::Text}).CreateRow().Set("a", first);
    table.CreateRow().Set("a", second);
    return Gzip::Decompress(table.GetBytes());
  };
  EXPECT_EQ(write("x\ay\a", "z"), Parts("AAAAAAA1/a/2,0/x\ay\a/z/"));
  EXPECT_THAT([&] { write("", "x\a\ay"); }, ThrowsMessage<KelvoException>(HasSubstr("(table T, column a, row 1)")));
  EXPECT_THROW(write("\a\0\0\a"s, ""), KelvoException);
  EXPECT_THROW(write("x\a", "\ay"), KelvoException);
}

TEST(KelvoDocument, KeepsConstraintsWhileItIsEdited) {
  KelvoDocument document;
  document.FromBytes(File(Record("T", "1/id/0,1/1/2/")));
  Core::KelvoTable& table = document.Get("T");
  Core::KelvoRow& row = table.CreateRow();
  EXPECT_THROW(row.Set("id", 2), KelvoConstraintFailException);
  row.Set("id", 3).Set("id", 3);
  (*table.begin())->Set("id", 4);
  row.Set("id", 1);
  EXPECT_THROW(row.Set("id", "4"), KelvoConstraintFailException);

  table.AddColumn("weight", {Type::Double});
  row.FromBytes(Parts("8/0.25/"));
  EXPECT_EQ(row[1].GetValue().As<double>(), 0.25);
  EXPECT_EQ(row.GetBytes(), Parts("8/0.25/"));
  EXPECT_THAT([&] { row.Get(2); }, ThrowsMessage<std::out_of_range>("Index 2 out of range in kelvo row."));
  EXPECT_THROW(row.Set("name", 1), KelvoColumnNotFoundException);
  EXPECT_THROW(table.AddColumn("id", {}), KelvoDuplicateColumnException);
  EXPECT_THROW(document.AddTable(std::string(65, 'n')), KelvoNameTooLongException);
  EXPECT_THROW(Utilities::KelvoValueUtilities::AsString(row["id"]), KelvoDataTypeIncapableException);
}

}  // namespace
