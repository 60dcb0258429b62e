#include "app/StartedGameTest.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/base/system/Files.h"
#include "framework/ashgrove/config/Configure.h"
#include "framework/core/MonoEventManager.h"
#include "server/LocalServer.h"

using namespace engine;
using namespace testing;
using Vantrel::Data::DataManager;

using GameStartTest = GameTest;

TEST_F(GameStartTest, RunsToThePlayersRecordAlsoAfterARestart) {
  for (int run = 0; run < 2; ++run) {
    ASSERT_TRUE(StartGame());
    EXPECT_THAT(PlayerModel::LocalRecord()->ActorData.ActorParts,
                ElementsAre(0, 100001, 201001, 201002, 201003, 201004));
    EXPECT_EQ(PlayerData::LocalLevel(), 1);
    EXPECT_TRUE(MonoEventManager::Existing());
    EXPECT_THAT(Logged.TakeInfos(),
                IsSupersetOf({StartsWith("Design data: "), StartsWith("Player record: level 1, 5 parts"),
                              StartsWith("Player properties: attack 80, HP 720, combat effectiveness 368")}));
    App.Restart();
    EXPECT_FALSE(PlayerModel::LocalRecord());
  }
}

TEST_F(GameStartTest, AMissingHubIsOneErrorAndEmptyFields) {
  Sandbox::AddContent({{"Assets/_Assets_HotFix/Config/Others/StaticDataRefConfig.asset", "Class: CurveAsset"}});
  EXPECT_TRUE(StartGame());
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("请检查Path:Config/StaticDataRefConfig")));
  EXPECT_FALSE(StaticDataUtils::Instance()->GameBaseData);
}

TEST_F(GameStartTest, BrokenTablesAreOneErrorAndEndTheStart) {
  const TemporaryFolder streaming;
  Files::Write(streaming.Path() / "CLIENT.klv", "no document");
  Application::Settings().StreamingAssetsPath = streaming.Path();
  Ashgrove::Config::Configure::Load(true);
  EXPECT_FALSE(StartGame());
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(StartsWith("Start-up failed at the design tables: ")));
  EXPECT_FALSE(PlayerModel::LocalRecord());
  EXPECT_THAT([&] { Await(Server::LocalServer::Start({streaming.Path()})); },
              ThrowsMessage<FileError>(HasSubstr("design tables")));
}

TEST_F(GameStartTest, WithoutAStartingWeaponThereIsNoRecord) {
  Await(DataManager::AutoReader());
  Vantrel::Data::LocalData().WeaponConfig->GetInfo(100001)->InitEquipped = 0;
  EXPECT_FALSE(StartGame());
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(StartsWith("Start-up failed at the player's record: ")));
  EXPECT_FALSE(PlayerModel::LocalRecord());
}
