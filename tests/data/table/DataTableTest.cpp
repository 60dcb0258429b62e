#include <thread>

#include "data/table/DataBinder.h"
#include "data/table/DataRow.h"
#include "data/table/DataTable.h"
#include "data/table/helper/DataCloneHelper.h"
#include "data/table/helper/DataHelper.h"
#include "data/table/helper/DataPathHelper.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/common/Timestamp.h"
#include "framework/ashgrove/exceptions/Exceptions.h"
#include "support/EngineTest.h"

namespace DataTableTests {

using namespace engine;
using namespace Ashgrove::Data::Core;
using namespace Ashgrove::Data::Helper;
using namespace Ashgrove::Exceptions;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct Nut : DataModelBase {
  int Id = 0;
  std::string Note;
  DESCRIBED(Nut)
};
DESCRIBE(Nut) { type.Inherits<DataModelBase>().Key<&Nut::Id>("id").Fields<&Nut::Note>(); }

struct WingNut : Nut {
  int Wings = 2;
  DESCRIBED(WingNut)
};
DESCRIBE(WingNut) { type.Inherits<Nut>().Columns<&WingNut::Wings>(); }

struct LockNut : Nut {
  int Lock = 0;
  DESCRIBED(LockNut)
};
DESCRIBE(LockNut) { type.Inherits<Nut>().Key<&LockNut::Lock>("lock"); }

struct Washer : DataModelBase {
  int Id = 0;
  DESCRIBED(Washer)
};
DESCRIBE(Washer) { type.Inherits<DataModelBase>().Key<&Washer::Id>(""); }

Shared<Nut> NewNut(int id) {
  Nut nut;
  nut.Id = id;
  return Share(nut);
}

struct Receiver : IDataBinder {
  Shared<INotifyPropertyChanged> DataContext() const override { return nullptr; }
  void SetDataContext(Shared<INotifyPropertyChanged>) override {}
  void OnDataChanged(const Value& key, DataChangeType change) override {
    Heard.push_back(Format("{0} {1}", change, key.As<int>()));
  }
  void RegistDataEvent() override {}
  void RemoveDataEvent() override {}

  std::vector<std::string> Heard;
};

TEST(DataTable, MapsOwnColumnsFirstAndNeedsExactlyOneKey) {
  const DataTable<int, WingNut> table;
  std::vector<std::string> columns;
  for (const DataModelProperty& property : table.KnownProperties()) columns.push_back(property.NameMapping);
  EXPECT_THAT(columns, ElementsAre("Wings", "id"));
  EXPECT_EQ(table.TableName(), "");
  EXPECT_THAT(([] { DataTable<int, LockNut>(); }), ThrowsMessage<DuplicateDataKeyException>(HasSubstr("LockNut.Id")));
  EXPECT_THROW((DataTable<int, Washer>()), DataKeyNotFoundException);
}

TEST(DataTable, IsWalkedInKeyOrderWhileItChanges) {
  DataTable<int, Nut> table;
  for (const int id : {7, -1, 3}) EXPECT_EQ(table.SetInfo(id, NewNut(id)), DataChangeType::Insert);
  EXPECT_EQ(table.SetInfo(3, NewNut(30)), DataChangeType::Modify);
  EXPECT_EQ(DataHelper::GetNewKey(table), 8);
  std::vector<int> ids;
  for (const Shared<Nut>& nut : table) {
    table.RemoveInfo(7);
    table.SetInfo(5, NewNut(5));
    ids.push_back(nut->Id);
  }
  EXPECT_THAT(ids, ElementsAre(-1, 30, 7));
  EXPECT_THAT(table.GetAllInfo().Keys(), ElementsAre(-1, 3, 5));
  EXPECT_THROW(table[7]->Notify(), AbsentValue);
  table.ResetInfo();
  EXPECT_FALSE(table.CheckKey(3));
  EXPECT_EQ(table.Count(), 0);
}

TEST(DataTable, TakesRowsFromSeveralThreads) {
  DataTable<int, Nut> table;
  const auto fill = [&](int first) {
    for (int id = first; id < first + 2000; ++id) table.SetInfo(id, NewNut(id));
  };
  std::jthread(fill, 0), std::jthread(fill, 1000), std::jthread(fill, 2000);
  EXPECT_EQ(table.Count(), 4000);
}

TEST(DataTable, ChangesReachTheReceivers) {
  Receiver receiver;
  const Shared<Nut> nut = NewNut(1);
  {
    DataTable<int, Nut> table;
    table.RegistDataEvent(receiver);
    table.RegistDataEvent(receiver);
    table.SetInfo(1, nut, false);
    table.SetInfo(1, nut);
    nut->Clone()->Notify();
    table.RemoveInfo(4);
    table.RemoveInfo(1);
    nut->Notify();
    table.SetInfo(1, nut);
  }
  nut->Notify();
  EXPECT_THAT(receiver.Heard, ElementsAre("Modify 1", "Modify 1", "Remove 4", "Remove 1", "Insert 1"));
}

TEST(DataTable, ScriptsReachRowsByAnUntypedKey) {
  const auto table = std::make_shared<DataTable<int, Nut>>();
  const auto call = [&](std::string_view name, Args arguments) {
    arguments.insert(arguments.begin(), Shared<DataTableBase>(table));
    return Call(*table->GetType().FindMethod(name), nullptr, arguments);
  };
  call("SetInfo", {int64_t{4}, NewNut(4)});
  EXPECT_EQ(call("GetInfo", {4.0}).Target().Type, &Nut::StaticType());
  EXPECT_TRUE(call("GetInfo", {5}).IsNone());
  EXPECT_THROW(call("SetInfo", {5, Share(Washer())}), InvalidCast);
  EXPECT_THROW(call("CheckKey", {nullptr}), std::invalid_argument);
}

TEST(DataHelper, Converts) {
  using DataHelper::Convert;
  EXPECT_TRUE(Convert(TypeOf<int>(), Value()).IsNone());
  EXPECT_EQ(Convert<int>(2.5), 2);
  EXPECT_EQ(Convert<int>(3.5), 4);
  EXPECT_EQ(Convert<int>(" +12 "), 12);
  EXPECT_EQ(Convert<uint64_t>(1e19), 10000000000000000000u);
  EXPECT_EQ(Convert<std::string>(0.1f), "0.1");
  EXPECT_EQ(Convert<std::optional<std::string>>(int64_t{-3}), "-3");
  EXPECT_TRUE(Convert<bool>(1) && Convert<bool>("TRUE"));
  EXPECT_EQ(Convert<DataChangeType>(int64_t{9}), DataChangeType{9});
  EXPECT_EQ(Convert<Ashgrove::Common::Timestamp>("1500").stamp, 1500);
  EXPECT_EQ(Convert(TypeOf<float>(), Torvane::IO::Kelvo::Data::KelvoInt(3)).As<float>(), 3);

  const std::pair<Value, const TypeInfo&> refused[] = {
      {int64_t{1} << 31, TypeOf<int>()}, {"1.0", TypeOf<int>()}, {NAN, TypeOf<int64_t>()},
      {-1, TypeOf<uint64_t>()},          {"1", TypeOf<bool>()},  {"", TypeOf<float>()},
      {"1", TypeOf<DataChangeType>()},   {1, TypeOf<Nut>()}};
  for (const auto& [content, target] : refused)
    EXPECT_THROW(Convert(target, content), DataConvertException) << content.ToString();
}

TEST(DataHelper, ClonesAreIndependent) {
  const Shared<Nut> nut = NewNut(3);
  for (const auto& clone : {DataCloneHelper::DeepClone(nut), DataCloneHelper::DeepCloneByReflection(nut)}) {
    EXPECT_EQ(clone->Id++, 3);
  }
  EXPECT_EQ(nut->Id, 3);
}

TEST(DataRow, GivesCellsByPositionAndName) {
  const DataRow::Names names = Share(std::vector<std::string>{"a", "b"});
  DataRow row(names, {"1", "2"});
  EXPECT_EQ(row[1], "2");
  EXPECT_EQ(*row["a"], "1");
  EXPECT_FALSE(row["c"]);
  EXPECT_THROW(DataRow(names, {"1"}), std::out_of_range);
  row.Dispose();
  EXPECT_TRUE(names->empty());
}

using DataPathTest = EngineTest;

TEST_F(DataPathTest, JoinsTheFolderUnlessThePathIsRooted) {
  using DataPathHelper::GetDataPath;
  EXPECT_EQ(GetDataPath(DataPathType::LocalDataPath, "a"), Application::Settings().StreamingAssetsPath / "a");
  EXPECT_EQ(GetDataPath(DataPathType::PersistentDataPath, "/a"), "/a");
  EXPECT_EQ(GetDataPath(DataPathType::Absolute, "a/b"), "a/b");
  EXPECT_EQ(GetDataPath(DataPathType{9}, "a"), "a");
}

}  // namespace DataTableTests
