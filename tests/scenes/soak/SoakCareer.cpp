/*
 * Plays one career over several runs: only the random seed is set anew, while level, gear and
 * coins carry over from run to run. Play waits until OnHome has been called, then for each run
 * upgrades, picks the newest chapter, starts the battle from the hub and lets the pilot fly it. A
 * run that does not lead back to the hub ends the trial, since the next one starts there.
 */
#include <cstdio>

#include "../pilot/Pilot.h"
#include "Soak.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/loop/FastClock.h"
#include "framework/core/events/NetworkEvent.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/UpgradeRules.h"
#include "net/game/messages/Messages.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIMainGuide.h"

using namespace engine;
using Internet::Data::EQUIP_TYPE;

// What a change of the tables does to a newcomer, who plays the newest open chapter run after run, and between them
// buys all the upgrades of weapon and armor that can be paid. It says what each room has cost.
class SoakCareer : public Soak {
 public:
  int Runs = 6;
  PilotStyle Style = PilotStyle::Newcomer;

  void OnHome() { isHome_ = true; }

 protected:
  Routine Play() override {
    FastClock::Start();
    while (!isHome_) co_await NextFrame();
    const Ref<Pilot> pilot = Owner().AddComponent<Pilot>();
    pilot->Style = Style;
    for (int run = 1; run <= Count(Runs); ++run) {
      // Seed 1 gives run 3 the seed 1003. So a run's draws do not depend on how many the runs
      // before it made.
      Random::Seed(Seed() * 1000 + run);
      co_await Upgrade();
      // Read after the upgrades and before the battle, so the printed line shows what the run was
      // started with.
      const std::string gear = Gear();
      ChapterSystem::Instance().SetCurrentChapterId(NewestChapter());
      const Ref<UIMainCtrl> hub = Scenes::FindFirst<UIMainCtrl>();
      hub->_guideCtrl->SetCurrentIdx(GuideIsOver);
      hub->guidePage->SetActive(false);
      hub->OnBattleClicked();
      pilot->Fly();
      while (pilot->IsFlying()) co_await NextFrame();
      const Pilot::Outcome& end = pilot->Last();
      if (!end.IsBackHome) throw std::runtime_error("the pilot is stuck");
      std::puts(Format("Run {0}, {1}: {2}; {3}", run, gear, end.ToString(), end.RoomsToString()).c_str());
      if (end.HasWon) won_ += Format(won_.empty() ? "{0}" : ", {0}", run);
    }
  }

  std::string Summary() const override { return Format("{0} runs, won: {1}", Count(Runs), won_); }

 private:
  static constexpr int GuideIsOver = 10;

  static int NewestChapter() { return RecordView::Current()->ChapterState->CurrentMaxMainChapterId->At(1); }

  static std::string Gear() {
    const RecordView record = RecordView::Current();
    return Format("player {0}, weapon {1}", record.Level(), record.LevelsOf(EQUIP_TYPE::WEAPON)->Level);
  }

  static Routine Upgrade() {
    // The order is a priority: the weapon is raised until its next step cannot be paid, and armor
    // gets what is left.
    for (const EQUIP_TYPE slot :
         {EQUIP_TYPE::WEAPON, EQUIP_TYPE::BODY, EQUIP_TYPE::ARM, EQUIP_TYPE::LEG, EQUIP_TYPE::HEADDRESS}) {
      // The price is asked for anew on each pass, as it may differ after an upgrade.
      while (UpgradeRules::Current().CanPay(UpgradeRules::Current().SlotPrice(slot))) {
        NetworkEvent request(NetworkEventType::UpgradeSlot);
        // The cast relies on both enumerations giving a slot the same value.
        request.part = static_cast<PartType>(slot);
        EventManager::QueueEvent(std::move(request));
        // Gives the request time to take effect; otherwise the next test could still see the old
        // balance.
        co_await RealSeconds(1);
      }
    }
  }

  bool isHome_ = false;
  std::string won_;

  DESCRIBED(SoakCareer)
};

DESCRIBE(SoakCareer) {
  type.Inherits<Soak>().Fields<&SoakCareer::Runs, &SoakCareer::Style>().Methods<&SoakCareer::OnHome>();
}
