#include "game/progress/reddots/StateCodeUpdateSystem.h"

#include "data/design/DataManager.h"
#include "engine/base/json/Json.h"
#include "framework/core/Holdings.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/reddots/RedDotNotification.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "support/EngineTest.h"

namespace {

using namespace engine;
using namespace testing;
using Update = StateCodeUpdateSystem;

class StateCodes : public GameTest {
 protected:
  StateCodes() {
    Await(Vantrel::Data::DataManager::AutoReader());
    ChapterSystem::Instance().InitChapterData();
  }

  // What the update announces for that record; none when it announces nothing.
  static Shared<IRedDotNotification> News(void (*update)(), const std::string& record) {
    PlayerModel::SetServerRecord(Json::Read<Shared<Internet::Data::PlayerInfo>>(record));
    Shared<IRedDotNotification> news;
    Holdings held;
    held.Listen<UIStateCodeUpdateEvent>([&](const auto& event) { news = event.RedDotNotification; });
    update();
    EventManager::Instance().Drain();
    return news;
  }
  static std::vector<int> Listed(const Shared<IRedDotNotification>& news) {
    return news->IsOn() ? news->Body()->at(0).As<std::vector<int>>() : std::vector<int>();
  }
};

TEST_F(StateCodes, NoRecordIsNoNewsAndAnEmptyOneIsOff) {
  for (const auto update :
       {Update::UpdateChallengeAccessable, Update::UpdateMainChapterRewardAvailable, Update::UpdateOverflowAvailable,
        Update::UpdatePlayerBagItemUseable, Update::UpdateChallengeEndlessRewardLevelAvailable}) {
    EXPECT_FALSE(News(update, "null"));
    const auto news = News(update, "{}");
    EXPECT_FALSE(news->IsOn());
    EXPECT_THAT(*news->Body(), IsEmpty());
  }
}

TEST_F(StateCodes, ChapterRewardsCountWithinTheirDifficulty) {
  const std::tuple<const char*, const char*, bool> cases[] = {
      {R"("1": 1102)", R"("1102": {"Map": {"2": false}})", true},
      {R"("1": 1102)", R"("1102": {"Map": {"2": true, "3": false}})", false},
      {R"("1": 1102)", R"("1101": {"Map": {"5": false}})", true},
      {R"("1": 1101)", R"("1101": {"Map": {"2": false}}, "1102": {"Map": {"2": false}})", false},
      {R"("1": 1102, "2": 2101)", R"("1102": {"Map": {"5": false}}, "77": {"Map": {"1": false}})", false},
  };
  for (const auto& [furthest, rewards, lit] : cases) {
    const std::string record = Format(R"({{"ChapterState": {{"ChapterProgress": {{"1102": 2}},
        "CurrentMaxMainChapterId": {{{0}}}, "ChapterRewardLevelNode": {{{1}}}}}}})",
                                      furthest, rewards);
    EXPECT_EQ(News(Update::UpdateMainChapterRewardAvailable, record)->IsOn(), lit) << record;
  }
}

TEST_F(StateCodes, ChipFragmentsAreUsableUntilTheChipIsOwnedInAnyQuality) {
  const auto usable = [](const char* chips, int fragments) {
    return Listed(
        News(Update::UpdatePlayerBagItemUseable,
             Format(R"({{"PlayerBag": {{"Items": {{"310003": {0}}}, "BioChips": {{{1}}}}}}})", fragments, chips)));
  };
  EXPECT_THAT(usable(R"("7": {"Code": 300001})", 40), ElementsAre(310003));
  EXPECT_THAT(usable("", 39), IsEmpty());
  EXPECT_THAT(usable(R"("7": {"Code": 300003})", 40), IsEmpty());
  EXPECT_THAT(usable(R"("7": {"Code": 300013})", 40), IsEmpty());
}

TEST_F(StateCodes, AnEndlessRewardIsReachedAndNotTaken) {
  const std::tuple<int, const char*, bool> cases[] = {
      {2, R"("3": false)", false}, {3, R"("3": false)", true}, {3, "", false}, {5, R"("3": true, "5": false)", true}};
  for (const auto& [progress, taken, lit] : cases) {
    const std::string record = Format(R"({{"ChapterState": {{"ChapterProgress": {{"4001": {0}}},
        "ChapterRewardLevelNode": {{"4001": {{"Map": {{{1}}}}}}}}}}})",
                                      progress, taken);
    EXPECT_EQ(News(Update::UpdateChallengeEndlessRewardLevelAvailable, record)->IsOn(), lit) << record;
  }
}

TEST_F(StateCodes, NewChallengesAreListedOnceTheyAreOpen) {
  const auto listed = [](int level, const char* hints) {
    return Listed(
        News(Update::UpdateChallengeAccessable,
             Format(R"({{"PlayerBase": {{"Level": {0}}}, "HintState": {{"ChallengeHintState": {{"Data": {1}}}}}}})",
                    level, hints)));
  };
  EXPECT_THAT(listed(5, R"({"401": true, "301": true})"), IsEmpty());
  EXPECT_THAT(listed(6, R"({"301": true, "7": true})"), ElementsAre(301));
  EXPECT_THAT(listed(50, R"({"401": true, "301": false})"), ElementsAre(401));
}

TEST_F(StateCodes, OverflowNeedsOneRunsStaminaOrAnHour) {
  constexpr int Known = 1101, Unknown = 9999;
  const std::tuple<int, const char*, int, int, bool> cases[] = {{Known, "true", 4, 59, false},
                                                                {Known, "true", 5, 0, true},
                                                                {Known, "true", 0, 61, true},
                                                                {Known, "false", 99, 999, false},
                                                                {Unknown, "true", 4, 0, false}};
  for (const auto& [chapter, open, points, minutes, lit] : cases) {
    const std::string record =
        Format(R"({{"ChapterState": {{"CurrentMaxMainChapterId": {{"1": {0}}}}},
        "YieldStat": {{"IsUnLock": {1}, "OverFlowedRecoverStaminaPoints": {2}, "PersistOriginTime": "{3}"}}}})",
               chapter, open, points, (DateTime::UtcNow() - std::chrono::minutes(minutes)).ToIso());
    EXPECT_EQ(News(Update::UpdateOverflowAvailable, record)->IsOn(), lit) << record;
  }
}

}  // namespace
