#include "data/helpers/TimeHelper.h"

#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/system/Clock.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace std::chrono_literals;
using namespace Vantrel::Data;

class TimeHelperTest : public GameTest {
 protected:
  // A Wednesday, at four in the morning by the device.
  TimeHelperTest() {
    Clock::SetUtcOffset(8h);
    Clock::Set(DateTime(2026, 3, 3, 20, 0, 0, DateTimeKind::Utc));
  }

  TimeHelper& Helper = GameHelper::TimeHelper;
};

TEST_F(TimeHelperTest, FollowsTheServerWhateverTheZone) {
  const int64_t now = Helper.GetCurrentTimeSpan();
  Helper.UpdateSvrDateTime(DateTime(2026, 3, 3, 19, 59, 30));
  EXPECT_EQ(Helper.GetCurrentSvrTimeSpan(), now - 30);
  EXPECT_EQ(Helper.StampToDateTime(ToString(now)), DateTime(2026, 3, 4, 4, 0, 0));
  EXPECT_EQ(Helper.DateTimeToStamp(DateTime(2026, 3, 4, 4, 0, 0)), now);
}

TEST_F(TimeHelperTest, PrintsSpans) {
  const TimeSpan span = Helper.GetTimeSpan(1, 2, 3, 4);
  EXPECT_EQ(Helper.GetFormatTimeSpanStr(span, "other"), "26 : 03 : 04");
  EXPECT_EQ(Helper.GetFormatTimeSpanStr(span, "h:m:s"), "26:03:04");
  EXPECT_EQ(Helper.GetFormatTimeSpanStr(span, "d@h@m"), "1天:02 : 03 : 04");
}

TEST_F(TimeHelperTest, ReadsTimeLimits) {
  using enum TimeAnalysisType;
  EXPECT_TRUE(Helper.GetIsInLimit("2026-03-04 04:00:00~2026/3/4 4:01", once));
  for (const char* limit : {"2026-03-01~2026-03-04", "2026-03-01", "soon~2027-01-01"}) {
    EXPECT_FALSE(Helper.GetIsInLimit(limit, once)) << limit;
  }
  Model::TimeConfigData reset;
  reset.TimeValue = "5:00:00";
  DataManager::I()->LocalData.Ensure().TimeConfig->SetInfo(14, Share(reset));
  EXPECT_TRUE(Helper.GetIsInLimit("1|2", days_of_week));
  Helper.timerLerp = -3600;
  EXPECT_FALSE(Helper.GetIsInLimit("1|2", days_of_week));
  EXPECT_THROW(Helper.GetIsInLimit("x", days_of_week), FormatError);
  EXPECT_TRUE(Helper.GetIsInLimit("x", cycle_week));
}
