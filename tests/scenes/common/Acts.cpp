#include "Acts.h"

#include <boost/xpressive/xpressive_dynamic.hpp>

#include "../../support/PlayerLevel.h"
#include "Till.h"
#include "app/Launcher.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "engine/base/json/Json.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/input/InputFeed.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/time/GameSpeed.h"
#include "game/requests/Exchange.h"
#include "net/game/messages/Blank.h"
#include "server/LocalServer.h"
#include "server/rules/Account.h"
#include "ui/framework/controls/EscapeKey.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/screens/equipment/UIMasteryView.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIRenameWindowView.h"
#include "ui/screens/map/ChapterNode.h"
#include "ui/screens/map/ChapterScrollMGR.h"
#include "ui/widgets/items/UIRewardView.h"

using namespace engine;
using namespace Requests;

namespace Touring {
namespace {

constexpr float Patience = 10, Glance = 0.1f, RestAfterClick = 0.4f, NewsDelay = 0.8f;
constexpr Vector2 BesideAll{8, 600};

using Condition = std::function<bool()>;

Ref<UIMainCtrl> Hub() { return Scenes::FindFirst<UIMainCtrl>(); }
Server::Account Account() { return TheServer().Current(); }

// Seconds of frames, so that a slow machine is given as many as a fast one.
Routine Rest(float seconds) {
  for (float rested = 0; rested < seconds; rested += Glance) co_await RealSeconds(Glance);
}

std::string TextsOf(const std::vector<Ref<Label>>& labels) {
  std::string all = "|";
  for (const Ref<Label>& label : labels) {
    if (!label->GetText().empty()) all += label->GetText() + "|";
  }
  static const auto markup = boost::xpressive::sregex::compile("</?(color|size|b)(=[^>]*)?>");
  return regex_replace(all, markup, "");
}

// Without the level that an upgrade leads to: that is no price, but often the same number.
std::string OfferedTexts() {
  std::vector<Ref<Label>> labels = Scenes::FindAll<Label>();
  std::erase_if(labels, [](const Ref<Label>& label) { return label->Owner().Name() == "textNextLevel"; });
  return TextsOf(labels);
}

Routine Require(std::string what, Condition condition) {
  for (float waited = 0; !condition(); waited += Glance) {
    if (waited > Patience) throw std::runtime_error(Format("waited in vain for {0}; it says {1}", what, ShownTexts()));
    co_await RealSeconds(Glance);
  }
}

bool Matches(const std::string& texts, const std::string& expression) {
  return regex_search(texts, boost::xpressive::sregex::compile(expression));
}

Routine Expect(std::string what, Condition condition) {
  try {
    co_await Require(what, condition);
  } catch (const std::runtime_error& error) {
    Log::Error("Tour: {0}", error.what());
  }
}

bool HasPath(const Transform& part, std::vector<std::string> names) {
  if (part.Owner().Name() != names.back()) return false;
  for (const Transform* at = &part; at && !names.empty(); at = at->Parent().Get()) {
    if (at->Owner().Name() == names.back()) names.pop_back();
  }
  return names.empty();
}

std::vector<Ref<Transform>> Named(const std::string& path) {
  const std::vector<std::string> halves = Text::Split(path, "#"), names = Text::Split(halves[0], "/");
  std::vector<Ref<Transform>> found;
  for (const Ref<Transform>& part : Scenes::FindAll<Transform>()) {
    if (!HasPath(*part, names)) continue;
    std::vector<Ref<Transform>> children = part->Children();
    std::erase_if(children, [](const Ref<Transform>& child) { return !child->Owner().ActiveSelf(); });
    if (halves.size() == 1) {
      found.push_back(part);
    } else if (const int index = Parse<int>(halves[1]); index < std::ssize(children)) {
      found.push_back(children[index]);
    }
  }
  return found;
}

bool IsHitAt(Vector2 pixel, const SceneObject& wanted) {
  const Ref<SceneObject> hit = PointerRaycaster::NearestAt(pixel).Target;
  const Transform* at = hit ? &hit->GetTransform() : nullptr;
  while (at && &at->Owner() != &wanted) at = at->Parent().Get();
  return at;
}

// Or while the guide's mask moves.
bool IsMasked(Vector2 pixel) {
  const Ref<UIMainCtrl> hub = Hub();
  const bool isCovered = hub && (IsHitAt(pixel, *hub->networkEventMaskWindow) || IsHitAt(pixel, *hub->black));
  return isCovered || !PointerDispatcher::InputEnabled();
}

// The guide's mask hands on the clicks that it allows.
std::optional<Vector2> LandingPlace(const std::string& path) {
  for (const Ref<Transform>& part : Named(path)) {
    const Ref<Selectable> control = part->GetComponent<Selectable>();
    const Ref<RectTransform> rect = RectTransform::Of(*part);
    if (!rect || (control && !control->IsUsable())) continue;
    const Vector2 centre = rect->GetRect().Center();
    const Vector2 pixel =
        ScreenPoints::FromWorld(part->TransformPoint({centre.x, centre.y, 0}), Canvas::Of(*part)->EventCamera());
    if (IsHitAt(pixel, part->Owner()) || (Hub() && IsHitAt(pixel, *Hub()->guidePage))) return pixel;
  }
  return std::nullopt;
}

Routine Press(Vector2 pixel) {
  InputFeed::MouseDown(pixel);
  co_await NextFrame();
  InputFeed::MouseUp(pixel);
}

bool IsGuided() { return Hub() && Hub()->guidePage->ActiveInHierarchy(); }

// Until its answer comes, a slow line leaves the page as it was. The guide would take the press for the next one.
Routine TapAgain(std::function<std::optional<Vector2>()> place) {
  for (; Till::AwaitsAnswers() && !IsGuided(); co_await NextFrame()) {
    const std::optional<Vector2> pixel = place();
    if (!pixel || IsMasked(*pixel)) continue;
    Till::NoteSecondPress();
    co_await Press(*pixel);
    co_return co_await Rest(RestAfterClick);
  }
}

// Once the place has come to rest. A request's mask that comes between press and release takes the click.
Routine Tap(std::string what, std::function<std::optional<Vector2>()> place) {
  std::optional<Vector2> pixel;
  const Condition isReady = [&] {
    const std::optional<Vector2> before = std::exchange(pixel, place());
    return before && pixel && Distance(*before, *pixel) < 1 && !IsMasked(*pixel);
  };
  const int requests = Till::RequestsSeen();
  for (bool isLost = true; isLost;) {
    co_await Require(what, isReady);
    Till::NotePress(OfferedTexts());
    const Ref<SceneObject> target = PointerRaycaster::NearestAt(*pixel).Target;
    const bool isToggle = target && target->GetComponentInParent<Toggle>();
    InputFeed::MouseDown(*pixel);
    co_await NextFrame();
    isLost = IsMasked(*pixel);
    InputFeed::MouseUp(*pixel);
    co_await Rest(RestAfterClick);
    if (!isLost && !isToggle && Till::RequestsSeen() > requests) co_await TapAgain(place);
  }
}

Routine TapAny(std::vector<std::string> paths) {
  const auto path = std::ranges::find_if(paths, &CanClick);
  const Vector2 pixel = path == paths.end() ? BesideAll : *LandingPlace(*path);
  co_await Press(pixel);
  co_await Rest(RestAfterClick);
}

// A window that has just come into sight takes no click.
std::optional<Vector2> FreeScreen() {
  const Ref<SceneObject> target = PointerRaycaster::NearestAt(BesideAll).Target;
  const Ref<Selectable> panel = target ? target->GetComponentInParent<Selectable>() : nullptr;
  return panel && panel->IsLocked() ? std::nullopt : std::optional(BesideAll);
}

Routine TapOutside() { return Tap("a free screen", &FreeScreen); }

// Until then the screen shows what was.
Routine AwaitAnswers() {
  return Require("the last answers", [] { return !Till::AwaitsAnswers(); });
}

Routine ClickNewsAway() {
  co_await AwaitAnswers();
  const Ref<UIMainCtrl> hub = Hub();
  co_await Rest(NewsDelay);
  while (hub->levelUpWindow->ActiveSelf() || hub->modalPromptNode->GetTransform().ChildCount() > 0)
    co_await TapOutside();
}

Routine CheckOffer(Act act, bool isPrice) {
  co_await AwaitAnswers();
  co_await Rest(RestAfterClick);
  const std::string offer = OfferedTexts();
  const Amounts before = Held();
  co_await act.Run();
  const Condition isAsShown = [&] {
    return NamesAll(offer, isPrice ? Surplus(before, Held()) : Surplus(Held(), before));
  };
  const std::string what = "the amounts of what was shown in " + offer;
  co_await Expect(what, isAsShown);
}

Routine CheckReward(Act act) {
  co_await AwaitAnswers();
  const Amounts before = Held();
  co_await act.Run();
  const Condition isShown = [&] {
    const Ref<UIRewardView> page = Scenes::FindFirst<UIRewardView>();
    return page && NamesAll(TextsOf(page->GetComponentsInChildren<Label>()), Surplus(Held(), before));
  };
  const std::string what = "the amounts that the server gave";
  co_await Expect(what, isShown);
}

Routine CheckChange(int item, int amount, Act act) {
  co_await AwaitAnswers();
  const int before = Held().ValueOr(item);
  co_await act.Run();
  const Condition hasChanged = [&] { return Held().ValueOr(item) == before + amount; };
  const std::string what = Format("{0} more of item {1}", amount, item);
  co_await Expect(what, hasChanged);
}

template <class Request>
Routine Send(Request request) {
  const auto asking = Data::Request(request);
  co_await asking;
}

Routine AwaitBattle() {
  return Require("the battle", [] { return BattleUtils::BattleMgr && IsLoaded() && Account().IsRunning; });
}

Routine Report(BattleEnd report) {
  co_await AwaitBattle();
  const EnterLevel next;
  co_await Send(next);
  NetworkEvent event(NetworkEventType::BattleEnd);
  const auto isAnswered = std::make_shared<bool>(false);
  event.battleEnd = Share(report);
  event.afterNetWaitBool = [isAnswered](bool) { *isAnswered = true; };
  EventManager::QueueEvent(event);
  const Condition answered = [isAnswered] { return *isAnswered; };
  const std::string what = "the room's result";
  co_await Require(what, answered);
}

Routine ReportWins(int count) {
  const BattleEnd won = With<&BattleEnd::Succeed>(true);
  for (int room = 0; room < count; ++room) co_await Report(won);
}

Routine AskForBuffs() {
  co_await AwaitBattle();
  const auto asking = Data::Request(With<&GetBuffList::BuffListLen>(3));
  const Shared<BuffList> offer = co_await asking;
  const PushBuff picked = With<&PushBuff::BuffId>(offer->Buffs->at(0));
  const PickPushBuff drawn;
  co_await Send(picked);
  co_await Send(drawn);
}

Routine LeaveBattle() {
  co_await AwaitAnswers();
  BattleUtils::BattleMgr->BattleWin();
  GameHelper::EndAllPauses();
  AsyncSceneLoader::Instance()->AsyncLoadCallBack("S_Main", nullptr, true, 0.5f);
  co_await Require("the hub", [] { return Hub() && IsLoaded(); });
}

// The order of a map's entries follows from what was once removed from it, and means nothing.
bool AreAlike(const Value& one, const Value& other) {
  const JsonObject *members = one.Find<JsonObject>(), *others = other.Find<JsonObject>();
  if (!members || !others) return Json::Write(one) == Json::Write(other);
  for (const auto& [name, member] : *members) {
    if (!others->Contains(name) || !AreAlike(member, others->At(name))) return false;
  }
  return members->size() == others->size();
}

Routine Change(std::function<void()> change) {
  change();
  co_await NextFrame();
}

}  // namespace

Routine Perform(std::vector<Act> acts) {
  for (const Act& act : acts) co_await act.Run();
}

Server::LocalServer& TheServer() { return *Launcher::Instance()->LocalServer(); }

void AddUnknowns(const Server::Turn& turn) {
  constexpr int NewItem = 990001, NewArmor = 290001, NewChapter = 1199;
  turn.Bag().Items->Set(NewItem, 3);

  auto armor = Blank<Armor>();
  armor.Id = ++turn.Saved.LastBagId;
  armor.Code = NewArmor;
  armor.Name = "流星护手";
  armor.ArmorType = EQUIP_TYPE::ARM;
  armor.Grade = 1;
  armor.InitialQuality = armor.Quality = QUALITY::WHITE;
  armor.MainProps->push_back(Share(With<&PropInfo::PropType, &PropInfo::BaseValue>(1, 10)));
  armor.IsEquiped = true;
  turn.Bag().Armors->Add(armor.Id, Share(armor));
  turn.Bag().Armors->Remove(std::exchange(turn.Slots().EquipSlots->At(armor.ArmorType), armor.Id));

  ChapterState& chapters = turn.Chapters();
  chapters.UnlockChapterIds->push_back(NewChapter);
  chapters.ChapterProgress->Set(NewChapter, 1);
  chapters.CurrentMaxMainChapterId->Set(1, NewChapter);
  (*chapters.ChapterRewardLevelNode)[NewChapter].Ensure().Map.Ensure().Set(1, false);

  for (const auto& [slot, none] : {std::pair(EQUIP_TYPE::LEG, 0), std::pair(EQUIP_TYPE::HEADDRESS, -1)})
    turn.Bag().Armors->Remove(std::exchange(turn.Slots().EquipSlots->At(slot), none));
}

std::vector<std::string> ErrorsOfUnknowns() {
  return {"item id:990001", "不存在流星护手", "which is not in the tables"};
}

PlayerInfo Essence(const PlayerInfo& record) {
  PlayerInfo copy = Json::Read<PlayerInfo>(Json::Write(record));
  DropEmpty(PlayerInfo::StaticType(), &copy);
  return copy;
}

bool CanClick(const std::string& path) { return LandingPlace(path).has_value(); }
std::string ShownTexts() { return TextsOf(Scenes::FindAll<Label>()); }

bool IsLoaded() {
  const Ref<UILoadingView> loading = AsyncSceneLoader::Instance()->loadView;
  return !loading || !loading->IsActiveAndEnabled();
}

Act::Act(const char* path)
    : Run([path] { return Tap(Format("a click on {0}", path), [path] { return LandingPlace(path); }); }) {}

Act AnyOf(std::vector<std::string> paths) { return Act(std::bind(&TapAny, paths)); }
Act Outside() { return Act(&TapOutside); }
Act CloseNews() { return Act(&ClickNewsAway); }
Act Wait(float seconds) { return Act(std::bind(&Rest, seconds)); }
Act Do(std::function<void()> change) { return Act(std::bind(&Change, change)); }

Act Reach(int level) {
  return Do([level] {
    TheServer().Edit([level](const Server::Turn& turn) { RaiseToLevel(turn, level); });
    EventManager::QueueEvent(NetworkEvent(NetworkEventType::RequestGetYieldStat));  // whose answer brings the news
  });
}

Act MapNode(int chapterId) {
  const auto place = [chapterId] {
    const Ref<ChapterNode> node = ChapterScrollMGR::Instance()->MapChapterIdToNode->At(chapterId);
    return Camera::Main()->WorldToScreenPoint(node->GetTransform().Position()).XY();
  };
  return Act([=] { return Tap(Format("a tap on chapter {0}", chapterId), place); });
}

Act OpenMastery() {
  return Do([] {
    Hub()->TurnPage(MainUIPage::Mastery);
    Hub()->masteryPage->GetComponent<UIMasteryView>()->RefreshActive({});
  });
}

Act RemoveMastery() {
  return Do([] {
    const int64_t chip = PlayerModel::ServerRecord()->PlayerSlots->MainBioChipSlots->at(0);
    Scenes::FindFirst<UIMasteryView>()->OnClickRemoveMastery(chip);
  });
}

Act Holds(std::string what, Condition condition) {
  return Act([=] { return Expect(what, condition); });
}

Act CanLeave() {
  return Holds("a way out by Escape", [] {
    const Ref<UIMainCtrl> hub = Hub();
    if (!hub || hub->guidePage->ActiveSelf() || Scenes::FindFirst<UIRenameWindowView>()) return true;
    if (CanClick("battle") || CanClick("btnGiveup")) return true;
    return std::ranges::any_of(Scenes::FindAll<EscapeKey>(), &EscapeKey::IsReached);
  });
}

Act Sees(std::string expression) {
  return Holds("the text " + expression, [=] { return Matches(ShownTexts(), expression); });
}

Act Shown(std::string path) {
  return Holds(path, [=] { return !Named(path).empty(); });
}

Act Gone(std::string path) {
  return Holds("the end of " + path, [=] { return Named(path).empty(); });
}

Act Paid(Act act) { return Act(std::bind(&CheckOffer, act, true)); }
Act Rewarded(Act act) { return Act(std::bind(&CheckReward, act)); }
Act Promised(Act act) { return Act(std::bind(&CheckOffer, Rewarded(act), false)); }
Act Changes(int item, int amount, Act act) { return Act(std::bind(&CheckChange, item, amount, act)); }

Act SameRecord() {
  const auto asJson = [](const PlayerInfo& record) { return Json::Read<Value>(Json::Write(Essence(record))); };
  return Holds("the server's record", [=] { return AreAlike(asJson(Record()), asJson(Account().Record)); });
}

Act WinRooms(int count) { return Act(std::bind(&ReportWins, count)); }
Act TakeBuffs() { return Act(&AskForBuffs); }
Act Lose(int bossStage) { return Act(std::bind(&Report, With<&BattleEnd::NightmareBossStage>(bossStage))); }
Act GoHome() { return Act(&LeaveBattle); }

Act Archive() {
  return Do([] { EventManager::QueueEvent(NetworkEvent(NetworkEventType::EndlessSave)); });
}

}  // namespace Touring
