/*
 * Checks how settings are read from a JSON file, how placeholders in text are filled, and how
 * timestamps convert. Some tests replace Config.json with their own before asking Configure for a
 * value; the first uses the one that is shipped. The same mapping that fills placeholders in the
 * settings also serves as a model for a text template.
 */
#include "engine/base/json/Json.h"
#include "framework/ashgrove/common/TextTemplate.h"
#include "framework/ashgrove/common/Timestamp.h"
#include "framework/ashgrove/config/ConfigMapping.h"
#include "framework/ashgrove/config/Configure.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace testing;
using namespace Ashgrove::Config;
using namespace std::chrono_literals;

using ConfigureTest = EngineTest;

TEST_F(ConfigureTest, TheShippedPathsLieInTheApplicationsFolders) {
  EXPECT_EQ(Configure::LOG_PATH(), App.UserFolder() / "Logs");
  EXPECT_THAT(Configure::LOCAL_DATA_PATH(), StartsWith(Application::Settings().StreamingAssetsPath));
  EXPECT_THROW(Configure::GetPath("NOWHERE"), Ashgrove::Exceptions::AshgroveException);
}

TEST_F(ConfigureTest, ReadsPathsByPlatformAndItemsByKeyOrPosition) {
  App.AddContent({{"Resources/Ashgrove/Config.json", R"({
    "ashgrove": {"paths": {"A": {"Default": "d", "Linux": "${platform}"}, "B": {"Default": "d", "Linux": ""}},
                 "EventArgs": {"Hit": [1, "x"]}},
    "config": {"list": [{"name": "${productName}", "size": 2}]}})"}});
  // The entry for the running platform beats Default, and its placeholder is filled in.
  EXPECT_EQ(Configure::GetPath("A"), "Linux");
  // An empty platform entry counts as absent, so Default is used.
  EXPECT_EQ(Configure::GetPath("B"), "d");
  EXPECT_EQ(Configure::KnownEventArguments().At("Hit"), R"([1,"x"])");
  const ConfigItem list = Configure::Get("list");
  EXPECT_EQ(list.ToString(), R"([{"name":"Morrowgate","size":2}])");
  EXPECT_EQ(list[0]->GetChild("size"), "2");
  // A missing child gives an empty string and a position past the end gives null, while an unknown
  // key at the top throws.
  EXPECT_EQ(list[0]->GetChild("colour"), "");
  EXPECT_FALSE(list[1]);
  EXPECT_THROW(Configure::Get("other"), KeyNotFound);
}

TEST_F(ConfigureTest, AMissingSectionFailsTheLoad) {
  // The section "config" is left out, while "ashgrove" is complete though empty.
  App.AddContent({{"Resources/Ashgrove/Config.json", R"({"ashgrove": {"paths": {}, "EventArgs": {}}})"}});
  EXPECT_THROW(Configure::Load(), JsonError);
}

TEST_F(ConfigureTest, ATemplateFillsWhatItsModelMaps) {
  Ashgrove::Common::TextTemplate text("${platform}/${platform} ${who} ${open");
  text.Bind(ConfigMapping::I());
  // A repeated name is listed once, and "${open" is none because its brace is not closed. A name
  // without a mapping stays in the text as written and is logged.
  EXPECT_THAT(text.GetPlaceholders(), ElementsAre("platform", "who"));
  EXPECT_EQ(text.Parse(), "Linux/Linux ${who} ${open");
  EXPECT_THAT(Logged.TakeInfos(), Contains("Place holder who not found!"));
}

TEST(TimestampTest, CountsMillisecondsFromTheEpoch) {
  using Ashgrove::Common::Timestamp;
  using namespace Ashgrove::Utility::DateTimeUtilities;
  EXPECT_EQ(Timestamp(StartTime() + 1500900us).stamp, 1500);
  // Part of a millisecond is cut towards zero; rounding down would give -1501.
  EXPECT_EQ(Timestamp(StartTime() - 1500900us).stamp, -1500);
  EXPECT_EQ(GetDateTime(86400), DateTime(1970, 1, 2));
  // Text is counted in units of 100 ns, so ten million make one second, whereas the number above
  // counts seconds.
  EXPECT_EQ(GetDateTime("10000000"), StartTime() + 1s);
  EXPECT_EQ(AsTimestamp(86400).ToDateTime(), DateTime(1970, 1, 2));
  // The sum is 5 + 1000 = 1005 ms, and 1000 less leaves 5.
  EXPECT_EQ(Timestamp(5) + 1s - Timestamp(1000), 5ms);
}
