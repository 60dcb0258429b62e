#pragma once
#include "framework/core/MonoEventManager.h"
#include "net/game/connection/Client.h"
#include "support/EngineTest.h"
#include "support/server/StandInGame.h"

// A test whose Net::Client points at a stand-in server, with the event bus running. The network's clock stands still,
// so no request times out unless the test moves it.
class LineTest : public GameTest {
 protected:
  LineTest() { OpenLine(); }

  // Also after a restart.
  void OpenLine();
  static engine::Ref<Net::Client> Line() { return Net::Client::Instance(); }
  // Through the SDK's stand-in, up to the open socket.
  void LogIn();
  // Lets every request in flight time out.
  static void LetRequestsTimeOut();
  // Runs frames until `done`; they take game time only if `frameTime` says so.
  static void Until(const std::function<bool()>& done, float frameTime = 0) {
    ASSERT_TRUE(Sandbox::StepUntil(done, frameTime));
  }

  StandInGame Server;
  std::vector<bool> Logins;  // each SDKLoginCallBackEvent
};
