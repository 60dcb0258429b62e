#include "Monkey.h"

#include "../../pilot/Pilot.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "engine/base/text/Text.h"
#include "engine/input/InputFeed.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerEvent.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "framework/core/Holdings.h"
#include "ui/battle/UIBattleCtrl.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/screens/chapters/RunStarts.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIMainGuide.h"
#include "ui/screens/map/ChapterNode.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;

namespace {

constexpr size_t InputsRemembered = 14, LongestWay = 6;
constexpr int MostClicksHome = 300, RoomsToProve = 2;
constexpr float LongestFlight = 900, BattleLoadTime = 5;
constexpr int RequestsOfAStart = 4;  // one after the other, at the most
constexpr int SettlingFrames = 45;

Vector2 Screen() { return Vector2(Application::Settings().ScreenWidth, Application::Settings().ScreenHeight); }
bool IsOnScreen(Vector2 pixel) { return pixel.x >= 0 && pixel.y >= 0 && pixel.x < Screen().x && pixel.y < Screen().y; }

Routine Rest(int frames) {
  while (frames-- > 0) co_await NextFrame();
}

std::string PathOf(const Transform& part) {
  return (part.Parent() ? PathOf(*part.Parent()) + "/" : "") + part.Owner().Name();
}

// `share` goes from -0.5 to 0.5 across the widget.
Vector2 PixelOf(const Component& widget, Vector2 share = {}) {
  const Rect rect = RectTransform::Of(widget)->GetRect();
  const Vector2 point = rect.Center() + Scale(rect.Size(), share);
  return ScreenPoints::FromWorld(widget.GetTransform().TransformPoint({point.x, point.y, 0}),
                                 Canvas::Of(widget)->EventCamera());
}

bool IsHitAt(Vector2 pixel, const SceneObject& wanted) {
  const Ref<SceneObject> hit = PointerRaycaster::NearestAt(pixel).Target;
  return hit && hit->GetTransform().IsChildOf(wanted.GetTransform());
}

Ref<SceneObject> HandlerOf(Ref<SceneObject> object) {
  for (const auto kind : {PointerEventKind::Click, PointerEventKind::Down, PointerEventKind::Drag}) {
    if (const Ref<SceneObject> handler = PointerEvents::FindHandler(object, kind)) return handler;
  }
  return nullptr;
}

// The guide's mask hands on the clicks that are meant for it.
bool IsGuidesTarget(Ref<SceneObject> handler) {
  const Ref<UIMainGuideView> view = Scenes::FindFirst<UIMainGuideView>();
  if (!handler || !view || view->guideBlank->IsActiveAndEnabled()) return false;
  const Ref<UIMainGuideCtrl> guide = Scenes::FindFirst<UIMainGuideCtrl>();
  return HandlerOf(guide->GetNodeTarget(guide->CurrentIdx())->Owner()) == handler;
}

bool Closes(const std::string& name) {
  const std::string lower = Text::ToLower(name);
  return lower == "main" || std::ranges::any_of(std::array{"back", "close", "resume", "cancel"},
                                                [&](const char* word) { return lower.find(word) != lower.npos; });
}

// These throw away what took long to reach.
bool EndsMuch(const std::string& name) { return name == "giveup" || name == "btnLogin" || name == "battle"; }

Ref<Button> ReadyBattleButton() {
  const Ref<UIMainCtrl> hub = Scenes::FindFirst<UIMainCtrl>();
  const Ref<Button> button = hub && hub->view ? hub->view->battle : nullptr;
  const bool isReady = button && button->IsActiveAndEnabled() && button->IsUsable();
  return isReady && IsHitAt(PixelOf(*button), button->Owner()) ? button : nullptr;
}

// To the end of another run, which a start may ask for.
Ref<Button> Agreement() {
  const Ref<EndOfRunQuestion> question = Scenes::FindFirst<EndOfRunQuestion>();
  const Ref<Button> yes = question ? question->GetComponent<WindowView>()->yes : nullptr;
  return yes && yes->IsUsable() ? yes : nullptr;
}

// The pilot knows neither the pause page nor a battle that is being left.
bool CanFly() {
  if (!Monkey::IsInBattle() || AsyncSceneLoader::Instance()->loadView->IsActiveAndEnabled()) return false;
  const Ref<UIBattleCtrl> hud = Scenes::FindFirst<UIBattleCtrl>();
  return !hud || hud->currentPage() == BattleUIPage::Battle;
}

}  // namespace

bool Monkey::IsInBattle() { return Scenes::Active().Name() == "S_DemoBattle"; }

Routine Monkey::Act() {
  struct Kind {
    Routine (Monkey::*Make)();
    int InMenus, InBattle;  // of a hundred
  };
  static constexpr Kind Kinds[] = {
      {&Monkey::Click, 58, 24}, {&Monkey::ClickAnywhere, 10, 6}, {&Monkey::DoubleClick, 8, 4},
      {&Monkey::Drag, 8, 18},   {&Monkey::ClickTwoAtOnce, 4, 3}, {&Monkey::Scroll, 3, 1},
      {&Monkey::Steer, 1, 24},  {&Monkey::Strike, 3, 15},        {&Monkey::Type, 2, 1},
      {&Monkey::Resize, 1, 1},  {&Monkey::LoseFocus, 2, 3}};
  const Kind* kind = Kinds;
  for (int lot = random_.Range(0, 100); (lot -= IsInBattle() ? kind->InBattle : kind->InMenus) >= 0;) ++kind;
  co_await (this->*kind->Make)();
  const int pause = random_.Range(0, OneOf(std::array{1, 4, 12, 30, 60}));
  co_await Rest(pause);
}

Routine Monkey::Click() {
  Note("click");
  const int frames = Chance(0.03f) ? 80 : random_.Range(1, 5);
  return Press(PickControl(), frames);
}

Routine Monkey::ClickAnywhere() {
  const int button = Chance(0.8f) ? 0 : random_.Range(1, 3);
  Note(Format("click of button {0}", button));
  return Press(Anywhere(), 1, button);
}

Routine Monkey::DoubleClick() {
  Note("double click");
  const Control control = PickControl();
  const int gap = random_.Range(0, 10);
  co_await Press(control, 1);
  co_await Rest(gap);
  co_await Press(control, 1);
}

Routine Monkey::ClickTwoAtOnce() {
  Note("two fingers");
  const Control one = PickControl(), other = PickControl();
  const int gap = random_.Range(0, OneOf(std::array{1, 30}));
  InputFeed::TouchDown(1, one.Pixel);
  InputFeed::TouchDown(2, other.Pixel);
  co_await Rest(2);
  InputFeed::TouchUp(1, one.Pixel);
  co_await Rest(gap);
  InputFeed::TouchUp(2, other.Pixel);
  co_await NextFrame();
}

// It may end outside the window, or not end before the next input.
Routine Monkey::Drag() {
  Note("drag");
  const Vector2 from = (Chance(0.5f) ? PickControl() : Anywhere()).Pixel;
  const Vector2 way = random_.InsideUnitCircle() * Screen().x;
  const int frames = random_.Range(1, 25);
  InputFeed::MouseDown(from);
  for (int frame = 1; frame <= frames; ++frame) {
    co_await NextFrame();
    InputFeed::MouseMove(from + way * (static_cast<float>(frame) / frames));
  }
  if (Chance(0.9f)) InputFeed::MouseUp(from + way);
  co_await NextFrame();
}

Routine Monkey::Scroll() {
  Note("wheel");
  InputFeed::MouseMove(Anywhere().Pixel);
  InputFeed::Wheel({0, random_.Range(-20.0f, 20.0f)});
  co_await NextFrame();
}

Routine Monkey::Steer() {
  using enum KeyCode;
  const KeyCode key = OneOf(std::array{W, W, A, S, D, UpArrow, LeftArrow, DownArrow, RightArrow});
  const bool goesDown = Chance(0.4f);
  Note(Format("key {0} {1}", key, goesDown ? "down" : "up"));
  goesDown ? InputFeed::KeyDown(key) : InputFeed::KeyUp(key);
  co_await NextFrame();
}

Routine Monkey::Strike() {
  using enum KeyCode;
  const KeyCode key = Chance(0.3f) ? KeyCode{random_.Range(static_cast<int>(A), static_cast<int>(Z) + 1)}
                      : IsInBattle() && Chance(0.7f)
                          ? OneOf(std::array{Space, E})
                          : OneOf(std::array{Escape, Return, Tab, Backspace, Delete, Home, End, Space, F1});
  const bool withControl = Chance(0.2f);
  Note(Format("key {0}{1}", withControl ? "Control+" : "", key));
  if (withControl) InputFeed::KeyDown(LeftControl);
  InputFeed::KeyDown(key);
  co_await NextFrame();
  InputFeed::KeyUp(key);
  InputFeed::KeyUp(LeftControl);
}

Routine Monkey::Type() {
  const std::string text = OneOf(std::array{"a", " ", "晨星", "😀", "<b>", "</color>", "{0}", "%s\\\"", "e\u0301", "\n",
                                            "a very long name, far longer than any field"});
  Note("text " + text);
  InputFeed::Text(text);
  co_await NextFrame();
}

// As the window tells it, at times in the middle of a press.
Routine Monkey::LoseFocus() {
  Note("loss of focus");
  const int frames = random_.Range(0, 40);
  if (Chance(0.3f)) InputFeed::MouseDown(PickControl().Pixel);
  co_await NextFrame();
  InputFeed::ReleaseAll();
  Application::SetPaused(true);
  co_await Rest(frames);
  Application::SetPaused(false);
}

// Whatever shape the window has, the picture in it keeps its own.
Routine Monkey::Resize() {
  ApplicationSettings& settings = Application::Settings();
  settings.ScreenHeight = Chance(0.05f) ? random_.Range(1, 20) : random_.Range(300, 3841);
  settings.ScreenWidth = std::max(RoundHalfUp(settings.ScreenHeight * 9 / 16.0f), 1);
  Note(Format("window of {0} x {1}", settings.ScreenWidth, settings.ScreenHeight));
  co_await NextFrame();
}

Monkey::Control Monkey::Anywhere() {
  const float x = random_.Value(), y = random_.Value();
  last_.back() += Format(" at {0:F2}, {1:F2}", x, y);
  return {"", Scale(Screen(), {x, y})};
}

Monkey::Control Monkey::PickControl(bool leaves) {
  struct Candidate : Control {
    Ref<SceneObject> Handler;  // none in the world
    float Rank;
  };
  std::vector<Candidate> candidates;
  const auto add = [&](const SceneObject& object, Vector2 pixel, Ref<SceneObject> handler) {
    if (!IsOnScreen(pixel)) return;
    const std::string path = PathOf(object.GetTransform());
    const auto known = boredom_.find(path);
    const float boredom = known == boredom_.end() ? 0 : known->second;
    float weight = leaves ? 1 + 30 * Closes(object.Name()) : std::pow(1 + boredom, -2.0f);
    if (EndsMuch(object.Name())) weight /= 20;
    candidates.push_back({{path, pixel}, handler, -std::log(random_.Range(1e-6f, 1.0f)) / weight});
  };
  for (const Ref<Graphic>& graphic : Scenes::FindAll<Graphic>()) {
    const Ref<SceneObject> handler = graphic->TakesPointer ? HandlerOf(graphic->Owner()) : nullptr;
    if (handler) add(*handler, PixelOf(*graphic, random_.InsideUnitCircle() * 0.45f), handler);
  }
  for (const Ref<ChapterNode>& node : Scenes::FindAll<ChapterNode>())
    add(node->Owner(), Camera::Main()->WorldToScreenPoint(node->GetTransform().Position()).XY(), nullptr);
  std::ranges::stable_sort(candidates, {}, &Candidate::Rank);

  for (const Candidate& candidate : candidates) {
    const Ref<SceneObject> hit = HandlerOf(PointerRaycaster::NearestAt(candidate.Pixel).Target);
    if (hit != candidate.Handler && !IsGuidesTarget(candidate.Handler)) continue;
    Remember(candidate.Path);
    return candidate;
  }
  return Anywhere();
}

// The way to a new control becomes interesting again, as more may lie behind it.
void Monkey::Remember(const std::string& path) {
  if (!boredom_.contains(path)) {
    for (const std::string& step : way_) boredom_[step] *= 0.7f;
  }
  ++boredom_[path];
  way_.push_back(path);
  if (way_.size() > LongestWay) way_.pop_front();
  last_.back() += " on " + path;
}

Routine Monkey::Press(Control control, int frames, int button) {
  InputFeed::MouseDown(control.Pixel, button);
  co_await Rest(frames);
  InputFeed::MouseUp(control.Pixel, button);
  co_await NextFrame();
}

Routine Monkey::FlyAWhile() {
  if (CanFly()) co_await Fly(random_.Range(3.0f, 25.0f), 0);
}

// With a number of rooms, it gives up after them.
Routine Monkey::Fly(float seconds, int rooms) {
  Note("the pilot's turn");
  const Ref<Pilot> pilot = SceneObject::Create("Pilot")->AddComponent<Pilot>();
  if (rooms > 0) pilot->GivesUpInRoom = BattleUtils::BattleMgr->CurRoundNum + rooms;
  InputFeed::ReleaseAll();
  pilot->Fly();
  for (const float end = Time::RealNow() + seconds; pilot->IsFlying() && Time::RealNow() < end;) co_await NextFrame();
  pilot->Owner().Destroy();
  co_await NextFrame();
  InputFeed::ReleaseAll();
}

Routine Monkey::GoHome() {
  const ApplicationSettings usual;
  Application::Settings().ScreenWidth = usual.ScreenWidth;
  Application::Settings().ScreenHeight = usual.ScreenHeight;
  InputFeed::ReleaseAll();
  for (int clicks = 0; clicks < MostClicksHome; ++clicks) {
    co_await Rest(SettlingFrames);
    if (ReadyBattleButton()) {
      co_await Rest(SettlingFrames);
      if (ReadyBattleButton()) co_return;
    } else if (CanFly()) {
      co_await Fly(LongestFlight, RoomsToProve);
      if (IsInBattle()) throw std::runtime_error("the battle cannot be played to its end");
    } else {
      Note("way home");
      const Control control = Chance(0.8f) ? PickControl(true) : Anywhere();
      co_await Press(control, 1);
    }
  }
  throw std::runtime_error(Format("{0} clicks have not led to the hub's battle button", MostClicksHome));
}

Routine Monkey::StartBattle() {
  co_await GoHome();
  Note("the battle button");
  const Control button{"", PixelOf(*ReadyBattleButton())};
  co_await Press(button, 1);
  bool isAsked = false;
  for (const float end = Time::RealNow() + BattleLoadTime + RequestsOfAStart * AnswerDelay; !IsInBattle();
       co_await NextFrame()) {
    if (Time::RealNow() > end) throw std::runtime_error("the hub's battle button starts no battle");
    const Ref<Button> yes = isAsked ? nullptr : Agreement();
    if (!yes) continue;
    isAsked = true;
    const Control agreement{"", PixelOf(*yes)};
    co_await Press(agreement, 1);
  }
}

void Monkey::Note(std::string input) {
  last_.push_back(Format("frame {0}: {1}", Time::FrameCount(), input));
  if (!remembersAll_ && last_.size() > InputsRemembered) last_.pop_front();
}

std::string Monkey::LastInputs() const {
  std::string lines;
  for (const std::string& input : last_) lines += "\n  " + input;
  return lines;
}
