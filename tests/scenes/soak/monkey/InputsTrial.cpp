#include <set>

#include "../../common/Acts.h"
#include "../../common/SlowLine.h"
#include "MonkeyTrial.h"
#include "engine/base/system/Clock.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/controls/Button.h"
#include "server/LocalServer.h"
#include "server/rules/Rules.h"
#include "ui/framework/screen/HudView.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/start/StartFlow.h"
#include "ui/widgets/items/UpBoxView.h"

using namespace engine;
using namespace std::chrono_literals;
using Touring::TheServer;

namespace {

void Require(bool holds, const char* fault) {
  if (!holds) throw std::runtime_error(fault);
}

// What two page turns that got in each other's way would leave behind.
void RequireWholeHub(const UIMainCtrl& hub) {
  const auto isShown = [](const Ref<SceneObject>& object) { return object->ActiveInHierarchy(); };
  const std::array pages{hub.mainPage,          hub.equipPage,         hub.chapterPage, hub.challengePage,
                         hub.weaponLevelupPage, hub.armorLevelupPage,  hub.supplyPage,  hub.taskPage,
                         hub.signPage,          hub.P_ChipCanvas->Root};
  Require(Time::Scale() == 1, "the hub's time does not run");
  Require(!isShown(hub.black), "the hub stays black");
  Require(std::ranges::count_if(pages, isShown) == (hub.Vfx_WeaponRewardBg->ActiveSelf() ? 0 : 1),
          "the hub shows no page, or several");
  if (!isShown(hub.mainPage)) return;
  Require(isShown(hub.DownBoxObj) && isShown(hub.view->upView->Owner()), "the main page lacks a bar");
  Require(isShown(hub.mainSceneObj) && !isShown(hub.gachaViewObjs) && !isShown(hub.chapterViewObjsNew) &&
              !isShown(hub.weaponLevelupViewObjs),
          "the main page stands before another page's world");
  Require(Distance(Camera::Main()->GetTransform().Position(), hub.tran_main.pos) < 0.01f,
          "the main page has another page's camera");
}

}  // namespace

// Random inputs in rounds, the first fifth as a new player and the rest as a rich one. After each round the hub's
// battle button must start a battle. The first error ends it, and names the inputs that led there.
class InputsTrial : public MonkeyTrial {
 public:
  float AnswerDelay = 0;  // seconds

 protected:
  Routine PlayGame() override {
    monkey_.AnswerDelay = AnswerDelay;
    if (AnswerDelay > 0) StartRoutine(DelayAnswers(AnswerDelay));
    co_await PlayRounds(Count(UsualCount) / 5);
    co_await BecomeRich();
    co_await PlayRounds(Count(UsualCount));
    ReportReach();
  }

  std::string Summary() const override {
    return Format("{0} inputs, {1} of them in battles, on {2} controls; the battle button worked {3} times of {3}",
                  inputs_, inBattles_, monkey_.ControlsUsed(), rounds_);
  }

 private:
  static constexpr int UsualCount = 5000, RoundLength = 500, LookEvery = 25;
  static constexpr int DaysSigned = 5;  // the seventh gives a weapon
  static constexpr float SettlingTime = 1.5f;

  static Routine DelayAnswers(float delay) {
    TheServer().SetMishaps([](const std::string&) { return Touring::SlowLine::Delay(); });
    for (;; co_await NextFrame()) Touring::SlowLine::Deliver(delay);
  }

  Routine PlayRounds(int until) {
    while (inputs_ < until) {
      do {
        inBattles_ += Monkey::IsInBattle();
        co_await PlayInput();
        NoteViews();
        if (inputs_ % LookEvery == 0) co_await LookAtHub();
        StopAtError();
      } while (inputs_ < until && inputs_ % RoundLength != 0);
      co_await ProveUnlocked();
      StopAtError();
      // Two rounds of three begin in the hub, and one of them on a later day.
      if (++rounds_ % 3 != 0) co_await monkey_.GoHome();
      if (rounds_ % 3 == 2) PassDays(1 + rounds_ % 4);
      co_await Refresh();
    }
  }

  void StopAtError() const { Require(Errors() == 0, "an error was logged"); }

  static Routine LookAtHub() {
    const Ref<UIMainCtrl> hub = Scenes::FindFirst<UIMainCtrl>();
    if (hub) co_await RealSeconds(SettlingTime);
    if (!hub) co_return;
    RequireWholeHub(*hub);
    const Touring::Act comparison = Touring::SameRecord();
    co_await comparison.Run();
  }

  Routine BecomeRich() {
    co_await monkey_.GoHome();
    GameHelper::BackToLogin();
    co_await RealSeconds(1);
    for (int day = 0; day < DaysSigned; ++day) {
      PassDays(1);
      TheServer().Edit([](const Server::Turn& turn) { Serve(turn, Internet::Data::SignAndGetReward()); });
    }
    PassDays(1);
    Stock();
  }

  static void PassDays(int days) {
    Clock::Advance(days * 24h);
    TheServer().Edit(&Server::SettleTime);
  }

  void NoteViews() {
    for (const Ref<HudView>& view : Scenes::FindAll<HudView>(inputs_ % 50 == 0 ? Inactive::Include : Inactive::Skip))
      wasShown_[view->GetType().Name] |= view->IsActiveAndEnabled();
  }

  void ReportReach() const {
    std::string shown, missed, unsent;
    for (const auto& [view, wasShown] : wasShown_) (wasShown ? shown : missed) += " " + view;
    const std::set<std::string> seen = TheServer().RequestsSeen();
#define NOTE_UNSENT(Request) \
  if (!seen.contains(#Request)) unsent += " " #Request;
    RULED_REQUESTS(NOTE_UNSENT)
#undef NOTE_UNSENT
    std::puts(Format("Views shown:{0}\nViews not shown:{1}\nRequests not sent:{2}", shown, missed, unsent).c_str());
  }

  int inBattles_ = 0, rounds_ = 0;
  std::map<std::string, bool> wasShown_;  // by class

  DESCRIBED(InputsTrial)
};

DESCRIBE(InputsTrial) { type.Inherits<MonkeyTrial>().Fields<&InputsTrial::AnswerDelay>(); }
