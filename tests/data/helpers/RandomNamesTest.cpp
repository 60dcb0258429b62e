#include "data/helpers/RandomNames.h"

#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace Vantrel::Data;

using RandomNamesTest = GameTest;

TEST_F(RandomNamesTest, ANameIsMadeOfTheTablesPartsOnceThereAreAny) {
  VantrelData& data = DataManager::I()->LocalData.Ensure();
  EXPECT_THROW(GameHelper::GetRandomName(), std::runtime_error);

  const auto add = [&](int id, const char* prefix, const char* suffix) {
    Model::RandNameData row;
    row.PredecessorName = prefix;
    row.SuccessorName = suffix;
    data.RandNameTable->SetInfo(id, Share(row));
  };
  add(1, "Iron", "");
  add(2, "Red", "Fox");
  std::set<std::string> names;
  for (int i = 0; i < 100; ++i) names.insert(GameHelper::GetRandomName());
  EXPECT_THAT(names, testing::ElementsAre("IronFox", "RedFox"));
}
