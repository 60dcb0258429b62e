#include "engine/preferences/Preferences.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/IPlayerModel.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/account/RandomNames.h"
#include "framework/game/account/SaveFlags.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;

class AccountTest : public EngineTest, public IPlayerModel {
 protected:
  bool IsOnline() const override { return true; }
  Shared<Internet::Data::PlayerInfo> ServerRecord() const override { return record_; }

  void LogIn(const char* id) {
    record_.Ensure().IdB64 = id;
    record_->ServerId = 3;
    PlayerModel::Register(this);
  }

 private:
  Shared<Internet::Data::PlayerInfo> record_;
};

TEST_F(AccountTest, TheFirstLoginOfARunFixesThePrefixOfTheKeys) {
  PlayerPrefsMgr::SetInt("BGMMute", 1);
  LogIn("X");
  EXPECT_EQ(PlayerPrefsMgr::GetInt("BGMMute", 7), 7);
  EXPECT_EQ(PlayerPrefsMgr::GetIntWithoutSpecialKey("BGMMute"), 1);
  LogIn("Y");
  PlayerPrefsMgr::SetFloat("BGMVolume", 0.5f);

  App.Restart();
  LogIn("Y");
  EXPECT_EQ(PlayerPrefsMgr::GetFloat("BGMVolume", 0.8f), 0.8f);
  EXPECT_EQ(Preferences::GetFloat("X3BGMVolume"), 0.5f);
}

TEST_F(AccountTest, APassedGuideCountsAtOnceAndIsSentToTheServer) {
  std::vector<std::string> sent;
  EventManager::AddListener<NetworkEvent>(
      [&](auto& e) { sent.push_back(Format("{0} {1}={2}", e.type, e.saveKey, e.saveValue)); });
  GameHelper::SendGuidePass(1005);
  EXPECT_TRUE(GameHelper::GetGuideStateById(1005));
  EventManager::Instance().Drain();
  EXPECT_THAT(sent, ElementsAre("SaveData Guide_1005=Passed"));

  GameHelper::InitNetSaveData();
  EXPECT_FALSE(GameHelper::GetGuideStateById(1005) || GameHelper::PassComic());
  EXPECT_FALSE(GameHelper::GetGuideStateById(0) || GameHelper::NetSavaPassed(""));
  EXPECT_EQ(Logged.TakeErrors().size(), 2);
}

TEST_F(AccountTest, ANameIsMadeOfTheTablesPartsOnceThereAreAny) {
  EXPECT_THROW(GameHelper::GetRandomName(), std::runtime_error);
  GameHelper::SetNamePartsSource([] { return std::vector<GameHelper::NameParts>{{"Iron", ""}, {"Red", "Fox"}}; });
  std::set<std::string> names;
  for (int i = 0; i < 100; ++i) names.insert(GameHelper::GetRandomName());
  EXPECT_THAT(names, ElementsAre("IronFox", "RedFox"));
}
