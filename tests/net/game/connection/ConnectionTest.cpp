#include "data/player/PlayerData.h"
#include "engine/base/async/ClockHold.h"
#include "engine/base/system/Clock.h"
#include "engine/base/system/Files.h"
#include "engine/lua/Lua.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/Data.h"
#include "net/game/connection/BehaviorPointSources.h"
#include "net/game/connection/LocalSaveData.h"
#include "net/game/connection/MorrowgateClient.h"
#include "net/game/connection/ReconnectManager.h"
#include "net/game/connection/YemtSDKFun.h"
#include "net/protocol/QuilletLog.h"
#include "support/LineTest.h"
#include "support/server/TestCertificate.h"

using namespace engine;
using namespace Quillet;
using namespace testing;
using namespace std::chrono_literals;
using Internet::Data::Data;
using Internet::Data::SaveData;
using Notice = UIReconnectEventType;
namespace LocalSaveData = Brannik::LocalSaveData;

namespace {

using engine::Ref;

// An SDK that only takes notes; the test answers for it.
struct SilentSdk : YemtApi {
  static SilentSdk& Install() {
    // The bridge singleton owns the new object, so the reference is valid only until its Api is
    // replaced again.
    return static_cast<SilentSdk&>(*(YemtSDKFun::Instance()->Api = std::make_unique<SilentSdk>()));
  }
  void Call(const std::string& method, const std::vector<std::string>& arguments) override {
    // Keeps just the last argument, so a call needs at least one.
    Calls.push_back(method + ' ' + arguments.back());
  }

  std::vector<std::string> Calls;
};

// A handshake carries the login as marshalled bytes in Data, in both directions. LastGreeting
// undoes the same packing for what the client sent.
HandShake Greeting(const LoginHandShake& login) {
  HandShake message;
  message.Data = Share(login.Marshal());
  return message;
}

class GameLine : public LineTest {
 protected:
  LoginHandShake LastGreeting() const {
    LoginHandShake login;
    login.Unmarshal(*Server.Last<HandShake>()->Data);
    return login;
  }
  // Needs at least one earlier account call, and returns the form of the newest.
  Form LastForm() { return Server.Accounts().Calls().back().Fields; }
  std::vector<bool> NextLogins() {
    Until([&] { return !Logins.empty(); });
    // The extra frames give a second, unwanted report time to appear, so that callers can check
    // for exactly one. The list is emptied for the next round.
    Step(3);
    return std::exchange(Logins, {});
  }
};

TEST_F(GameLine, TheSdkLoginLeadsToThePlayerAndTheServersClock) {
  Clock::SetUtcOffset(8h);
  // 04:00 UTC on this day is 1772337600 in Unix seconds, the time expected in the form below. The
  // eight-hour offset must not shift it.
  Clock::Set(DateTime(2026, 3, 1, 4, 0, 0, DateTimeKind::Utc));
  const Internet::Data::PlayerInfo player = SamplePlayer::NewPlayer();
  player.PlayerTime->LastLogin = DateTime(2026, 3, 1, 4, 1, 30, DateTimeKind::Utc);
  Server.Answer<Internet::Data::GetPlayerInfo>(player);
  PlayerModel::SetLocalRecord(std::make_shared<PlayerData>());
  PlayerModel::LocalRecord()->deviceInfo = "device";
  // The success message is logged at this level, so it has to be set before the login.
  QuilletLog::SetLogLevel(QuilletLogLevel::Info);
  LogIn();
  EXPECT_THAT(Logins, ElementsAre(true));
  EXPECT_THAT(LastForm(), ElementsAre(Pair("uid", "local"), Pair("time", "1772337600"), Pair("vsign", "fake"),
                                      Pair("deviceCode", "device")));
  EXPECT_THAT(LastGreeting(), FieldsAre("vq", "a-0.1", 1, 1001, 0, "token-0"));
  EXPECT_TRUE(Await(Line()->GetPlayerInfo()));
  // The server's last login of 04:01:30 less the local 04:00:00 gives 90 seconds.
  EXPECT_EQ(Line()->tsClientDeltaTimeWithServer, 90s);
  // The login has to be logged, but no entry may contain either of the two tokens.
  EXPECT_THAT(Logged.TakeInfos(),
              AllOf(Contains(HasSubstr("SDK登录成功")), Each(Not(ContainsRegex("(token|refresh)-0")))));
}

TEST_F(GameLine, EveryFailedSdkLoginIsReportedOnce) {
  SilentSdk::Install();
  // Neither answer has the three parts separated by bars that the later "a|b|c" has, so the login
  // fails before an account call is made.
  for (const char* answer : {"Error", "two|parts"}) {
    Await(Line()->LoginIn());
    YemtSDKFun::Instance()->YemtLoginBack(answer);
    EXPECT_THAT(NextLogins(), ElementsAre(false)) << answer;
  }
  EXPECT_THAT(Server.Accounts().Calls(), IsEmpty());

  // One reply for each way to fail: a refusal, a body that is not JSON, an object without data,
  // data of the wrong shape and an empty body. Each must end in one report of false and a logged
  // error, never in silence.
  for (const HttpAnswer& reply : {HttpAnswer::Refusal(1201), HttpAnswer{"<html>"}, HttpAnswer{"{}"},
                                  HttpAnswer::Data("[1]"), HttpAnswer::Raw("")}) {
    Server.Accounts().Answer("api/yemtlogin", reply);
    YemtSDKFun::Instance()->YemtLoginBack("a|b|c");
    EXPECT_THAT(NextLogins(), ElementsAre(false)) << reply.Body;
    EXPECT_THAT(Logged.TakeErrors(), Not(IsEmpty()));
  }
}

TEST_F(GameLine, WithoutTheSdkANameSelectsTheSimpleLogin) {
  Line()->IsSDKLogin = false;
  // Without a name the client registers and then logs in, which makes two calls; with a name it
  // makes the single simple call.
  Await(Line()->LoginIn());
  Line()->curloginName = "ada";
  Await(Line()->LoginIn());
  EXPECT_THAT(Server.Accounts().Paths(), ElementsAre("api/register", "api/login", "api/loginsimple"));
  Server.Accounts().Answer("api/loginsimple", {"nonsense"});
  // The failure reaches the caller as an exception and is also reported as false, hence the third
  // entry below.
  EXPECT_THROW(Await(Line()->LoginIn()), JsonError);
  EXPECT_THAT(NextLogins(), ElementsAre(true, true, false));
}

TEST_F(GameLine, OfflineNothingIsSent) {
  EXPECT_TRUE(PlayerModel::IsNet());
  // Set from Lua to show that scripts and C++ share the same client object.
  Lua::Run("Types.Net.Client.Instance.isSkip = true", "test");
  EXPECT_FALSE(PlayerModel::IsNet());
  Await(Line()->LoginIn());
  Await(Line()->GameLogin());
  EXPECT_FALSE(Await(Line()->GetPlayerInfo()));
  Step(3);
  EXPECT_THAT(Logins, IsEmpty());
  EXPECT_FALSE(Line()->IsConnected());
}

TEST_F(GameLine, TheHandshakesAnswerIsSavedAtOnceForThatServerOnly) {
  // The server's name becomes part of the saved keys, so it is set before the login that writes
  // them.
  LocalSaveData::serverIp = "A";
  // The answer's 1 goes into the key "vq_1" and 77 is the value kept under it. The empty token
  // leaves the stored one alone, as the greeting after the restart still sends "token-0".
  Server.Answer<HandShake>(Greeting({"vq", "", 1, 5, 77, ""}));
  LogIn();
  const std::filesystem::path list = App.UserFolder() / "morrowSaveData";
  EXPECT_EQ(Files::Read(list), "_A_avatarIds#vq_1");
  // Only the owner may read or write the file.
  EXPECT_EQ(status(list).permissions(), std::filesystem::perms(0600));

  // The restart drops what is in memory, so the values found afterwards must have been on disk
  // already.
  App.Restart();
  LocalSaveData::LoadKeyList();
  LocalSaveData::serverIp = "B";
  // Server B has no saved values and reads zeros, though A's are in the same store.
  EXPECT_EQ(LocalSaveData::userId(), 0);
  EXPECT_EQ(LocalSaveData::GetAvatarIdsValue(0), 0);
  LocalSaveData::serverIp = "A";
  OpenLine();
  Server.Answer<HandShake>(Greeting({"vq", "", 2, 5, 88, "fresh"}));
  Await(Line()->GameLogin());
  EXPECT_THAT(LastGreeting(), FieldsAre("vq", "a-0.1", 1, 5, 77, "token-0"));
  // The second answer uses key "vq_2", so it adds 88 beside the earlier 77 instead of replacing
  // it.
  EXPECT_THAT(*LocalSaveData::avatarIds(), ElementsAre(Pair("vq_1", 77), Pair("vq_2", 88)));
  EXPECT_EQ(LocalSaveData::token(), "fresh");

  LocalSaveData::ClearAll();
  EXPECT_EQ(LocalSaveData::refreshToken(), "");
  EXPECT_EQ(LocalSaveData::LoadStr("_A_avatarIds#vq_1"), "");
  EXPECT_EQ(Files::Read(list), "");
}

TEST_F(GameLine, AMalformedHandshakeFailsTheConnect) {
  Line()->instance->SetToken("mine");
  Server.Answer<HandShake>(HandShake());
  const Task<> connecting = Line()->GameLogin();
  // Waiting for the error first makes the 15 seconds count against what follows the failure, not
  // against the handshake itself.
  Until([&] { return !Logged.TakeErrors().empty(); });
  NetClock::Advance(15s);
  Await(connecting);
  EXPECT_FALSE(Line()->IsConnected());
  // A handshake without data must leave the earlier token as it was.
  EXPECT_EQ(Line()->instance->token, "mine");
  Logged.TakeErrors();
}

TEST_F(GameLine, AnUnansweredHandshakeFailsTheConnectForWhichAFastRunWaits) {
  Server.Ignore<HandShake>();
  const Task<> connecting = Line()->GameLogin();
  // The request has to be on its way before it can time out, so the test waits for it to reach the
  // server.
  Until([&] { return !Server.Arrivals<HandShake>().empty(); });
  LetRequestsTimeOut();
  Until([&] { return !Logged.TakeErrors().empty(); });
  // The connect still holds the clock after its handshake has failed, and lets go only when the
  // whole task is done.
  EXPECT_TRUE(ClockHold::AnyExists());
  NetClock::Advance(15s);
  Await(connecting);
  EXPECT_FALSE(ClockHold::AnyExists());
  Logged.TakeErrors();
}

TEST_F(GameLine, ASecondInitClosesTheFirstClient) {
  LogIn();
  const Ref<Net::MorrowgateClient> first = Line()->instance;
  Line()->Init();
  // The reference turns false once the old client is destroyed, so this waits for both its line
  // and the object to go.
  Until([&] { return Server.OpenLines() == 0 && !first; });
  Await(Line()->GameLogin());
  EXPECT_TRUE(Await(Line()->GetPlayerInfo()));
}

TEST_F(GameLine, TheWholeRoadGoesOverTls) {
  // Declared before the server that points to it, so it outlives that server. The client connects
  // by address, which is why the certificate names an IP.
  const TestCertificate certificate("IP:127.0.0.1");
  certificate.Trust(App.UserFolder());
  const StandInServer secure({.Certificate = &certificate});
  Line()->useTls = true;
  Line()->httpPort = Line()->socketPort = secure.Port();
  // Init runs again after the settings change, so that the new client is made with TLS and the new
  // port.
  Line()->Init();
  LogIn();
  EXPECT_EQ(secure.OpenLines(), 1u);
}

TEST_F(GameLine, ServiceCallsGiveTheirDataOrTheirFailure) {
  const auto player = std::make_shared<PlayerData>();
  PlayerModel::SetLocalRecord(player);
  int flushes = 0;
  EventManager::AddListener<UIUpdateEvent>([&](auto&) { ++flushes; });
  // Without an announcement field the call returns the fallback text; the enable value "TRUE"
  // still asks for the popup. The next reply has no enable, and the flag is cleared.
  Server.Accounts().Answer("api/announcement", HttpAnswer::Data(R"({"enable":"TRUE"})"));
  EXPECT_EQ(Await(Line()->GetLatestAnnouncement()), "公告获取失败");
  EXPECT_TRUE(player->IsNeedPopAnnounce);
  Server.Accounts().Answer("api/announcement", HttpAnswer::Data(R"({"announcement":"news"})"));
  Await(Line()->GetLatestAnnouncement());
  EXPECT_FALSE(player->IsNeedPopAnnounce);
  Server.Accounts().Answer("api/announcement", HttpAnswer::Refusal(1102));
  EXPECT_THROW(Await(Line()->GetLatestAnnouncement()), QuilletServerError);
  Step();
  EXPECT_EQ(*player->AnnouncementContent, "news");
  // The two replies with data each caused one update. The refusal caused none and left "news" in
  // place.
  EXPECT_EQ(flushes, 2);

  // Unlike the announcement, this call turns its failure into false and a log entry.
  EXPECT_FALSE(Await(Line()->GetServerList(2)));
  EXPECT_THAT(Logged.TakeErrors(), Contains(HasSubstr("获取服务器列表失败")));
  LogIn();
  Server.Accounts().Answer("api/getServerAddress", HttpAnswer::Data(R"({"ip":"there"})"));
  EXPECT_EQ(Await(Line()->GetServerAddress(Share(ServerInfo{.ServerId = 3})))->ip, "there");
  EXPECT_THAT(LastForm(), ElementsAre(Pair("serverId", "3"), Pair("auth", "token-0")));
}

TEST_F(GameLine, TheBridgeReportsEachPlayersOwnCreationAndRepeatsARefusedLogout) {
  SilentSdk& sdk = SilentSdk::Install();
  for (const int id : {1, 2}) {
    const auto player = Share(SamplePlayer::NewPlayer());
    player->Id = id;
    // Minute 1 gives 60 seconds since 1970 and minute 2 gives 120, the last values of the two
    // RoleLogin calls. A value kept from the first player would show up as a second 60.
    player->PlayerTime->CreatedAt = DateTime(1970, 1, 1, 0, id, 0);
    PlayerModel::SetServerRecord(player);
    YemtSDKFun::Instance()->YemtRoleLogin({.str_0 = ToString(id), .str_6 = ""});
  }
  int answers = 0;
  YemtSDKFun::Instance()->YemtLogout([&] { ++answers; });
  // "Error" makes the bridge ask for the logout again, so two calls are recorded. The callback
  // runs for both answers.
  for (const char* answer : {"Error", "Sucess"}) YemtSDKFun::Instance()->YemtLogoutBack(answer);
  EXPECT_EQ(answers, 2);
  EXPECT_THAT(sdk.Calls, ElementsAre("RoleLogin 1,盖世英雄,123456,武将三国,10,10,,20,30,40,60", EndsWith(",120"),
                                     "LogOut YemtLogoutBack", "LogOut YemtLogoutBack"));
}

TEST_F(GameLine, UsagePointsLeaveInBatches) {
  Clock::SetUtcOffset(8h);
  Clock::Set(DateTime(2026, 3, 1, 4, 0, 0, DateTimeKind::Utc));
  const Ref<BehaviorPointMGR> points = BehaviorPointMGR::Instance();
  BehaviorPointListener::Instance()->Init();
  // A second Init must not listen twice, or each point would appear twice in the batch below.
  BehaviorPointListener::Instance()->Init();
  const auto details = Share(Dictionary<std::string, std::string>{{"DeviceInfo", "x"}});
  EventManager::TriggerEvent(BehaviorPointEvent(1001, details));
  // Clearing the shared details after the event shows that the point kept its own copy: "x" is
  // still sent.
  details->Clear();
  EventManager::TriggerEvent(BehaviorPointEvent(1001));
  // This id adds no point; the batch below holds just the two for 1001 and the one for the toggle.
  EventManager::TriggerEvent(BehaviorPointEvent(7));

  const Ref<Toggle> toggle = SceneObject::Create("Toggle")->AddComponent<Toggle>();
  toggle->Owner().AddComponent<BehaviorPointRecorder>()->Data.Id = "tab";
  toggle->SetIsOn(true);
  // Switching off records nothing, so "tab" appears once.
  toggle->SetIsOn(false);

  // The batch leaves after ten seconds: 9.9 is just short of that, and 0.2 more crosses it.
  Advance(9.9f);
  EXPECT_FALSE(points->IsPostLock);
  Advance(0.2f);
  Until([&] { return !points->IsPostLock; });
  // 04:00 UTC at an offset of eight hours is written as 12:00 with +08:00.
  const std::string at = R"("TimeStamp":"2026-03-01T12:00:00+08:00")";
  EXPECT_THAT(LastForm().Values(),
              ElementsAre("", "", "", "0", "0",
                          R"([{"Id":"1001",)" + at + R"(,"MapKeyValue":{"DeviceInfo":"x"}},{"Id":"1001",)" + at +
                              R"(,"MapKeyValue":null},{"Id":"tab",)" + at + R"(,"MapKeyValue":null}])"));

  Server.Accounts().Answer("api/clientlog", {"nonsense"});
  toggle->SetIsOn(true);
  EXPECT_THROW(Await(points->PostBehaviorPointQueue()), JsonError);
  // A failed post must release the lock, or no later batch could leave. The failed points are not
  // sent again, so the count stays at two.
  EXPECT_FALSE(points->IsPostLock);
  Advance(10);
  EXPECT_THAT(Server.Accounts().Calls(), SizeIs(2));
}

TEST_F(GameLine, TheLastUsagePointsLeaveBeforeTheEnd) {
  const Ref<BehaviorPointMGR> points = BehaviorPointMGR::Instance();
  points->EnqueueBehaviorPoint(BehaviorPointData("first"));
  points->PostBehaviorPointQueue().Detach();
  // Queued while the first post is still under way. Quitting has to finish that post and send this
  // point too, as the test does not wait in between.
  points->EnqueueBehaviorPoint(BehaviorPointData("last"));
  points->OnApplicationQuit();
  EXPECT_THAT(Server.Accounts().Calls(), SizeIs(2));

  // Without a client the point stays in the queue, even after two sending periods of ten seconds.
  Line()->instance = nullptr;
  points->EnqueueBehaviorPoint(BehaviorPointData("early"));
  Advance(20);
  EXPECT_THAT(points->BehaviorPointQueue, SizeIs(1));
}

// With the least of a dispatch: it sends each SaveData, and tells of its answer.
class Reconnection : public LineTest {
 protected:
  Reconnection() {
    QuilletLog::SetLogLevel(QuilletLogLevel::None);  // each closing is logged as an error
    LogIn();
    Manager->Init();
    EventManager::AddListener<UIReconnectEvent>([this](auto& event) { Notices.push_back(event._type); });
    EventManager::AddListener<NetworkEvent>([this](const NetworkEvent& event) {
      Dispatched.push_back(event.saveKey.value_or("local"));
      // Each event is noted, but only those of type SaveData become requests. The callback from
      // AnswerNoticeFor tells the manager that the request was answered, so that it is not
      // repeated.
      if (event.type == NetworkEventType::SaveData) Send(ReconnectManager::AnswerNoticeFor(event)).Detach();
    });
  }

  Task<> Send(Callback<> answered) {
    const auto request = Data::RequestSaveData(Json::Read<SaveData>(R"({"Key":"k","Value":"v"})"));
    try {
      co_await request;
      ++Answers;
      // Reached only after an answer. A network error skips it and is swallowed here, which leaves
      // the request unanswered in the manager's eyes.
      answered();
    } catch (const QuilletNetworkError&) {
    }
  }
  static void Queue(NetworkEvent event) {
    EventManager::QueueEvent(std::move(event));
    Step();
  }
  // The error is cloned because the event is handled later, when the loop steps.
  static void Report(const QuilletError& error) { EventManager::QueueEvent(QuilletErrorEvent(error.Clone(), nullptr)); }
  // The loop's time passes only while no connection is being made.
  void UntilNotice(Notice notice) {
    Until([&] {
      if (!ClockHold::AnyExists()) Step();
      return std::ranges::count(Notices, notice) > 0;
    });
    // Lets surplus notices arrive, so that tests can compare the exact list.
    Step(2);
  }

  const Ref<ReconnectManager> Manager = ReconnectManager::Instance();
  std::vector<Notice> Notices;
  std::vector<std::string> Dispatched;
  int Answers = 0;
};

TEST_F(Reconnection, ATimeOutReconnectsAndSendsTheUnansweredRequestOnceMore) {
  Server.Ignore<SaveData>();
  Queue(NetworkEvent::SaveData("first", ""));
  // Replaces "first" as the request to repeat. The AddItem event has no save key and is noted as
  // "local", and it is not repeated either.
  Queue(NetworkEvent::SaveData("latest", ""));
  Queue(NetworkEvent(NetworkEventType::AddItem));
  LetRequestsTimeOut();
  UntilNotice(Notice::ReconnectOK);
  EXPECT_THAT(Notices, ElementsAre(Notice::DoReconnect, Notice::ReconnectOK));
  EXPECT_THAT(Dispatched, ElementsAre("first", "latest", "local", "latest"));
  EXPECT_EQ(Manager->Status(), ReconnectManager::ReconnectStatus::Normal);

  Notices.clear();
  // The repeated request stays unanswered too, yet a second time-out must not send it a third
  // time: the list keeps its four entries.
  LetRequestsTimeOut();
  UntilNotice(Notice::ReconnectOK);
  EXPECT_THAT(Dispatched, SizeIs(4));
}

TEST_F(Reconnection, AnAnsweredRequestIsNeverSentAgain) {
  Queue(NetworkEvent::SaveData("paid", ""));
  Until([&] { return Answers == 1; });
  // Reported by hand, because the answered request can no longer time out.
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  UntilNotice(Notice::ReconnectOK);
  EXPECT_THAT(Dispatched, ElementsAre("paid"));
}

TEST_F(Reconnection, ARequestOnALineThatWasLostEarlierReconnectsUnlessAnotherDeviceTookOver) {
  // A lost line alone brings only the notice. The reconnect starts when a request made without a
  // line times out, and the repeated request then gets its answer.
  Server.Drop();
  UntilNotice(Notice::Disconnect);
  Queue(NetworkEvent::SaveData("later", ""));
  LetRequestsTimeOut();
  UntilNotice(Notice::ReconnectOK);
  Until([&] { return Answers == 1; });
  EXPECT_THAT(std::exchange(Notices, {}), ElementsAre(Notice::Disconnect, Notice::DoReconnect, Notice::ReconnectOK));

  Report(QuilletGlobal::ERR_MULTI_DEV_LOG);
  // Lets the takeover be handled before the line closes.
  Step();
  Server.Close();
  UntilNotice(Notice::MultiDevErr);
  // After a takeover a time-out repeats the notice instead of reconnecting, as that would throw
  // out the other device. A new login lifts this again.
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  Advance(2);
  EXPECT_THAT(std::exchange(Notices, {}), ElementsAre(Notice::MultiDevErr, Notice::MultiDevErr));

  Await(Line()->GameLogin());
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  UntilNotice(Notice::ReconnectOK);
}

TEST_F(Reconnection, ARequestThatHadNoLineDoesNotEndTheNextOneByItsTimeOut) {
  Server.Drop();
  UntilNotice(Notice::Disconnect);
  Queue(NetworkEvent::SaveData("early", ""));
  // Starts the new line by hand before the early request has timed out, so that its time-out falls
  // on a line it was never sent over.
  Manager->DoReconnect(10000).Detach();
  UntilNotice(Notice::ReconnectOK);
  LetRequestsTimeOut();
  Step(3);
  EXPECT_TRUE(Line()->IsConnected());
}

TEST_F(Reconnection, ABattlesReportGoesOutAgainBesideTheLatestRequestAndOverAnyNewLine) {
  const auto report = [] {
    NetworkEvent event(NetworkEventType::BattleEnd);
    // Has a save key but is not of type SaveData, so the fixture notes it without sending
    // anything.
    event.saveKey = "report";
    return event;
  };
  Server.Ignore<SaveData>();
  Queue(report());
  Queue(NetworkEvent::SaveData("latest", ""));
  LetRequestsTimeOut();
  UntilNotice(Notice::ReconnectOK);
  // The battle report is kept apart from the latest request, so both go out again, in their old
  // order.
  EXPECT_THAT(std::exchange(Dispatched, {}), ElementsAre("report", "latest", "report", "latest"));

  Queue(report());
  Queue(NetworkEvent::SaveData("latest", ""));
  Notices.clear();
  // No request has timed out this time, so the new line repeats the report but not "latest".
  Manager->DoReconnect(10000).Detach();
  Until([&] { return std::ranges::count(Notices, Notice::ReconnectOK) > 0; }, 0.02f);
  EXPECT_THAT(Dispatched, ElementsAre("report", "latest", "report"));
}

TEST_F(Reconnection, ANewLineIsOpenOnceThePlayersRecordHasCome) {
  PlayerModel::SetServerRecord(Share(SamplePlayer::NewPlayer()));
  EventManager::AddListener<PlayerRecordEvent>([this](auto& event) {
    EXPECT_EQ(event.info->PlayerBase->Level, 7);
    Dispatched.push_back("record");
  });
  Server.Ignore<Internet::Data::GetPlayerInfo>();
  Server.Ignore<SaveData>();
  Queue(NetworkEvent::SaveData("latest", ""));
  LetRequestsTimeOut();
  Until([&] {
    // The loop is stepped by hand, since the reconnect is waiting for a player record that the
    // server does not yet give.
    Step();
    return Server.Arrivals<Internet::Data::GetPlayerInfo>().size() == 1;
  });
  Internet::Data::PlayerInfo player = SamplePlayer::NewPlayer();
  player.PlayerBase->Level = 7;
  Server.Answer<Internet::Data::GetPlayerInfo>(player);
  // The first record request times out and the next one is answered with level 7. The saved
  // request follows only after that record, as the order below shows.
  LetRequestsTimeOut();
  UntilNotice(Notice::ReconnectOK);
  EXPECT_THAT(Dispatched, ElementsAre("latest", "record", "latest"));
  EXPECT_THAT(Notices, Not(Contains(Notice::Disconnect)));
}

TEST_F(Reconnection, ALoginEndsTheReconnectThatIsUnderWay) {
  // Nothing answers on this port, so the reconnect keeps failing and is still under way when the
  // login starts.
  Line()->instance->SetPort(1);
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  UntilNotice(Notice::DoReconnect);
  Line()->instance->SetPort(Server.Port());
  // Drops earlier arrivals, so that the handshakes counted below come from the login alone.
  Server.Forget();
  Server.Ignore<HandShake>();
  const Task<> login = Line()->GameLogin();
  Until([&] { return Server.Arrivals<HandShake>().size() == 1; });
  // Gives the old reconnect time for another try. A second handshake would show that the login had
  // not ended it.
  Advance(5);
  const std::vector<StandInServer::Arrival> greetings = Server.Arrivals<HandShake>();
  ASSERT_THAT(greetings, SizeIs(1));
  // Sends the login's own message back, which is valid because both directions use the same form.
  Server.Reply(greetings[0], *greetings[0].Message);
  Await(login);
  EXPECT_TRUE(Line()->IsConnected());
  EXPECT_EQ(Manager->Status(), ReconnectManager::ReconnectStatus::Normal);
}

TEST_F(Reconnection, WhileTheServerIsDownItBacksOffAndGivesUp) {
  Line()->instance->SetPort(1);
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  UntilNotice(Notice::DoReconnect);
  const float start = Time::RealNow();
  // Neither a further time-out nor the button may start a second run or change the pauses. The
  // button's task ends together with the run in progress.
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  const Task<> button = Manager->DoReconnect(10000);
  UntilNotice(Notice::ReconnectTimeout);
  EXPECT_TRUE(button.IsDone());
  EXPECT_THAT(Notices, ElementsAre(Notice::DoReconnect, Notice::ReconnectTimeLong, Notice::ReconnectTimeout));
  // Each pause is 1.5 times the one before, starting at 0.75 seconds: six of them make about 15.58
  // seconds before it gives up.
  EXPECT_NEAR(Time::RealNow() - start, 0.75 + 1.125 + 1.687 + 2.531 + 3.796 + 5.695, 0.3);
  EXPECT_EQ(Manager->Status(), ReconnectManager::ReconnectStatus::Normal);

  Line()->instance->SetPort(Server.Port());
  const float pressed = Time::RealNow();
  Manager->DoReconnect(10000).Detach();
  UntilNotice(Notice::ReconnectOK);
  // Pressing the button after giving up continues the series instead of starting afresh: 5.695
  // times 1.5 is about 8.54 seconds.
  EXPECT_NEAR(Time::RealNow() - pressed, 8.542, 0.3);
}

TEST_F(Reconnection, ALoginElsewhereIsToldAlsoWhenTheLineEndsFirst) {
  Server.Close();
  UntilNotice(Notice::Disconnect);
  // The reason arrives after the line has ended and Disconnect was shown; it must still bring its
  // own notice.
  Report(QuilletGlobal::ERR_MULTI_DEV_LOG);
  Step(3);
  EXPECT_THAT(Notices, ElementsAre(Notice::Disconnect, Notice::MultiDevErr));
}

TEST_F(Reconnection, ALoginElsewhereStandsAlsoAfterAnEarlierReconnect) {
  // Completes one reconnect first, to show that its leftovers do not weaken the takeover that
  // follows.
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  UntilNotice(Notice::ReconnectOK);
  Notices.clear();

  Report(QuilletGlobal::ERR_MULTI_DEV_LOG);
  Line()->Disconnect();
  UntilNotice(Notice::MultiDevErr);
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  Advance(2);
  EXPECT_THAT(Notices, ElementsAre(Notice::MultiDevErr, Notice::MultiDevErr));
}

TEST_F(Reconnection, AfterALoginATimeOutReconnectsAtOnceWhateverPausedBefore) {
  Line()->instance->SetPort(1);
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  UntilNotice(Notice::ReconnectTimeout);
  Line()->instance->SetPort(Server.Port());
  // This reconnect starts with the long pause of about 8.5 seconds, and the login then interrupts
  // it.
  Manager->DoReconnect(10000).Detach();
  Step();
  Await(Line()->GameLogin());
  const float login = Time::RealNow();
  Notices.clear();
  Report(QuilletGlobal::ERR_REQUEST_TIMEOUT);
  // The limit of 30 seconds lets a missing reconnect fail the check below instead of waiting on.
  Until([&] { return std::ranges::count(Notices, Notice::ReconnectOK) > 0 || Time::RealNow() > login + 30; }, 0.02f);
  // Two seconds is well below the old pause, so the login must have reset the series.
  EXPECT_LT(Time::RealNow() - login, 2);
}

TEST_F(Reconnection, OtherLossesEndInANotice) {
  const std::pair<std::function<void()>, Notice> cases[] = {
      {[&] { Server.Drop(); }, Notice::Disconnect},
      {[&] {
         // The warning shows that the client has handled the message. Closing earlier could let
         // the plain loss be seen first.
         Server.Push(QuilletGlobal::ERR_MULTI_DEV_LOG), Until([&] { return !Logged.TakeWarnings().empty(); }),
             Server.Close();
       },
       Notice::MultiDevErr},
      {[&] { Report(QuilletGlobal::ERR_PACKET_WRONG_FORMAT); }, Notice::InnerErr},
      {[&] { Report(QuilletGlobal::ERR_PING_TIMEOUT), Report(QuilletGlobal::ERR_PONG_INVALID); }, Notice::Disconnect}};
  for (const auto& [cause, notice] : cases) {
    // Old warnings would end the wait in the takeover case too early.
    Logged.TakeWarnings();
    cause();
    UntilNotice(notice);
    Advance(2);
    EXPECT_THAT(std::exchange(Notices, {}), ElementsAre(notice));
    // Each case leaves the line unusable or the manager in another state, so the next one starts
    // from a fresh login.
    Await(Line()->GameLogin());
  }
}

}  // namespace
