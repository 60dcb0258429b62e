#include "support/LineTest.h"

#include "framework/core/EventManager.h"
#include "framework/core/events/ConnectionEvents.h"

void LineTest::OpenLine() {
  Quillet::NetClock::Hold();
  MonoEventManager::Instance();
  EventManager::AddListener<SDKLoginCallBackEvent>([this](auto& event) { Logins.push_back(event.isSuccess); });
  Line()->SetHttpHostIp(Server.Host(), Server.Port());
  Line()->socketPort = Server.Port();
  Line()->Init();
}

void LineTest::LogIn() {
  // Drops earlier results, so that the wait below does not end on an old login's event.
  Logins.clear();
  Await(Line()->LoginIn());
  Until([&] { return !Logins.empty(); });
  Await(Line()->GameLogin());
  ASSERT_TRUE(Line()->IsConnected());
}

void LineTest::LetRequestsTimeOut() { Quillet::NetClock::Advance(std::chrono::seconds(3)); }
