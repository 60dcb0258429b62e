/*
 * Runs the build slots and the screen around them. A slot goes from Start to Doing to Complete and
 * back through ShiftState, which switches the state, the three objects and the countdown together.
 * The moment at which a build is done is kept in the preferences, so a build goes on while the
 * screen is closed. Slots and screen talk through events: the slot asks for an update of the top
 * bar, the confirm window or a reward, and the screen answers.
 */
#include "tools/prototypes/build/BuildCanvas.h"

#include "data/config/StaticDataUtils.h"
#include "data/player/PlayerData.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;

namespace Prototype {

// A build that ended while the screen was closed starts as Doing too, and its countdown finds at
// the first check that it is Complete.
void BuildBoxCtrl::InitState() {
  ShiftState(BuildCompleteTime().empty() ? BuildBoxState::Start : BuildBoxState::Doing);
}

void BuildBoxCtrl::OnEnable() {
  HudBase::OnEnable();
  // Entering Doing once more starts a new countdown from the stored moment.
  if (CurState == BuildBoxState::Doing) ShiftState(CurState);
}

void BuildBoxCtrl::AddListeners() {
  wired_.OnClick(View().AddRes, [this] { SetResCount(ResCha); });
  wired_.OnClick(View().CutRes, [this] { SetResCount(-ResCha); });
  wired_.OnClick(View().Build, On<&BuildBoxCtrl::OnClickBuild>(this));
  wired_.OnClick(View().Get, On<&BuildBoxCtrl::OnClickGet>(this));
  wired_.OnClick(View().Speed, [this] { EventManager::QueueEvent(ShowConfirmWindowEvent(ID)); });
  wired_.Listen<ConfirmCompleteEvent>([this](const ConfirmCompleteEvent& e) {
    // Each slot hears the answer, so the ID tells whose window it was.
    if (!e.bYes || e.ID != ID) return;
    // Stored as well, so that a slot opened again later finds the build finished.
    SetCompleteTimeAtNow();
    ShiftState(BuildBoxState::Complete);
  });
}

void BuildBoxCtrl::ShiftState(BuildBoxState state) {
  CurState = state;
  countdown_.Stop();
  Widgets::SetActive(Start, state == BuildBoxState::Start);
  Widgets::SetActive(Doing, state == BuildBoxState::Doing);
  Widgets::SetActive(Complete, state == BuildBoxState::Complete);
  if (state == BuildBoxState::Start) ResetResCount();
  if (state == BuildBoxState::Doing) countdown_ = StartRoutine(ShowBuildTime());
}

Routine BuildBoxCtrl::ShowBuildTime() {
  const TimeData due = GetCompleteTime();
  while (!CheckBuildCompleted(due)) {
    View().SetTime(CalNeedTime(due));
    co_await Seconds(1);
  }
  // ShiftState stops the countdown it finds, and that would be this very routine, so the handle is
  // let go first.
  countdown_ = nullptr;
  ShiftState(BuildBoxState::Complete);
}

void BuildBoxCtrl::SetResCount(int change) {
  CurResCount = Clamp(CurResCount + change, ResMin, ResMax);
  View().SetRes(CurResCount);
}

void BuildBoxCtrl::OnClickBuild() {
  int& resources = PlayerModel::LocalRecord()->ResourceCount;
  if (resources < CurResCount) return;
  resources -= CurResCount;
  EventManager::QueueEvent(UpdateUpBoxEvent());
  // The countdown reads the stored moment when it starts, so the moment must be written before the
  // state changes.
  SetCompleteTime();
  ShiftState(BuildBoxState::Doing);
}

void BuildBoxCtrl::OnClickGet() {
  EventManager::QueueEvent(GetItemEvent());
  ClearCompleteTime();
  ShiftState(BuildBoxState::Start);
}

TimeData BuildBoxCtrl::CalBuildTime(int resources) {
  // A hundred resources are an hour and the rest are minutes, of which 59 fit; what is over
  // becomes seconds. 160 gives 1 hour, 59 minutes and 1 second, and 190 gives 1 hour, 59 minutes
  // and 31 seconds.
  const int rest = resources % 100, minutes = std::min(rest, 59);
  return {.Hour = resources / 100, .Minute = minutes, .Second = rest - minutes};
}

std::string BuildBoxCtrl::BuildCompleteTime() const { return Preferences::GetString(ToString(ID)); }

void BuildBoxCtrl::SetCompleteTime() const {
  SetCompleteTime(TimeDataSystem::Add(TimeDataSystem::GetNowTime(), CalBuildTime(CurResCount)));
}

void BuildBoxCtrl::ClearCompleteTime() const {
  Preferences::DeleteKey(ToString(ID));
  Preferences::Save();
}

void BuildBoxCtrl::SetCompleteTime(TimeData d) const {
  Preferences::SetString(ToString(ID), TimeDataSystem::TimeToString(d));
  Preferences::Save();
}

TimeData BuildBoxCtrl::GetCompleteTime() const {
  try {
    return TimeDataSystem::StringToTime(BuildCompleteTime());
  } catch (const FormatError&) {
    // Year 0 lies before the present moment, so the build counts as done and can be collected.
    return {};
  }
}

void BuildCanvasCtrl::AddListeners() {
  wired_.OnClick(View().Back, [this] { ExitTo(HomeScene); });
  wired_.OnClick(View().Mask, [this] { Widgets::SetActive(ItemMask, false); });
  wired_.Listen<UpdateUpBoxEvent>([this](const auto&) { View().Refresh({}); });
  wired_.Listen<GetItemEvent>([this](const auto&) { GetItemHandler(); });
  wired_.Listen<ShowConfirmWindowEvent>(
      [this](const auto& e) { HudHelper::ShowConfirmWindow(Canvas, View().WindowView, e.ID); });
}

void BuildCanvasCtrl::GetItemHandler() {
  Widgets::SetActive(ItemMask, true);
  // The mask is up by now, so it also shows when the draw gives nothing.
  if (Random::Value() <= 0.5f) return;
  const Shared<ActorPart> part = StaticDataUtils::Instance()->NewRandActorPart(EnumItemLv::Orange);
  if (!part) return;
  PlayerModel::LocalRecord()->Bag.AddActorPart(part);
  UpdateView(View().EquipBoxView, {part});
}

DESCRIBE(BuildBoxView) {
  using V = BuildBoxView;
  type.Inherits<HudView>().Fields<&V::ResCount, &V::Time, &V::AddRes, &V::CutRes, &V::Build, &V::Get, &V::Speed>();
}

DESCRIBE(BuildBoxCtrl) {
  using T = BuildBoxCtrl;
  type.Inherits<HudBase>().Fields<&T::Start, &T::Doing, &T::Complete, &T::ID>().State<&T::CurState, &T::CurResCount>();
}

DESCRIBE(ItemUnitView) {
  using V = ItemUnitView;
  // The last field is registered under a name without the member's underscore.
  type.Inherits<HudView>().Fields<&V::PropLineView, &V::Icon>().Field<&V::Describe_>("Describe");
}

DESCRIBE(BuildCanvasView) {
  using V = BuildCanvasView;
  type.Inherits<CanvasView>().Fields<&V::EquipBoxView, &V::WindowView, &V::Mask>();
}

DESCRIBE(BuildCanvasCtrl) { type.Inherits<HudBase>().Fields<&BuildCanvasCtrl::ItemMask>(); }

}  // namespace Prototype
