#include <random>

#include "data/kelvo/KelvoDatabase.h"
#include "data/kelvo/KelvoInstance.h"
#include "data/kelvo/RawDocument.h"
#include "data/kelvo/document/KelvoExceptions.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/exceptions/Exceptions.h"
#include "support/EngineTest.h"

namespace KelvoDatabaseTests {

using namespace engine;
using namespace Ashgrove::Data::Core;
using namespace Ashgrove::Data::Core::Kelvo;
using namespace RawDocument;
using Ashgrove::Exceptions::DatabaseIOException;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct Bolt : DataModelBase {
  int Id = 0;
  float Weight = -1;
  std::string Label;
  DESCRIBED(Bolt)
};
DESCRIBE(Bolt) { type.Inherits<DataModelBase>().Key<&Bolt::Id>("id").Columns<&Bolt::Weight, &Bolt::Label>(); }

struct Word : DataModelBase {
  std::string Name;
  DESCRIBED(Word)
};
DESCRIBE(Word) { type.Inherits<DataModelBase>().Key<&Word::Name>("name"); }

struct BoltTable : KelvoTable<int, Bolt> {
  DESCRIBED(BoltTable)
};
DESCRIBE(BoltTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Bolts"}); }

struct WordTable : KelvoTable<std::string, Word> {
  DESCRIBED(WordTable)
};
DESCRIBE(WordTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Words"}); }

struct Workshop : KelvoDatabase {
  BoltTable Bolts;
  int NoTable = 0;
  Shared<WordTable> Words = std::make_shared<WordTable>();
  DESCRIBED(Workshop)
};
DESCRIBE(Workshop) {
  type.Inherits<KelvoDatabase>()
      .Attribute(DatabaseAttribute{DataPathType::PersistentDataPath, "shop.klv"})
      .State<&Workshop::Bolts, &Workshop::NoTable, &Workshop::Words>();
}

const std::string GoodBolts = "4/id/0,0/Weight/1,0/extra/2,0/Label/2,2/9/0.5/x/nine/2/1.25//二/9/7/y/later/";
const std::string GoodWords = "1/name/2,1/b/a/";

class KelvoDatabaseTest : public EngineTest {
 protected:
  void Write(const std::string& bolts, const std::string& words = GoodWords) {
    Files::Write(App.UserFolder() / "shop.klv", File(Record("Bolts", bolts) + Record("Words", words)));
  }

  Workshop Shop;
};

TEST_F(KelvoDatabaseTest, BothReadsFillAllTables) {
  Write(GoodBolts);
  for (const auto read : {&Workshop::ReadAllData, &Workshop::ReadAllDataMT}) {
    Workshop shop;
    Await((shop.*read)());
    EXPECT_THAT(shop.Bolts.GetAllInfo().Keys(), ElementsAre(2, 9));
    EXPECT_EQ(shop.Bolts[2]->Weight, 1.25f);
    EXPECT_EQ(shop.Bolts[9]->Label, "later");
    EXPECT_THAT(shop.Bolts[9]->DataListener(), ElementsAre(&shop.Bolts));
    shop.Bolts[9]->UnBind(shop.Bolts);
    EXPECT_THAT(shop.Bolts[2]->DataListener(), ElementsAre(&shop.Bolts));
    EXPECT_THAT(shop.Words->GetAllInfo().Keys(), ElementsAre("a", "b"));
    EXPECT_EQ(shop.Words->DataContext(), &shop);
    EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("No field reads the column extra of the table Bolts."));
  }
}

TEST_F(KelvoDatabaseTest, CellsOfOtherTypesAreConvertedAndMissingColumnsLeftAlone) {
  Write("2/id/1,0/Label/0,0/2.5/+007/", "1/name/0,0/12/");
  Await(Shop.ReadAllDataMT());
  EXPECT_EQ(Shop.Bolts[2]->Label, "7");
  EXPECT_EQ(Shop.Bolts[2]->Weight, -1);
  EXPECT_TRUE(Shop.Words->CheckKey("12"));
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("The table Bolts has no column Weight."));

  Write("1/Label/2,0/first/last/");
  Await(Shop.ReadAllDataMT());
  EXPECT_THAT(Shop.Bolts.GetAllInfo().Keys(), ElementsAre(0, 2));
  EXPECT_EQ(Shop.Bolts[0]->Label, "last");
}

TEST_F(KelvoDatabaseTest, AFailedTableIsNamedAndStaysEmpty) {
  const auto failsWith = [&](const std::string& text) {
    for (const auto read : {&Workshop::ReadAllData, &Workshop::ReadAllDataMT}) {
      EXPECT_THAT([&] { Await((Shop.*read)()); },
                  ThrowsMessage<DatabaseIOException>(
                      testing::AllOf(HasSubstr("IO Exception in database shop.klv. "), HasSubstr(text))));
    }
  };
  EXPECT_THROW(Await(Shop.ReadAllDataMT()), FileError);
  Write("1/id/0,0/1/2147483648/");
  failsWith("Cannot convert int64 to int32 (table Bolts, column id, row 1)");
  EXPECT_EQ(Shop.Bolts.Count(), 0);
  Write(GoodBolts, "1/other/2,0/x/");
  failsWith("Key is null on row 0 of table Words. It may be that the property mapping is not set.");
  Shop.Words->SetTableName("Phrases");
  failsWith("Table Phrases not found in document.");
}

TEST_F(KelvoDatabaseTest, OverlappingSavesEachKeepTheRowsOfTheirMoment) {
  Write(GoodBolts);
  Await(Shop.ReadAllData());
  std::vector<Task<>> saves;
  for (int i = 1; i <= 40; ++i) {
    Shop.Bolts[2]->Label = std::string(i, 'x');
    saves.push_back(Shop.Bolts.SaveData(Shop.Document()));
  }
  Shop.Bolts[2]->Label = "not saved";
  for (const Task<>& save : saves) Await(save);

  Workshop again;
  Await(again.ReadAllData());
  EXPECT_EQ(again.Bolts[2]->Label, std::string(40, 'x'));
}

TEST_F(KelvoDatabaseTest, SavesRowsBackAndKeepsTheDocumentWhenOneIsRefused) {
  Write(GoodBolts);
  Await(Shop.ReadAllData());
  Shop.Bolts[2]->Weight = 0.1f;
  Await(Shop.Bolts.SaveData(Shop.Document()));
  Shop.Bolts[2]->Label = " ";
  EXPECT_THROW(Await(Shop.Bolts.ApplyData(Shop.Document())),
               Torvane::IO::Kelvo::Exception::KelvoConstraintFailException);
  Await(Shop.Bolts.ReadData(Shop.Document()));
  EXPECT_EQ(Shop.Bolts[2]->Label, "二");

  Workshop again;
  Await(again.ReadAllData());
  EXPECT_EQ(again.Bolts[2]->Weight, 0.1f);
  EXPECT_EQ(again.Words->Count(), 2);
  EXPECT_THAT([&] { Shop.Bolts.Flush(nullptr).Detach(); },
              ThrowsMessage<std::exception>("Kelvo does not support data flush."));
}

TEST(KelvoBatches, LeaveOneProcessorFree) {
  EXPECT_THAT(KelvoDatabase::BatchSizes(80, 2), ElementsAre(80));
  EXPECT_THAT(KelvoDatabase::BatchSizes(80, 4), ElementsAre(27, 27, 26));
  EXPECT_THAT(KelvoDatabase::BatchSizes(80, 8), ElementsAre(12, 12, 12, 12, 12, 12, 8));
  EXPECT_THAT(KelvoDatabase::BatchSizes(2, 5), ElementsAre(1, 1, 0, 0));
}

// Changes are made on each of the three levels, since the checksums would catch all that are made outside.
TEST_F(KelvoDatabaseTest, MutatedDocumentsAreReadWholeOrNotAtAll) {
  std::mt19937 random(20261226);
  const auto mutate = [&](std::string bytes) {
    const std::string likely[] = {"\a", "\a\a", std::string(1, '\0'), "\b", "-", "9", "A", ",",
                                  ".",  "E",    "99999999999"};
    for (int changes = 1 + random() % 3; changes > 0 && !bytes.empty(); --changes) {
      const size_t at = random() % bytes.size();
      const unsigned how = random() % 8;
      if (how == 0) bytes.resize(at);
      if (how == 1) bytes.erase(at, random() % 6);
      if (how == 2 || how == 3) bytes[at] = static_cast<char>(random());
      if (how >= 4) bytes.replace(at, how % 2, likely[random() % std::size(likely)]);
    }
    return bytes;
  };

  int read = 0;
  for (int round = 0; round < 4000; ++round) {
    const int level = round % 4;
    const std::string records =
        Record("Bolts", level < 2 ? mutate(Parts(GoodBolts)) : GoodBolts) + Record("Words", GoodWords);
    const std::string file = File(level == 2 ? mutate(records) : records);
    KelvoInstance instance{Share(Torvane::IO::Kelvo::KelvoDocument())};
    BoltTable bolts;
    try {
      instance.Document->FromBytes(level == 3 ? mutate(file) : file);
      bolts.ReadNow(instance);
    } catch (const std::exception& error) {
      if (level < 2) {
        ASSERT_THAT(error.what(), HasSubstr("table Bolts"));
      }
      ASSERT_EQ(bolts.Count(), 0);
      continue;
    }
    ++read;
    // What the reader accepts, the writer can write and the reader takes again.
    Torvane::IO::Kelvo::KelvoDocument again;
    again.FromBytes(instance.Document->GetBytes());
    ASSERT_EQ(again.Get("Bolts").RowCount(), instance.Get("Bolts").RowCount());
  }
  EXPECT_GT(read, 100);
  EXPECT_LT(read, 2000);
}

}  // namespace KelvoDatabaseTests
