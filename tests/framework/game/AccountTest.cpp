/*
 * Checks what is stored for an account: preferences under keys of its own, and guide progress that
 * goes to the server as NetworkEvent requests. LogIn stands for the server's answer, and a restart
 * shows what was really saved.
 */
#include "engine/preferences/Preferences.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/account/SaveFlags.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;

class AccountTest : public EngineTest {
 protected:
  static void LogIn(const char* id) {
    Internet::Data::PlayerInfo record;
    record.IdB64 = id;
    record.ServerId = 3;
    PlayerModel::SetServerRecord(Share(record));
  }
};

TEST_F(AccountTest, EachAccountOfARunHasKeysOfItsOwn) {
  PlayerPrefsMgr::SetInt("BGMMute", 1);
  LogIn("X");
  EXPECT_EQ(PlayerPrefsMgr::GetInt("BGMMute", 7), 7);
  // The value was written before anyone logged in, so it is found only under the plain key.
  EXPECT_EQ(PlayerPrefsMgr::GetIntWithoutSpecialKey("BGMMute"), 1);
  PlayerPrefsMgr::SetFloat("BGMVolume", 0.5f);
  LogIn("Y");
  EXPECT_EQ(PlayerPrefsMgr::GetFloat("BGMVolume", 0.8f), 0.8f);
  PlayerPrefsMgr::SetFloat("BGMVolume", 0.2f);

  App.Restart();
  LogIn("X");
  EXPECT_EQ(PlayerPrefsMgr::GetFloat("BGMVolume"), 0.5f);
  PlayerModel::SetServerRecord(nullptr);
  // Without a record the keys of the last account, X, stay in use.
  EXPECT_EQ(PlayerPrefsMgr::GetFloat("BGMVolume"), 0.5f);
}

TEST_F(AccountTest, APassedGuideCountsAtOnceAndIsSentToTheServer) {
  std::vector<std::string> sent;
  EventManager::AddListener<NetworkEvent>(
      [&](auto& e) { sent.push_back(Format("{0} {1}={2}", e.type, e.saveKey, e.saveValue)); });
  GameHelper::SendGuidePass(1005);
  // True before the queue is drained, so the guide counts without waiting for the server.
  EXPECT_TRUE(GameHelper::GetGuideStateById(1005));
  EventManager::Instance().Drain();
  EXPECT_THAT(sent, ElementsAre("SaveData Guide_1005=Passed"));

  // Starts the saved data afresh, which also forgets guide 1005.
  GameHelper::InitNetSaveData();
  EXPECT_FALSE(GameHelper::GetGuideStateById(1005) || GameHelper::PassComic());
  EXPECT_FALSE(GameHelper::GetGuideStateById(0) || GameHelper::NetSavaPassed(""));
  EXPECT_EQ(Logged.TakeErrors().size(), 2);
}
