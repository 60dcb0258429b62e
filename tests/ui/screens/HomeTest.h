#pragma once
#include "app/Launcher.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "server/LocalServer.h"
#include "server/rules/Turn.h"
#include "support/EngineTest.h"
#include "support/HomeRoad.h"
#include "support/PlayerLevel.h"
#include "support/Pointing.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIMainGuide.h"
#include "ui/screens/start/StartFlow.h"

// The whole game with its local server, and a new player who has just given a name. The guide is over.
class HomeTest : public GameTest {
 protected:
  void SetUp() override {
    Hub = HomeRoad::GoHome();
    View = Hub->view;
    Hub->_guideCtrl->SetCurrentIdx(10);
    Hub->guidePage->SetActive(false);
    Step();
  }

  void LogInAgain() {
    GameHelper::BackToLogin();
    Advance(1);
    Logged.TakeErrors();
    HomeRoad::PressStart();
    Hub = HomeRoad::AwaitHub();
    View = Hub->view;
  }

  // Waits out the fades and the mask of a request.
  template <class Widget>
  static void Click(const engine::Ref<Widget>& widget) {
    Pointing::Click(*widget);
    Advance(1);
  }
  static void TapOutside() {
    Advance(0.5f);  // what has just opened takes no click
    Pointing::Click(engine::Vector2{8, 600});
    Advance(1);
  }
  // Changes the account at the server, and waits for its pushes.
  static void Edit(const std::function<void(const Server::Turn&)>& change) {
    Launcher::Instance()->LocalServer()->Edit(change);
    EventManager::QueueEvent(NetworkEvent(NetworkEventType::RequestGetYieldStat));
    Advance(1);
  }
  static void Hold(int item, int count) {
    Edit([=](const Server::Turn& turn) { turn.Bag().Items->Set(item, count); });
  }
  static Server::Account Account() { return Launcher::Instance()->LocalServer()->Current(); }

  // Clicks the news away too.
  void ReachLevel(int level) {
    Edit([=](const Server::Turn& turn) { RaiseToLevel(turn, level); });
    while (Hub->levelUpWindow->ActiveSelf() || Hub->modalPromptNode->GetTransform().ChildCount() > 0) Click(View->main);
  }
  // Opens all pages.
  void LevelUp() { ReachLevel(6); }

  engine::Ref<UIMainCtrl> Hub;
  engine::Ref<UIMainView> View;
};
