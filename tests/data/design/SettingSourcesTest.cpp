#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/system/Clock.h"
#include "framework/game/account/RandomNames.h"
#include "framework/game/time/TimeHelper.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace Vantrel::Data;

using SettingSourcesTest = GameTest;

TEST_F(SettingSourcesTest, TheHelpersReadTheDesignTables) {
  VantrelData& data = DataManager::I()->LocalData.Ensure();
  Model::RandNameData name;
  name.PredecessorName = "Red";
  name.SuccessorName = "Fox";
  data.RandNameTable->SetInfo(1, Share(name));
  EXPECT_EQ(GameHelper::GetRandomName(), "RedFox");

  Model::TimeConfigData reset;
  reset.TimeValue = "05:00:00";
  data.TimeConfig->SetInfo(14, Share(reset));
  Clock::SetUtcOffset(TimeSpan());
  Clock::Set(DateTime(2026, 3, 4, 4, 0, 0, DateTimeKind::Utc));  // a Wednesday
  EXPECT_TRUE(GameHelper::TimeHelper.GetIsInLimit("2", TimeAnalysisType::days_of_week));
}
