#include "engine/base/text/Text.h"

#include "engine/base/system/Clock.h"
#include "engine/base/text/Parse.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace std::chrono_literals;

TEST(Format, NumbersPatternsAndPadding) {
  const std::pair<std::string, std::string> cases[] = {
      {ToString(0.15f * 100), "15"},
      {ToString(0.0001), "0.0001"},
      {ToString(0.00001), "1E-05"},
      {ToString(1e7f), "1E+07"},
      {ToString(1.0 / 3), "0.333333333333333"},
      {ToString(-0.0f), "0"},
      {ToString(2.675, "F2"), "2.68"},
      {ToString(-0.04f, "F1"), "0.0"},
      {ToString(99.96f, "F1"), "100.0"},
      {ToString(0.5f, "F0"), "1"},
      {ToString(1234567, "N0"), "1,234,567"},
      {ToString(-7, "D3"), "-007"},
      {ToString(1.5f, "0.##"), "1.5"},
      {ToString(5, "00"), "05"},
      {ToString(0, "00"), "00"},
      {ToString(0.126f, "0.0%"), "12.6%"},
      {ToString(255, "X4"), "00FF"},
      {ToString(0.1f, "R"), "0.1"},
      {ToString(INT64_MIN), "-9223372036854775808"},
      {ToString(DateTimeKind::Utc), "Utc"},
      {Format("{1}{{{0:F1}}}{2,3}|{2,-3}|", 2.f, "甲", "乙"), "甲{2.0}  乙|乙  |"}};
  for (const auto& [actual, expected] : cases) EXPECT_EQ(actual, expected);
  for (const char* broken : {"{1}", "{", "}", "{x}", "{0:Q}"}) EXPECT_THROW(Format(broken, 1), FormatError) << broken;
}

TEST(Parse, TakesWholeTextsWithinRange) {
  EXPECT_EQ(TryParse<int32_t>(" +12\t"), 12);
  EXPECT_EQ(TryParse<int64_t>("9223372036854775807"), INT64_MAX);
  EXPECT_EQ(TryParse<float>("-1.5e2"), -150.f);
  for (const char* bad : {"", "12x", "1.0", "2147483648", "+-1", "1 2"}) EXPECT_FALSE(TryParse<int32_t>(bad)) << bad;
  for (const char* bad : {"inf", "1e99", "1,5"}) EXPECT_FALSE(TryParse<float>(bad)) << bad;
}

TEST(Text, CountsCharactersAndUnits) {
  const std::string text = "a第😀";
  EXPECT_EQ(Text::Length(text), 3u);
  EXPECT_EQ(Text::Utf16Length(text), 4u);
  EXPECT_EQ(Text::FromUtf16(Text::ToUtf16(text)), text);
  EXPECT_EQ(Text::Substring(text, 1, 1), "第");
  EXPECT_EQ(Text::Decode("\xE7\xAC"
                         "a\xC0\x80"),
            U"\uFFFD\uFFFDa\uFFFD\uFFFD");
  EXPECT_EQ(Text::Trim("\u3000 a b\n"), "a b");
  EXPECT_THAT(Text::Split("a||b|", "|"), testing::ElementsAre("a", "", "b", ""));
}

TEST(DateTime, FollowsTheReplacedClockAndZone) {
  const Sandbox sandbox;
  Clock::SetUtcOffset(8h);
  Clock::Set(DateTime(2024, 2, 28, 16, 0, 0, DateTimeKind::Utc));
  Sandbox::Advance(0.5f);
  EXPECT_EQ(DateTime::Now().ToIso(), "2024-02-29T00:00:00.5+08:00");
  EXPECT_EQ(DateTime::Now().DayOfWeek(), 4);
  EXPECT_EQ(DateTime::Now().ToUnixSeconds(), 1709136000);
  EXPECT_EQ(DateTime::TryParse("2024-01-01T00:00:00.1234567-01:30")->ToIso(), "2024-01-01T09:30:00.1234567+08:00");
  for (const char* bad : {"2023-02-29", "2024-01-01T24:00", "2024-01-01x", ""})
    EXPECT_FALSE(DateTime::TryParse(bad)) << bad;
}
