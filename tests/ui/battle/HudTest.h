#pragma once
#include "battle/weapons/ArmedTest.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "support/Pointing.h"
#include "ui/battle/UIBattleCtrl.h"
#include "ui/battle/UIBattleView.h"

// The empty room under the shipped canvas, which has faded in and listens.
class HudTest : public ArmedTest {
 protected:
  static constexpr float TurnSeconds = 0.7f;

  void SetUp() override {
    ArmedTest::SetUp();
    Enter();
    Advance(0.4f);
  }

  static UIBattleCtrl& Hud() { return *BattleUtils::UIBattleCtrl; }
  static UIBattleView& View() { return *Hud().View; }
  static UIBattlePauseView& PausePage() { return *View().pauseView; }
  // And waits until a page has turned.
  static void Use(const engine::Component& control) {
    Pointing::Click(control);
    Advance(TurnSeconds);
  }
  template <class Event>
  static void Send(Event event) {
    EventManager::QueueEvent(std::move(event));
    Step();
  }
  static bool IsShown(const engine::Component& widget) { return widget.Owner().ActiveInHierarchy(); }
};
