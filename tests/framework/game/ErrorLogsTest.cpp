#include "engine/base/async/Threads.h"
#include "engine/base/system/Clock.h"
#include "engine/base/system/Files.h"
#include "framework/ashgrove/exceptions/ExceptionManager.h"
#include "framework/game/log/LogRecorder.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace Ashgrove::Exceptions;
using namespace std::chrono_literals;

using ErrorLogsTest = GameTest;

TEST_F(ErrorLogsTest, ErrorsOfAnyThreadLandInTheFileOfTheirSecond) {
  const std::filesystem::path folder = App.UserFolder() / "Logs";
  Clock::SetUtcOffset(8h);
  Clock::Set(DateTime(2026, 3, 1, 1, 2, 3, DateTimeKind::Utc));
  Log::Warning("not recorded");
  EXPECT_FALSE(exists(folder));

  Log::Error("one");
  Workers::Run([] { Log::Write(LogLevel::Exception, "two", "here"); });
  Workers::WaitUntilIdle();
  Clock::Advance(1s);
  Log::Error("three");
  EXPECT_EQ(Logged.TakeErrors().size(), 3);
  EXPECT_EQ(Files::Read(folder / "2026_03_01_09_02_03.log"),
            "[time]:2026-03-01 09:02:03\r\n[type]:Error\r\n[exception message]:one\r\n[stack Trace]:\r\n"
            "[time]:2026-03-01 09:02:03\r\n[type]:Exception\r\n[exception message]:two\r\n[stack Trace]:here\r\n");
  EXPECT_THAT(Files::Read(folder / "2026_03_01_09_02_04.log"), testing::HasSubstr("three"));
  EXPECT_EQ(status(folder).permissions(), std::filesystem::perms::owner_all);
}

TEST_F(ErrorLogsTest, NoTextCommandsTheTerminal) {
  Log::Error("a\x1b]0;b\a\r\u009b1m\x7f\n\t机甲");
  EXPECT_THAT(Logged.TakeErrors(), testing::ElementsAre("a?]0;b???1m?\n\t机甲"));
}

TEST_F(ErrorLogsTest, AFolderThatCannotBeMadeCausesNoFurtherError) {
  Files::Write(App.UserFolder() / "Logs", "a file in the way");
  Log::Error("one");
  EXPECT_THAT(Logged.TakeErrors(), testing::ElementsAre("one"));
}

TEST_F(ErrorLogsTest, TheReportHoldsTheLatestError) {
  for (int i = 20; i >= 0; --i) ExceptionManager::I()->LogException(ToString(i), "trace");
  Workers::WaitUntilIdle();
  EXPECT_EQ(Files::Read(ExceptionManager::I()->logFile),
            "================ERROR==================\nCondition : 0\nStack : trace\n"
            "=======================================\n");
}

TEST(ExceptionArgTest, PrintsAsAnArgumentOfTheReporter) {
  EXPECT_EQ(ExceptionArg::FromText("a", "b c").ToString(), " --arg=a:b c ");
  EXPECT_EQ(ExceptionArg::FromFile("log", "/a/../b").ToArgument(), "--file=log:L2I=");
  EXPECT_EQ(ExceptionArg::FromUri("abc").ToArgument(), "--url=YWJj");
}
