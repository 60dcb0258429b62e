/*
 * Brings the game to the hub and flies planned runs from there. Arrive has to come first, as it
 * creates the pilot; Fly also needs OwnEverything, which notes the base values that Equip
 * multiplies. Changes to the player go through Edit, which alters the server's record and then
 * gives the game time to hear of it. Fly equips, enters the chapter, watches each frame, and at
 * the end checks that both the pilot and the server are done with the run.
 */
#include "Sorties.h"

#include "../../support/PlayerLevel.h"
#include "app/Launcher.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/FastClock.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/GamePropSystem.h"
#include "server/LocalServer.h"
#include "server/rules/Course.h"
#include "server/rules/Rules.h"
#include "ui/screens/endless/EndlessView.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIMainGuide.h"

using namespace engine;
using namespace Internet::Data;

namespace {

constexpr float LongestBoot = 120, LongestRun = 1800;  // seconds
constexpr int GuideIsOver = 10, LastLevel = 20, StaminaForAnyRun = 50;

// The request is taken by value, since a reference might not outlive the wait. It waits a fixed
// second and does not look at the answer.
Routine Send(NetworkEvent request) {
  EventManager::QueueEvent(std::move(request));
  co_await RealSeconds(1);
}

float FrameTimeOf(Sorties::Pace pace, RandomSource& chance) {
  constexpr float Stall = 0.4f;
  if (pace == Sorties::Pace::Smooth) return FastClock::FrameTime;
  if (pace == Sorties::Pace::Slow) return 1.0f / 15;
  // About one frame in 200 stalls for 0.4 s; the others last between 2 and 50 ms.
  return chance.Range(0, 200) == 0 ? Stall : chance.Range(1.0f / 500, 1.0f / 20);
}

}  // namespace

std::string Sorties::Plan::ToString() const {
  // Indexed by the value of Pace, so the order must follow its enumerators.
  constexpr const char* Paces[] = {"1/60 s", "1/15 s", "uneven lengths"};
  return Format("weapon {0}, frames of {1}, attack x{2}, HP x{3}, {4}", Weapon, Paces[static_cast<int>(Frames)], Attack,
                Hp, Style);
}

Routine Sorties::Arrive() {
  FastClock::Start();
  // OnHome sets the flag from outside; the loop only waits for it, up to the limit.
  for (const float end = Time::RealNow() + LongestBoot; !isHome_;) {
    if (Time::RealNow() > end) throw std::runtime_error("the game did not reach the hub");
    co_await NextFrame();
  }
  Launcher::Instance()->LocalServer()->StopSettlingTime();
  ThePilot = Owner().AddComponent<Pilot>();
  const Ref<UIMainCtrl> hub = Scenes::FindFirst<UIMainCtrl>();
  hub->_guideCtrl->SetCurrentIdx(GuideIsOver);
  hub->guidePage->SetActive(false);
}

Routine Sorties::OwnEverything() {
  // Noted while they are still unscaled, so this must run before the first Equip.
  newAttack_ = GamePropSystem::Prop(PropNameType::Attack).baseValue;
  newHp_ = GamePropSystem::Prop(PropNameType::MaxHp).baseValue;
  ThePilot->TriesNewBuffs = true;
  Routine giving = Edit([this](const Server::Turn& turn) {
    RaiseToLevel(turn, LastLevel);
    // Chapters and Weapons are appended to, so a second call would list everything twice.
    for (const Server::Course& course : Server::Course::All(turn)) Chapters.push_back(course.Id);
    *turn.Chapters().UnlockChapterIds = Chapters;
    auto goods = Blank<ItemAddInfo>();
    // The call emplace_back returns the id it has just added, so each weapon is listed and given
    // in one step.
    for (const auto& row : *turn.Tables.WeaponConfig)
      turn.AddGoods(GOODS::WEAPON, Weapons.emplace_back(row->Id), 1, goods);
    turn.Give(goods);
  });
  co_await giving;
}

// The answer to a request comes after the change's pushes.
Routine Sorties::Edit(std::function<void(const Server::Turn&)> change) {
  Launcher::Instance()->LocalServer()->Edit(change);
  co_await Send(NetworkEvent(NetworkEventType::RequestGetYieldStat));
}

Routine Sorties::Fly(Plan plan) {
  co_await Equip(plan);
  co_await Enter(plan.Chapter);
  ThePilot->Style = plan.Style;
  ThePilot->GivesUpInRoom = plan.GivesUpInRoom;
  ThePilot->Fly();
  // A source of its own, seeded by a single draw, so that the choice of frame lengths does not
  // shift the game's random numbers during the run.
  RandomSource chance(Random::Range(0, std::numeric_limits<int32_t>::max()));
  for (const float end = Time::RealNow() + LongestRun; ThePilot->IsFlying();) {
    if (Time::RealNow() > end) throw std::runtime_error("the run has no end");
    Watch.Look();
    FastClock::SetFrameTime(FrameTimeOf(plan.Frames, chance));
    co_await NextFrame();
  }
  // The uneven or slow frames end with the run; giving up and the hub go at the usual length.
  FastClock::SetFrameTime(FastClock::FrameTime);
  if (!ThePilot->Last().IsBackHome) co_await Abandon();
  // The pilot may be back in the hub while the server still has the run open, which would spoil
  // the next one.
  if (Launcher::Instance()->LocalServer()->Current().IsRunning)
    throw std::runtime_error("the run has not ended at the server");
}

// The pilot has logged where it stuck. The other runs are still worth playing.
Routine Sorties::Abandon() {
  // The pilot gives up in the very room where it stuck. The next Fly sets this anew from its plan.
  ThePilot->GivesUpInRoom = ThePilot->Last().Room;
  ThePilot->Fly();
  while (ThePilot->IsFlying()) co_await NextFrame();
  if (!ThePilot->Last().IsBackHome) throw std::runtime_error("the run cannot even be given up");
}

Routine Sorties::Equip(Plan plan) {
  int64_t bagId = 0;
  Routine refilling = Edit([&](const Server::Turn& turn) {
    // Time is settled before the stamina is set, so the amount set here is what this change
    // leaves.
    Server::SettleTime(turn);
    turn.Bag().Items->Set(static_cast<int>(ITEM_TYPE::STAMINA), StaminaForAnyRun);
    turn.Chapters().InstanceCount->Clear();
    if (!plan.Resumes) turn.Chapters().BattleArchives->Clear();
    // Finds the bag's id for the weapon's code; of several with the same code the last one counts,
    // and without a match it stays 0. The request below may use it only after the change has been
    // awaited.
    for (const auto& [id, weapon] : *turn.Bag().Weapons) bagId = weapon->Code == plan.Weapon ? id : bagId;
  });
  co_await refilling;
  const NetworkEvent wearing = NetworkEvent::ReplaceEquip(PartType::Weapon, bagId);
  co_await Send(wearing);
  // Always worked out from the noted values: after a plan with x3, one with x2 gives twice the
  // original, not six times.
  GamePropSystem::Prop(PropNameType::Attack).baseValue = newAttack_ * plan.Attack;
  GamePropSystem::Prop(PropNameType::MaxHp).baseValue = newHp_ * plan.Hp;
}

// As the page of each mode does.
Routine Sorties::Enter(int chapter) {
  const Ref<UIMainCtrl> hub = Scenes::FindFirst<UIMainCtrl>();
  Server::Course course;
  // Used only to read the course. The lambda has to run before Edit returns, since the kind is
  // needed right below.
  Launcher::Instance()->LocalServer()->Edit(
      [&](const Server::Turn& turn) { course = Server::Course::Of(turn, chapter); });
  ChapterSystem::Instance().SetCurrentChapterId(chapter);
  if (course.Kind == CHAPTER_TYPE::INFINITY_SPACE) {
    hub->endlessPage->GetComponent<EndlessView>()->OnBattleClicked();
    co_return;
  }
  // Set before the click, which starts the battle.
  if (course.Kind == CHAPTER_TYPE::NIGHTMARE_BOSS) ChapterSystem::Instance().nightmareBossDiff = course.Difficulty;
  if (course.Kind == CHAPTER_TYPE::WEAPON_INSTANCE) {
    // This mode is played with a borrowed weapon. The callback puts it into the local record and
    // queues a refresh of the actor, and the wait lets that happen before the battle starts.
    auto loan = NetworkEvent::With<&NetworkEvent::intParam1>(NetworkEventType::GetDailyWeapon, course.InstanceId);
    loan.afterNetWaitWeapon = [](Shared<Internet::Data::Weapon> weapon) {
      EventManager::QueueEvent(ActorRefreshEvent(PlayerModel::LocalRecord()->AddTempWeaponPartToBag(weapon)));
    };
    co_await Send(loan);
  }
  hub->OnBattleClicked();
}

DESCRIBE(Sorties) { type.Inherits<Soak>().Methods<&Sorties::OnHome>(); }
