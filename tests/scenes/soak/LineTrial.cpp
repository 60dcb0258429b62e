#include <map>

#include "../pilot/Pilot.h"
#include "LineErrands.h"
#include "Soak.h"
#include "app/Launcher.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/loop/FastClock.h"
#include "framework/core/Holdings.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/connection/Client.h"
#include "net/protocol/transport/io/Timer.h"
#include "server/LocalServer.h"
#include "server/rules/Rules.h"
#include "ui/screens/start/StartFlow.h"

using namespace engine;
using namespace Touring;
using Mishap = Server::LocalServer::Mishap;

namespace {

constexpr float LongerThanAReconnect = 5;
constexpr const char* RefusalText = "系统内部错误";

struct Trouble {
  const char* Name;
  Mishap Kind;
  float Delay = 0;      // seconds
  bool IsLeft = false;  // the player does not wait on the page
};

constexpr Trouble Troubles[] = {{"is dropped before the server has it", Mishap::DropBefore},
                                {"is dropped after the server has acted", Mishap::DropAfter},
                                {"is refused", Mishap::Refusal},
                                {"is answered late", Mishap::Delay, 2.5f},
                                {"is answered after its page was left", Mishap::Delay, 2.5f, true},
                                {"is answered after its time-out", Mishap::Delay, 3.3f}};

constexpr Trouble Tunnels[] = {{"comes out of a tunnel behind the next line", Mishap::Tunnel},
                               {"comes out of a tunnel after its page was left", Mishap::Tunnel, 0, true}};

struct Case {
  Errand Of;
  Trouble Has;
  bool IsStrict = false, IsForeign = false;  // the server

  std::string Name() const {
    return Format("{0} {1}{2}{3}{4}{5}", Of.Request, Of.Remark, Of.Remark.empty() ? "" : " ", Has.Name,
                  IsStrict ? ", by a strict server" : "", IsForeign ? " that is foreign" : "");
  }
};

// In an order that is mixed, and always the same.
std::vector<Case> CasesOf(std::span<const Trouble> troubles, bool isStrict) {
  std::vector<Case> cases;
  for (const Errand& errand : Errands()) {
    for (const Trouble& trouble : troubles) {
      if (!trouble.IsLeft || errand.Is == Errand::Asked) cases.push_back({errand, trouble, isStrict});
    }
  }
  RandomSource random(isStrict);
  for (int i = 1; i < std::ssize(cases); ++i) std::swap(cases[i], cases[random.Range(0, i + 1)]);
  return cases;
}

// By turns, one meets the server as it is, one a strict server, and one a strict server behind a tunnel. One of the two
// strict ones is foreign too, by turns as well, and the second half of the cases has that the other way round.
std::vector<Case> AllCases() {
  const std::vector<Case> kinds[] = {CasesOf(Troubles, false), CasesOf(Troubles, true), CasesOf(Tunnels, true)};
  const size_t half = kinds[0].size();
  std::vector<Case> cases;
  for (size_t i = 0; i < 2 * half; ++i) {
    for (const std::vector<Case>& kind : kinds) cases.push_back(kind[i % kind.size()]);
    cases.rbegin()[(i + i / half) % 2].IsForeign = true;
  }
  return cases;
}

void RequireAnErrandForEachRule() {
  const std::vector<Errand> errands = Errands();
#define REQUIRE_ERRAND(Name) \
  if (std::ranges::count(errands, #Name, &Errand::Request) == 0) throw std::runtime_error("no errand sends " #Name);
  RULED_REQUESTS(REQUIRE_ERRAND)
#undef REQUIRE_ERRAND
}

// What the server's thread does to one request, and what it tells of it.
struct Ambush {
  explicit Ambush(const Case& of) : Request(of.Of.Request), Kind(of.Has.Kind), Passed(of.Of.Passed) {}

  Mishap Meet(const std::string& request) {
    HasNews = true;
    if (request != Request || ++Met != Passed + 1)
      return request == "GetPlayerInfo" ? Mishap::TunnelEnd : Mishap::None;  // behind a reconnection's record
    if (Kind == Mishap::Delay || Kind == Mishap::Tunnel) FastClock::SetWaiting(false);
    return Kind;
  }
  bool HasStruck() const { return Met > Passed; }

  const std::string Request;
  const Mishap Kind;
  const int Passed;
  std::atomic<int> Met = 0;
  std::atomic<bool> HasNews = false;
};

std::string Belongings(const Internet::Data::PlayerInfo& all) {
  const Internet::Data::PlayerInfo record = Essence(all);
  const auto& bag = *record.PlayerBag;
  std::map<int, int> items(bag.Items->begin(), bag.Items->end());
  std::erase_if(items, [](const auto& item) { return item.second == 0; });
  std::string text = Json::Write(bag.Weapons) + Json::Write(bag.Armors) + Json::Write(bag.BioChips);
  for (const auto& [item, count] : items) text += Format(" {0}:{1}", item, count);
  return text + Json::Write(record.PlayerSlots);
}

}  // namespace

// Each case begins with a login to a prepared account. The network's clock follows the frames.
class LineTrial : public Soak {
 protected:
  Routine Play() override {
    RequireAnErrandForEachRule();
    Quillet::NetClock::Hold();
    StartRoutine(KeepTime());
    const Task<> opening = Launcher::Instance()->Open("S_Start");
    co_await opening;
    std::vector<std::string> excused = ErrorsOfUnknowns();
    excused.insert(excused.end(), {"Quillet", RefusalText, "登录错误"});
    Excuse(excused);
    newcomer_ = Json::Write(TheServer().Current());
    co_await Begin(newcomer_);
    const Acts upbringing = Upbringing();
    co_await Perform(upbringing);
    veteran_ = Json::Write(TheServer().Current());

    const std::vector<Case> cases = AllCases();
    const size_t count = Count(std::ssize(cases));
    for (size_t i = 0; i < count; ++i) {
      const size_t number = ((Seed() - 1) * count + i) % cases.size();
      const Case& next = cases[number];
      const int errors = Errors();
      try {
        co_await Try(next);
      } catch (const std::exception& error) {
        Log::Error("Line: {0}", error.what());
      }
      TheServer().SetMishaps(nullptr);
      CalmLine();
      if (Errors() != errors) Log::Error("Line: it failed when {0} (--count 1 --seed {1})", next.Name(), number + 1);
      ++played_;
    }
  }

  std::string Summary() const override { return Format("{0} cases passed", played_); }

 private:
  using Acts = std::vector<Act>;

  static Routine KeepTime() {
    for (;;) {
      const float before = Time::RealNow();
      co_await RealSeconds(0.1f);
      Quillet::NetClock::Advance(Quillet::Milliseconds(RoundHalfEven((Time::RealNow() - before) * 1000)));
    }
  }

  static Routine Begin(std::string account, bool isForeign = false) {
    const auto restore = [&](const Server::Turn& turn) {
      turn.Saved = Json::Read<Server::Account>(account);
      if (isForeign) AddUnknowns(turn);
    };
    TheServer().SetForeign(isForeign);
    const Acts acts{Do(&GameHelper::BackToLogin), Wait(0.5f), Do([&] { TheServer().Edit(restore); }), LogIn(), Wait(1)};
    co_await Perform(acts);
  }

  Routine Try(Case at) {
    co_await Begin(at.Of.IsNewcomer ? newcomer_ : veteran_, at.IsForeign);
    co_await Perform(at.Of.Way);
    co_await RealSeconds(0.5f);

    const Shared<Ambush> ambush = std::make_shared<Ambush>(at);
    TheServer().SetMishaps(std::bind_front(&Ambush::Meet, ambush));
    TheServer().SetStrict(at.IsStrict);
    Holdings watches;
    watches.Keep(StartRoutine(CountPayments(ambush)));
    if (at.Has.Kind == Mishap::Delay) watches.Keep(StartRoutine(EndDelay(ambush, at.Has.Delay)));
    if (at.Has.Kind == Mishap::Tunnel) watches.Keep(StartRoutine(AwaitTimeOut(ambush)));
    const std::string before = Theirs();
    co_await Send(at);
    if (!ambush->HasStruck()) throw std::runtime_error("the request was not sent");
    if (at.Of.Is == Errand::Asked && at.Has.Kind != Mishap::Delay) co_await AskAgain(at, ambush, Theirs() != before);
    for (const auto& [what, times] : payments_) {
      if (times > 1) throw std::runtime_error(Format("{0} was paid {1} times", what, times));
    }
    if (at.Of.Request == "PushBuff" && at.Has.Kind != Mishap::Refusal) RequireEachBuffOnce();
    if (at.Of.Is == Errand::Asked) CompareBelongings();
    const Acts goingOn{
        FindHome(), TryBattle(),  Holds("the run's end", [] { return !TheServer().Current().IsRunning; }),
        FindHome(), SameRecord(), "btnHead",
        "btnLogin", LogIn(),      SameRecord()};
    co_await Perform(goingOn);
  }

  static Routine Send(Case at) {
    Acts acts = at.Of.Send;
    if (at.Has.IsLeft) acts.push_back(FindHome());
    if (at.Of.Is == Errand::Asked && at.Has.Kind == Mishap::Refusal) acts.push_back(Sees(RefusalText));
    acts.push_back(Wait(LongerThanAReconnect));
    co_await Perform(acts);
  }

  static Routine EndDelay(Shared<Ambush> ambush, float delay) {
    while (!ambush->HasStruck()) co_await NextFrame();
    co_await RealSeconds(delay);
    CalmLine();
  }

  static Routine AwaitTimeOut(Shared<Ambush> ambush) {
    while (!ambush->HasStruck() || Net::Client::Instance()->IsConnected()) co_await NextFrame();
    CalmLine();
  }

  static void CalmLine() {
    TheServer().EndDelays();
    FastClock::SetWaiting(true);
  }

  Routine CountPayments(Shared<Ambush> ambush) {
    payments_.clear();
    buffs_ = 0;
    for (Internet::Data::PlayerInfo record = TheServer().Current().Record;;) {
      co_await NextFrame();
      if (!ambush->HasNews.exchange(false)) continue;
      const Internet::Data::PlayerInfo before = std::exchange(record, TheServer().Current().Record);
      for (const auto& [item, count] : *before.PlayerBag->Items)
        payments_[Format("item {0}", item)] += record.PlayerBag->Items->ValueOr(item) < count;
      for (const auto& [instance, runs] : *record.ChapterState->InstanceCount)
        payments_[Format("a run of {0}", instance)] += runs - before.ChapterState->InstanceCount->ValueOr(instance);
      int buffs = 0;
      for (const auto& [id, count] : *record.ChapterState->BuffsOwned) buffs += count;
      buffs_ = std::max(buffs_, buffs);
    }
  }

  // What the run would be resumed with.
  void RequireEachBuffOnce() const {
    const int taken = Scenes::FindFirst<Pilot>()->Last().Offers;
    if (buffs_ != taken) throw std::runtime_error(Format("the server counts {0} buffs of {1}", buffs_, taken));
  }

  // On a dropped line the second click reconnects; where a screen has told of that failure too, it takes a third. What
  // the server has done unheard is then seen in its record, and anything else is sent again.
  static Routine AskAgain(Case at, Shared<Ambush> ambush, bool isDone) {
    const auto isSettled = [&] { return isDone ? Ours() == Theirs() : ambush->Met == 2; };
    if (at.Has.IsLeft && !isSettled()) co_await Perform(at.Of.Way);
    for (int clicks = 1; clicks < 3 && !isSettled(); ++clicks) {
      co_await Perform(at.Of.Send);
      co_await RealSeconds(LongerThanAReconnect);
    }
    if (!isSettled()) throw std::runtime_error(Format("the server has had it {0} times", ambush->Met.load()));
  }

  static std::string Ours() { return Belongings(*PlayerModel::ServerRecord()); }
  static std::string Theirs() { return Belongings(TheServer().Current().Record); }
  static void CompareBelongings() {
    if (Ours() != Theirs()) Log::Error("Line: the client has {0} and the server {1}", Ours(), Theirs());
  }

  std::string newcomer_, veteran_;       // accounts
  std::map<std::string, int> payments_;  // how often each was taken
  int buffs_ = 0;                        // the most that the server has counted in the run
  int played_ = 0;

  DESCRIBED(LineTrial)
};

DESCRIBE(LineTrial) { type.Inherits<Soak>(); }
