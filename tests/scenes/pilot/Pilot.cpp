#include "Pilot.h"

#include <cstdio>
#include <ranges>

#include "../Hand.h"
#include "app/Launcher.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/buffs/NPCActor.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/flow/rooms/PTDoorCtrl.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/objects/TriggerZones.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavMesh.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Application.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "framework/core/Holdings.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/battle/UIBattleCtrl.h"
#include "ui/battle/UIBattleView.h"
#include "ui/battle/UISkillView.h"
#include "ui/framework/controls/Gloss.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/framework/screen/UISystem.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIMainGuide.h"

using namespace engine;
using BattleUtils::ActorMgr;
using BattleUtils::BattleMgr;
using GameHelper::Player;

namespace {

constexpr float Patience = 30;    // real seconds without progress
constexpr float TooNear = 2;      // to an enemy's rim
constexpr float FutileAfter = 3;  // seconds of shooting that do no harm
constexpr float BetweenPictures = 3;
constexpr float LongestCharge = 6;
constexpr float LeastCornerReached = 0.35f;
constexpr float GunHeight = 1.2f;
constexpr float LaneWidth = 0.8f;  // that its shots need, as the gun is beside the eye

Vector3 PlaceOf(const Component& thing) { return thing.GetTransform().Position().WithY(0); }
Vector3 Here() { return PlaceOf(*Player()); }
float GapTo(Actor& enemy) { return Distance(PlaceOf(enemy), Here()) - enemy.Radius(); }
UIBattleView& Hud() { return *BattleUtils::UIBattleCtrl->View; }

bool CanPress(Ref<Button> button) { return button && button->IsActiveAndEnabled() && button->IsUsable(); }

// The first button of that name in a panel of the scripts, or a later one, while it takes clicks.
Ref<Button> ButtonOf(const std::string& panelName, const std::string& buttonName, int skipped = 0) {
  const Ref<Transform> panel = GameHelper::m_UISystem->m_uiRoot->Find(panelName);
  if (!panel) return nullptr;
  for (const Ref<Button>& button : panel->GetComponentsInChildren<Button>()) {
    if (button->Owner().Name() == buttonName && skipped-- == 0) return CanPress(button) ? button : nullptr;
  }
  return nullptr;
}

bool IsHome() {
  const Ref<UILoadingView> loading = AsyncSceneLoader::Instance()->loadView;
  return Scenes::FindFirst<UIMainCtrl>() && (!loading || !loading->IsActiveAndEnabled());
}

// The guide ends on another page than the battle button's.
Ref<Button> WayToBattle(UIMainCtrl& hub) {
  if (hub.currentPage() == MainUIPage::Main) return hub.view->battle;
  for (const Ref<Button>& button : hub.GetComponentsInChildren<Button>()) {
    if (Text::ToLower(button->Owner().Name()).ends_with("back")) return button;
  }
  return hub.view->main;
}

// What the hub's guide wants to be pressed comes first.
Ref<Component> NextInHub(UIMainCtrl& hub) {
  if (!hub.guidePage->ActiveInHierarchy()) return WayToBattle(hub);
  const UIMainGuideCtrl& guide = *hub._guideCtrl;
  if (guide.view->guideBlank->IsActiveAndEnabled()) return guide.view->guideBlank;
  return guide.GetNodeTarget(hub._guideCtrl->CurrentIdx());
}

Ref<Actor> NearestEnemy() {
  const auto enemies = GameHelper::ActiveEnemies();
  const auto nearest = std::ranges::min_element(enemies, {}, [](const Ref<Actor>& enemy) { return GapTo(*enemy); });
  return nearest == enemies.end() ? nullptr : *nearest;
}

float EnemiesHp() {
  float sum = 0;
  for (const auto& [id, enemy] : ActorMgr->MapIDtoEnemyActor) sum += enemy ? enemy->BattleProperty.HP : 0;
  return sum;
}

// An NPC, a zone that holds the room, or the open door.
Ref<Component> PlaceToVisit() {
  for (const auto& [id, npc] : ActorMgr->MapIDtoNPCActor) {
    if (npc && !npc->IsInvoke) return npc;
  }
  if (const auto zone = ActorMgr->IsWait ? Scenes::FindFirst<BattleClearTriggerDetect>() : nullptr) return zone;
  return BattleMgr->CurDoorCtrl ? BattleMgr->CurDoorCtrl->GetComponentInChildren<DoorTrigger>() : nullptr;
}

// A corner may stop the shots at an enemy that is in sight.
bool HasClearShot() {
  const Ref<SceneObject> target = Player()->GetCurrentAttackTarget();
  const Ref<Actor> enemy = target ? target->GetComponent<Actor>() : nullptr;
  if (!enemy || GapTo(*enemy) > GameHelper::GetCurrentAttackRange() * 0.9f) return false;
  return ActorMgr->IsPlayerThroughWeapon() ||
         !GameHelper::CheckCollider(Here().WithY(GunHeight), PlaceOf(*enemy) - Here(), LaneWidth, false, 3,
                                    GapTo(*enemy));
}

std::string Whereabouts() {
  if (!Player()) return "";
  std::string text =
      Format("; it stands at {0} in the state {1}, {2} a clear shot", Player()->GetTransform().Position(),
             Player()->BehaviorState, HasClearShot() ? "with" : "without");
  for (const auto& [id, enemy] : ActorMgr->MapIDtoEnemyActor) {
    if (enemy) text += Format(", {0} at {1}", enemy->Owner().Name(), enemy->GetTransform().Position());
  }
  return text;
}

// Of the eight directions, the one that has room and leads furthest from that point.
Vector3 WayAwayFrom(Vector3 danger) {
  constexpr float Stride = 4;
  const auto merit = [&](int eighth) {
    const Vector3 goal = Here() + Quaternion::Euler({0, 45.0f * eighth, 0}) * Vector3::Forward * Stride;
    const std::optional<NavHit> wall = NavMesh::Raycast(Here(), goal);
    const Vector3 end = wall ? wall->Position.WithY(0) : goal;
    return Distance(end, danger) + Distance(end, Here());
  };
  return Quaternion::Euler({0, 45.0f * std::ranges::max(std::views::iota(0, 8), {}, merit), 0}) * Vector3::Forward;
}

std::string NameOfBuff(int id) {
  const std::string name = Vantrel::Data::LocalData().BuffBaseConfig->GetInfo(id)->Name, english = Gloss::Of(name);
  return english.empty() ? name : english;
}

// Out of the line of fire, towards the middle of the room.
Vector3 WayAsideFrom(Vector3 danger) {
  const Vector3 side = Cross(Vector3::Up, danger - Here()).Normalized();
  return Dot(side, BattleMgr->CurRoomCtrl->Center() - Here()) > 0 ? side : -side;
}

}  // namespace

std::string Pilot::Outcome::ToString() const {
  return HasWon ? Format("won chapter {0}, {1} rooms, {2:F0} s", Chapter, Room, Seconds)
                : Format("lost chapter {0} in room {1}, {2:F0} s", Chapter, Room, Seconds);
}

std::string Pilot::Outcome::RoomsToString() const {
  std::vector<std::string> costs;
  for (const auto& [room, cost] : Rooms)
    costs.push_back(Format("{0}: {1:F0} s -{2:F0} %", room, cost.Seconds, cost.HpShare * 100));
  return Text::Join(costs, ", ");
}

void Pilot::StartFromHub() { flight_ = StartRoutine(Play(true)); }
void Pilot::Fly() { flight_ = StartRoutine(Play(false)); }

Routine Pilot::Play(bool fromHub) {
  outcome_ = {};
  state_.clear();
  Holdings held;
  const std::string& pictures = Launcher::Instance()->Options.Pictures;
  if (!pictures.empty() && Graphics::DrawOffScreen()) {
    if (!film_) film_.emplace(pictures);
    held.Keep(StartRoutine(KeepPictures()));
  }
  try {
    if (fromHub) co_await LeaveHub();
    co_await PlayBattle();
    co_await ReturnHome();
    outcome_.IsBackHome = true;
    if (Quits) std::puts(("Pilot: " + outcome_.ToString()).c_str());
    if (Quits && film_) {
      const std::string sheet = film_->WriteSheet().string();
      std::puts(Format("It has kept {0} pictures. Look at {1} first.", film_->Count(), sheet).c_str());
    }
  } catch (const std::exception& error) {
    Log::Error("Pilot: {0}", error.what());
  }
  Steer(Vector3::Zero);
  if (Quits) Application::Quit();
}

Routine Pilot::KeepPictures() {
  for (;;) {
    co_await KeepPicture();
    co_await RealSeconds(BetweenPictures);
  }
}

Routine Pilot::KeepPicture() {
  if (!film_) co_return;
  Graphics::SetDrawing(true);
  co_await EndOfFrame();
  film_->TakePicture();
  Graphics::SetDrawing(!Launcher::Instance()->Options.Headless);
}

void Pilot::ExpectProgress(const std::string& state) {
  if (std::exchange(state_, state) != state) stateSince_ = Time::RealNow();
  if (Time::RealNow() - stateSince_ > Patience) throw std::runtime_error("no progress " + state + Whereabouts());
}

Routine Pilot::LeaveHub() {
  const Ref<UIMainCtrl> hub = Scenes::FindFirst<UIMainCtrl>();
  while (hub) {
    ExpectProgress(Format("in the hub, at step {0} of its guide", hub->_guideCtrl->CurrentIdx()));
    if (const Ref<Component> next = NextInHub(*hub)) co_await Use(next, 0);
    co_await RealSeconds(1);
  }
}

Routine Pilot::PlayBattle() {
  while (!BattleMgr) {
    ExpectProgress("before the battle");
    co_await NextFrame();
  }
  Holdings held;
  held.Listen<GameEndEvent>([this](const GameEndEvent& end) { outcome_.HasWon = end.bWin; });
  const float begin = Time::RealNow();
  outcome_.Chapter = ChapterSystem::Instance().currentChapterId;
  // The nightmare ends by the clock.
  const bool mayOnlySuffer =
      Style == PilotStyle::Walking || ChapterSystem::Instance().CurChapBattleType() == ChapterBattleType::BossDungeon;

  while (!ButtonOf("ResultPanel", "Back")) {
    const float hp = Player() ? Player()->HP() : 0;
    if (Player()) outcome_.HpShare = std::max(hp, 0.0f) / Player()->MaxHp();
    if (outcome_.Room != BattleMgr->CurRoundNum) TellOfRoom();
    outcome_.Room = BattleMgr->CurRoundNum;
    ExpectProgress(Format("in room {0}: the machine is in {1}, GrowState is {2}, the enemies have {3:F0} HP{4}",
                          outcome_.Room, BattleMgr->GetCurrentFsmState(), PlayerInsideGrowCtrl::Instance().GrowState(),
                          EnemiesHp(), mayOnlySuffer ? Format(" and the player {0:F0}", hp) : ""));
    CountCosts();
    co_await Act();
    co_await NextFrame();
  }
  if (!outcome_.HasWon && !Player()) outcome_.Rooms[outcome_.Room].HpShare += outcome_.HpShare;
  TellOfRoom();
  outcome_.Seconds = Time::RealNow() - begin;
}

void Pilot::CountCosts() {
  const float time = Time::Now(), hp = Player() ? std::max(Player()->HP(), 0.0f) : 0;
  const float seconds = time - std::exchange(countedAt_, time), lost = std::exchange(countedHp_, hp) - hp;
  if (!Player() || BattleMgr->FSM_LOADANISTATE() != BattleAniState::Stop) return;
  RoomCost& room = outcome_.Rooms[outcome_.Room];
  room.Seconds += seconds;
  room.HpShare += std::max(lost, 0.0f) / Player()->MaxHp();
}

void Pilot::TellOfRoom() const {
  const auto left = outcome_.Rooms.find(outcome_.Room);
  if (!Quits || left == outcome_.Rooms.end()) return;
  const auto& [room, cost] = *left;
  std::vector<std::string> buffs;
  std::ranges::transform(cost.Buffs, std::back_inserter(buffs), &NameOfBuff);
  std::puts(Format("Room {0}: {1:F0} s, -{2:F0} % HP{3}{4}", room, cost.Seconds, cost.HpShare * 100,
                   buffs.empty() ? "" : ", takes ", Text::Join(buffs, ", "))
                .c_str());
}

Routine Pilot::ReturnHome() {
  co_await RealSeconds(1);
  co_await KeepPicture();
  co_await Use(ButtonOf("ResultPanel", "Back"), 0);
  while (!IsHome()) {
    ExpectProgress("on the way to \"S_Main\"");
    co_await NextFrame();
  }
  co_await RealSeconds(1);
}

Routine Pilot::Act() {
  const bool isPlaying = Player() && Time::Scale() > 0 && BattleMgr->FSM_LOADANISTATE() == BattleAniState::Stop;
  const Ref<Actor> enemy = isPlaying ? NearestEnemy() : nullptr;
  if (const float hp = EnemiesHp(); std::exchange(enemiesHp_, hp) != hp || !enemy) {
    lastHitAt_ = Time::Now();
    futileSpells_ = 0;
  }

  if (ButtonOf("BuffPanel", "Card")) {
    co_await TakeOffer();
  } else if (Player() && CanPress(Hud().pauseView->resume)) {  // the window has lost the focus
    co_await Use(Hud().pauseView->resume, 1);
  } else if (!isPlaying) {
    Steer(Vector3::Zero);
  } else if (BattleMgr->CurRoundNum == GivesUpInRoom) {
    co_await GiveUp();
  } else if (const Ref<Component> place = PlaceToVisit()) {
    WalkTo(PlaceOf(*place));
  } else if (enemy) {
    co_await Fight(enemy);
  } else {
    Steer(Vector3::Zero);
  }
}

Routine Pilot::TakeOffer() {
  const std::vector<int>& buffs = PlayerInsideGrowCtrl::Instance().SelectableBuffs;
  const auto timesTaken = [&](int place) { return TimesTaken.contains(buffs[place]) ? TimesTaken[buffs[place]] : 0; };
  int chosen = 0;
  for (int place = 1; TriesNewBuffs && ButtonOf("BuffPanel", "Card", place); ++place) {
    if (timesTaken(place) < timesTaken(chosen)) chosen = place;
  }
  co_await KeepPicture();
  ++outcome_.Offers;
  ++TimesTaken[buffs.at(chosen)];
  outcome_.Rooms[outcome_.Room].Buffs.push_back(buffs[chosen]);
  co_await Use(ButtonOf("BuffPanel", "Card", chosen), 0.1f);
}

Routine Pilot::Fight(Ref<Actor> enemy) {
  const bool isSkilful = Style == PilotStyle::Fighting;
  const float tooNear = std::min(TooNear, GameHelper::GetCurrentAttackRange() / 4);
  const bool isHurt = Player()->HP() < std::exchange(ownHp_, Player()->HP());
  if (Style == PilotStyle::Walking) {
    WalkTo(PlaceOf(*enemy));
  } else if (isSkilful && GapTo(*enemy) < tooNear && Player()->RollEnable()) {
    co_await Flick(WayAwayFrom(PlaceOf(*enemy)));
  } else if ((isSkilful || Style == PilotStyle::Newcomer) && isHurt && Player()->RollEnable()) {
    co_await Flick(WayAsideFrom(PlaceOf(*enemy)));
  } else if (!HasClearShot() && GapTo(*enemy) > tooNear) {
    WalkTo(PlaceOf(*enemy));
    lastHitAt_ = Time::Now();
  } else if (Time::Now() - lastHitAt_ > FutileAfter) {
    Routine remedy = ++futileSpells_ % 2 == 1 ? Charge() : CloseIn(enemy);
    co_await remedy;
  } else {
    Steer(Vector3::Zero);
    if (isSkilful && CanPress(Hud().skillView->skillBt)) co_await Use(Hud().skillView->skillBt, 0.1f);
  }
}

Routine Pilot::Flick(Vector3 direction) {
  Steer(Vector3::Zero);
  const Vector2 screen(Application::Settings().ScreenWidth, Application::Settings().ScreenHeight);
  const Vector2 from = Scale(screen, {0.4f, 0.35f}), to = from + direction.XZ() * screen.x * 0.2f;
  InputFeed::MouseDown(from);
  co_await NextFrame();
  InputFeed::MouseMove(to);
  co_await RealSeconds(0.06f);
  InputFeed::MouseUp(to);
  co_await RealSeconds(0.4f);
}

// To and fro, until the ring is full.
Routine Pilot::Charge() {
  const float end = Time::Now() + LongestCharge;
  Vector3 behind = Here();
  do {
    const Ref<Actor> enemy = NearestEnemy();
    Steer(WayAwayFrom(enemy && GapTo(*enemy) < TooNear * 2 ? PlaceOf(*enemy) : behind));
    behind = Here();
    co_await RealSeconds(0.4f);
  } while (Player() && !Player()->UIPowerBarCtrl->bFilled && Time::Now() < end && Time::Scale() > 0);
  lastHitAt_ = Time::Now();
}

// From nearer by, less is in the way of the shots.
Routine Pilot::CloseIn(Ref<Actor> enemy) {
  for (const float end = Time::RealNow() + 1; Time::RealNow() < end && Player() && enemy && GapTo(*enemy) > TooNear;) {
    WalkTo(PlaceOf(*enemy));
    co_await NextFrame();
  }
  lastHitAt_ = Time::Now();
}

Routine Pilot::GiveUp() {
  Steer(Vector3::Zero);
  const Ref<UIBattlePauseView> page = Hud().pauseView;
  co_await Use(Hud().pause, 1);
  co_await Use(page->giveup, 1);
  if (CanPress(page->btnConfirmOK)) co_await Use(page->btnConfirmOK, 1);
}

// Where the mesh ends, as in a doorway, it goes straight on.
void Pilot::WalkTo(Vector3 goal) {
  const Vector3 end = NavMesh::SamplePosition(goal, BattleMgr->CurRoomCtrl->roomLength);
  const NavPath path = end.IsFinite() ? NavMesh::CalculatePath(Here(), end) : NavPath();
  // In slow frames its strides are longer, and it would step to and fro over a corner.
  const float reached = std::max(LeastCornerReached, Player()->BattleProperty.MoveSpeed() * Time::Delta());
  const auto isAhead = [reached](Vector3 corner) { return Distance(corner.WithY(0), Here()) > reached; };
  const bool isLastStretch =
      path.Corners.size() < 2 || Distance(goal, Here()) < Distance(goal, path.Corners.back()) + 1;
  const auto next =
      isLastStretch ? path.Corners.end() : std::find_if(path.Corners.begin() + 1, path.Corners.end(), isAhead);
  Steer((next == path.Corners.end() ? goal : next->WithY(0)) - Here());
}

void Pilot::Steer(Vector3 direction) {
  constexpr float HalfAnEighth = 0.383f;  // the sine of 22.5 degrees
  const Vector3 way = direction.Normalized();
  const std::pair<KeyCode, float> pushes[] = {
      {KeyCode::D, way.x}, {KeyCode::A, -way.x}, {KeyCode::W, way.z}, {KeyCode::S, -way.z}};
  for (const auto& [key, push] : pushes) {
    if (push <= HalfAnEighth) {
      if (std::erase(held_, key)) InputFeed::KeyUp(key);
    } else if (std::ranges::count(held_, key) == 0) {
      InputFeed::KeyDown(held_.emplace_back(key));
    }
  }
}

DESCRIBE(Pilot) {
  type.Inherits<Component>()
      .Fields<&Pilot::Style, &Pilot::GivesUpInRoom, &Pilot::Quits>()
      .Methods<&Pilot::StartFromHub, &Pilot::Fly>();
}
