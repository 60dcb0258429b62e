#include "data/store/json/JsonDatabase.h"
#include "data/store/json/JsonInstance.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/exceptions/Exceptions.h"
#include "support/EngineTest.h"

namespace JsonStoreTests {

using namespace engine;
using namespace Ashgrove::Data::Core;
using namespace Ashgrove::Data::Core::Kelvo;
using namespace std::string_literals;
using Ashgrove::Data::Core::Json::JsonDatabase;
using Ashgrove::Data::Core::Json::JsonIgnore;
using Ashgrove::Exceptions::DatabaseIOException;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct Medal : DataModelBase {
  std::string Name;
  uint64_t Serial = 5;
  std::vector<float> Times;
  int Cache = 0;
  DESCRIBED(Medal)
};
DESCRIBE(Medal) {
  type.Inherits<DataModelBase>()
      .Key<&Medal::Name>("column")
      .Fields<&Medal::Serial, &Medal::Times, &Medal::Cache>()
      .With(JsonIgnore{});
}

struct MedalTable : JsonTable<std::string, Medal> {
  DESCRIBED(MedalTable)
};
DESCRIBE(MedalTable) { type.Inherits<JsonTableBase>().Attribute(DataTableAttribute{"Medals"}); }

struct Cabinet : JsonDatabase {
  MedalTable Medals;
  DESCRIBED(Cabinet)
};
DESCRIBE(Cabinet) {
  type.Inherits<JsonDatabase>()
      .Attribute(DatabaseAttribute{DataPathType::PersistentDataPath, "cabinet.json"})
      .State<&Cabinet::Medals>();
}

class JsonStoreTest : public EngineTest {
 protected:
  void Read(const std::string& text) {
    Files::Write(Db.FullPath(), text);
    Await(Db.ReadAllData());
  }

  Cabinet Db;
};

TEST_F(JsonStoreTest, SavesItsTablesAndKeepsWhatIsNotItsOwn) {
  Read(R"({"Other": {"a": [1, 2.5, null]}, "Medals": [{"Name": "b", "Serial": 1}, {"Name": "b", "What": 1, "Cache": 3},
           {"Name": "a", "Serial": 18446744073709551615, "Times": [0.1]}]})");
  EXPECT_EQ(Db.Medals["b"]->Cache, 0);
  Await(Db.SaveAllData());
  EXPECT_EQ(Files::Read(Db.FullPath()),
            R"({"Other":{"a":[1,2.5,null]},"Medals":[{"Name":"a","Serial":18446744073709551615,"Times":[0.1]},)"
            R"({"Name":"b","Serial":5,"Times":[]}]})");

  Db.Medals.ResetInfo();
  Await(Db.Medals.SaveData(Db.Document()));
  EXPECT_EQ(Files::Read(Db.FullPath()), R"({"Other":{"a":[1,2.5,null]},"Medals":[]})");
}

TEST_F(JsonStoreTest, AByteOrderMarkSelectsTheEncoding) {
  const std::string text = R"({"Medals":[{"Name":"a"}]})";
  const struct {
    std::string Mark, Before, After;
  } encodings[] = {{"\xEF\xBB\xBF"},
                   {"\xFF\xFE", "", "\0"s},
                   {"\xFE\xFF", "\0"s},
                   {"\xFF\xFE\0\0"s, "", "\0\0\0"s},
                   {"\0\0\xFE\xFF"s, "\0\0\0"s}};
  for (auto [bytes, before, after] : encodings) {
    for (const char c : text) bytes += before + c + after;
    Db.Medals.ResetInfo();
    Read(bytes);
    EXPECT_TRUE(Db.Medals.CheckKey("a"));
  }
}

TEST_F(JsonStoreTest, OnlyTheFilesOwnFailuresComeUnwrapped) {
  EXPECT_THROW(Await(Db.SaveAllData()), DatabaseIOException);
  EXPECT_THROW(Await(Db.ReadAllData()), FileError);
  EXPECT_THROW(Read("{broken"), JsonError);
  EXPECT_THROW(Await(Db.SaveAllData()), DatabaseIOException);
  EXPECT_EQ(Files::Read(Db.FullPath()), "{broken");

  const std::pair<std::string, std::string> cases[] = {
      {"{}", "IO Exception in database cabinet.json"},
      {R"({"Medals": [3]})", "no object"},
      {R"({"Medals": [{"Name": "x", "Serial": []}]})", "Serial"},
      {R"({"Medals": [{"Name": "kept"}, {"Serial": 1}]})", "Key is null on row 1 of table Medals."}};
  for (const auto& [text, message] : cases)
    EXPECT_THAT([&] { Read(text); }, ThrowsMessage<DatabaseIOException>(HasSubstr(message)));
  EXPECT_THAT(Db.Medals.GetAllInfo().Keys(), testing::ElementsAre("kept"));
}

}  // namespace JsonStoreTests
