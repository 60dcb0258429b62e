#include <thread>

#include "engine/base/async/Threads.h"
#include "engine/scene/loop/FastClock.h"
#include "net/protocol/ProtocolTest.h"

namespace protocol_test {
namespace {

using ProtocolClient = ProtocolTest;

auto HasCode(int32_t code) { return Field(&QuilletError::Code, code); }

TEST_F(ProtocolClient, TheWholeRoad) {
  // Runs when the client connects, not here, so it picks up the userId and token that Login stores
  // in between.
  Subject->HandshakeCreator = [&] {
    HandShake greeting;
    greeting.Data = Share(LoginHandShake{.userId = Subject->userId, .token = Subject->token}.Marshal());
    return greeting;
  };
  ASSERT_FALSE(Await(Subject->Login()).Errored());
  EXPECT_THAT(Server.Accounts().Paths(), ElementsAre("api/register", "api/login"));
  ASSERT_FALSE(Await(Subject->Connect()).Errored());
  LoginHandShake greeting;
  greeting.Unmarshal(*Server.Last<HandShake>()->Data);
  EXPECT_EQ(greeting.userId, 1001);
  EXPECT_EQ(greeting.token, "token-2");

  EXPECT_EQ(*Await(Subject->Request<Note>(Note(1, "你好")))->Text, "你好");
  Server.Push(Note(2));
  // This note comes in three pieces with pauses, and the line drops right behind it. Both notes
  // must still be handled, in order, although the connection is gone.
  Server.Push(Note(3), {.Pieces = 3, .Pause = 2ms});
  Server.Drop();
  Until([&] { return Disconnects == 1 && PushedNotes.size() == 2; });
  EXPECT_THAT(PushedNotes, ElementsAre(2, 3));
  EXPECT_FALSE(Subject->IsConnected());
  EXPECT_THAT(TakeErrors(), ElementsAre("stopped 2"));

  ASSERT_FALSE(Await(Subject->Connect()).Errored());
  EXPECT_TRUE(Subject->IsConnected());
  EXPECT_THAT(Server.Arrivals<HandShake>(), ElementsAre(FieldsAre(1, 1, _), FieldsAre(2, 3, _)));
  EXPECT_EQ(*Await(Subject->LongPackTest()).Res<ComposeTest>()->Data, Bytes(131072));
  // As base64 in JSON the 131072 bytes become 174764 characters; cut into chunks of 8192 bytes
  // that makes 22.
  EXPECT_THAT(Server.FrameIds(), Contains(IdOf(QuilletTag::Compose)).Times(22));
  EXPECT_EQ(Disconnects, 1);
}

TEST_F(ProtocolClient, TheFastClockWaitsForTheServer) {
  FastClock::Start();
  // Takes exactly one frame and does not wait, so a task is done afterwards only if the frame
  // itself was held up until the answer came.
  const auto afterOneFrame = [](const auto& task) {
    Step();
    return task.IsDone();
  };
  Server.On<Note>([](const Note& note) {
    // Far longer than a frame takes under the fast clock, so a clock that ran on would leave the
    // request unfinished.
    std::this_thread::sleep_for(50ms);
    return note;
  });
  EXPECT_TRUE(afterOneFrame(Subject->Login()));
  EXPECT_TRUE(afterOneFrame(Subject->Connect()));
  EXPECT_TRUE(afterOneFrame(Subject->Request<Note>(Note(1))));
  // The holds must be let go once nothing is awaited.
  EXPECT_TRUE(Sandbox::StepUntil([] { return !ClockHold::AnyExists(); }));
}

TEST_F(ProtocolClient, ARefusalGivesTheRegisteredErrorAfterTheErrorCallbacks) {
  Establish();
  // For a reply the server's text is replaced by the message registered for the code. An error
  // that is pushed, as at the end of this test, keeps its own text.
  Server.Refuse<Note>(1102, "the server's own text");
  const Task<Shared<Note>> request = Subject->Request<Note>(Note());
  // Runs as the request ends and finds the error already dispatched, which fixes the order: error
  // callbacks first, then whoever waits for the task.
  request.Then([&] { EXPECT_THAT(Dispatched, ElementsAre(Field(&QuilletError::Message, "参数错误"))); });
  EXPECT_THAT([&] { Await(request); }, ThrowsMessage<QuilletServerError>("参数错误"));

  int ownCallback = 0;
  Subject->OnError(ERR_UNKNOWN_SERVER_ERROR, [&](const QuilletError&) { ++ownCallback; });
  // No error is registered under this code, so it turns into the unknown server error, -1000, and
  // reaches the callback set for that one.
  Server.Refuse<Note>(31337);
  EXPECT_THROW(Await(Subject->Request<Note>(Note())), QuilletNetworkError);
  EXPECT_EQ(ownCallback, 1);
  EXPECT_THAT(TakeErrors(), ElementsAre("Request error: -1000 未知服务器错误"));

  // A reply of another type than the one asked for fails the cast in the caller.
  Server.Answer<Note>(Nest());
  EXPECT_THROW(Await(Subject->Request<Note>(Note())), InvalidCast);
  Server.Push(QuilletError(1204, "the server's own text"));
  Settle();
  // Two entries, the 1102 refusal and this push: neither the error with its own callback nor the
  // failed cast was dispatched here.
  EXPECT_THAT(Dispatched, ElementsAre(_, Field(&QuilletError::Message, "the server's own text")));
}

TEST_F(ProtocolClient, ARequestWaitsThreeSecondsAndALateReplyIsDropped) {
  Establish();
  Server.Ignore<Note>();
  const Task<Shared<Note>> request = Subject->Request<Note>(Note());
  // The request has to reach the server first, since its arrival is answered by hand further down.
  Settle();
  Pass(2999ms);
  EXPECT_FALSE(request.IsDone());
  Pass(1ms);
  EXPECT_EQ(FailureOf(request), -1005);
  EXPECT_THAT(TakeErrors(), ElementsAre("请求超时: 61441", "Request error: -1005 request time out"));
  // The request has already failed, so its reply finds nobody waiting. It must not be taken for a
  // push or raise another error.
  Server.Reply(Server.Arrivals<Note>().at(0), Note());
  Settle();
  EXPECT_THAT(Dispatched, ElementsAre(HasCode(-1005)));
  EXPECT_THAT(PushedNotes, IsEmpty());

  Subject->Options().Timeout = 4999;
  EXPECT_EQ(FailureOf(Subject->Request<Note>(Note())), -1005);
  EXPECT_THAT(TakeErrors(), SizeIs(2));
}

TEST_F(ProtocolClient, ALostLineFailsEverythingThatWaits) {
  Establish();
  Server.Ignore<Note>();
  const std::vector requests{Subject->Request<Note>(Note()), Subject->Request<Note>(Note()),
                             Subject->Request<Note>(Note())};
  const Task<Shared<Note>> push = Subject->WaitEvent<Note>();
  Server.Close();
  for (const auto& request : requests) EXPECT_EQ(FailureOf(request), -1006);
  EXPECT_EQ(FailureOf(push), -1006);
  // Three entries for three requests: the failed wait for a push tells its own caller and is not
  // dispatched.
  EXPECT_THAT(Dispatched, AllOf(SizeIs(3), Each(HasCode(-1006))));
  EXPECT_THAT(TakeErrors(), SizeIs(5));
  // With the line gone the error comes back directly as the return value, and nothing is added to
  // Dispatched.
  EXPECT_EQ(Subject->SendMessage(Note())->Code, -1006);
  // Long past any request's limit, so a timer left running for a failed request would report it a
  // second time.
  Pass(60s);
  EXPECT_THAT(Dispatched, SizeIs(3));
}

TEST_F(ProtocolClient, AThousandRequestsInFlightFindTheirOwnReplies) {
  Establish();
  Server.Ignore<Note>();
  std::vector<Task<Shared<Note>>> requests;
  for (int i = 0; i < 1000; ++i) requests.push_back(Subject->Request<Note>(Note(i)));
  Settle();
  auto arrivals = Server.Arrivals<Note>();
  // Answered last to first, so replies can be matched by transaction id but not by order of
  // arrival.
  std::ranges::reverse(arrivals);
  for (const auto& arrival : arrivals) Server.Reply(arrival, *arrival.Message);
  for (int i = 0; i < 1000; ++i) ASSERT_EQ(Await(requests[i])->Number, i);
}

TEST_F(ProtocolClient, TransactionIdsSkipThePushMark) {
  struct Veteran : QuilletClient {
    // The handshake takes UINT32_MAX. The next id would wrap to 0, which marks a push, so the
    // request must get 1.
    Veteran() { lastTransId_ = UINT32_MAX - 1; }
  };
  const Ref<Veteran> client = Server.Builder<Veteran>().Build();
  Await(client->Connect());
  Await(client->Request<Note>(Note()));
  EXPECT_EQ(Server.Arrivals<Note>().at(0).TransId, 1u);
}

TEST_F(ProtocolClient, AFailedConnectWaitsOutItsTimeoutEvenAfterAGoodOne) {
  const std::function<void()> spoilers[] = {
      [&] { Server.Refuse<HandShake>(1201); },
      [&] { Subject->OnVerifyHandshake = [](const HandShake&) { return false; }; },
      [&] { Subject->Options().TcpPort = 1; },
      [&] { Subject->Options().Host = ""; },
  };
  for (const auto& spoil : spoilers) {
    // Undoes the previous spoiler: fresh options, no verification hook, and a server that echoes
    // the handshake again. Without this the good connection below could not be made.
    Subject->Options() = Server.Builder().Build()->Options();
    Subject->OnVerifyHandshake = nullptr;
    Server.On<HandShake>(std::identity());
    Establish();
    Server.Drop();
    // The drop must be noticed before the spoiler is set, or its disconnect would mix with the
    // failure under test. The count is captured when the lambda is made, so a later round does not
    // pass on an earlier disconnect.
    Until([&, before = Disconnects] { return Disconnects > before; });
    TakeErrors();

    spoil();
    Dispatched.clear();
    const auto connecting = Subject->Connect();
    // Waits until the attempt has really failed, seen as a dispatched error or a logged one.
    // Taking the errors also empties the log, so the timeout is the one line left to find below.
    Until([&] { return !Dispatched.empty() || !TakeErrors().empty(); });
    // The failure is known by now, yet the task stays open until the full 15 seconds are over.
    Pass(14999ms);
    EXPECT_FALSE(connecting.IsDone());
    Pass(1ms);
    EXPECT_EQ(Await(connecting).Error()->Message, "connection timeout");
    EXPECT_FALSE(Subject->IsConnected());
    EXPECT_THAT(TakeErrors(), ElementsAre("连接超时"));
  }
  // Four good connections, plus the refused handshake and the one the client rejects: 4 + 2 = 6.
  // The bad port and the empty host never reach the server.
  EXPECT_THAT(Server.Arrivals<HandShake>(), SizeIs(6));
}

TEST_F(ProtocolClient, ATriedConnectEndsAsSoonAsItIsRefused) {
  const std::function<void()> spoilers[] = {
      [&] { Subject->OnVerifyHandshake = [](const HandShake&) { return false; }; },
      [&] { Server.Refuse<HandShake>(1201); },
      [&] { Subject->Options().TcpPort = 1; },
  };
  // Nothing is reset between rounds, so the spoilers add up. No time is passed either: unlike
  // Connect, TryConnect ends with the failure itself.
  for (const auto& spoil : spoilers) {
    spoil();
    EXPECT_EQ(Await(Subject->TryConnect()).Error()->Message, "connection timeout");
    EXPECT_FALSE(Subject->IsConnected());
    EXPECT_THAT(TakeErrors(), Contains("连接超时"));
  }
}

TEST_F(ProtocolClient, TheOldSocketsEndDoesNotTouchTheNewOne) {
  Establish();
  for (int round = 1; round <= 10; ++round) {
    // Odd rounds part normally and even rounds by force, five times each, which gives the five
    // farewells of either code below.
    round % 2 ? Subject->Disconnect() : Subject->ForceDisconnect();
    // Connects again at once, so the end of the old socket may be noticed while the new one is
    // already up. It must neither close the new line nor count twice.
    Establish();
    EXPECT_EQ(Disconnects, round);
  }
  Until([&] { return Server.OpenLines() == 1; });
  EXPECT_THAT(Server.Farewells(), AllOf(Contains(1000).Times(5), Contains(0).Times(5)));
  EXPECT_THAT(Dispatched, IsEmpty());
  EXPECT_THAT(TakeErrors(), Each(AnyOf("stopped 2", "Quillet Client Disconnect")));
}

TEST_F(ProtocolClient, ThePongWatchdogRepeatsOnlyUntilTheFirstPong) {
  Server.Ignore<Ping>();
  Establish();
  for (int i = 0; i < 10; ++i) Pass(3s);
  Settle();
  // One ping on connecting and one for each of the ten steps of 3 seconds.
  EXPECT_THAT(Server.Arrivals<Ping>(), SizeIs(11));
  // No pong in 30 seconds: the watchdog fired at 15 and again at 30.
  EXPECT_THAT(Dispatched, ElementsAre(HasCode(-1100), HasCode(-1100)));

  Pass(10s);
  // Comes 10 seconds into the third period. The 14999 ms that follow run past the moment at which
  // that period would have ended, so the pong must have started a new one.
  Server.Push(Pong());
  Settle();
  Pass(14999ms);
  EXPECT_THAT(Dispatched, SizeIs(2));
  for (int i = 0; i < 3; ++i) Pass(15s);
  // Three more periods pass but add a single error: after a first pong the watchdog fires once and
  // does not repeat.
  EXPECT_THAT(Dispatched, SizeIs(3));
  EXPECT_TRUE(Subject->IsConnected());
  EXPECT_THAT(TakeErrors(), Each("ping timeout"));
}

TEST_F(ProtocolClient, APingNeedsNoFrameAndOvertakesAnUpload) {
  Establish();
  // With nobody reading, the large upload fills the socket's buffers and the rest waits in the
  // client, which gives the ping something to overtake.
  Server.SetReading(false);
  Server.Ignore<Note>();
  Subject->SendMessage(Note(1, std::string(1'500'000, 'x')));
  // Moves the network clock without a frame, so the ping cannot depend on the main loop.
  NetClock::Advance(3s);
  Server.SetReading(true);
  Settle();
  const std::vector<uint16_t> frames = Server.FrameIds();
  EXPECT_THAT(frames, Contains(IdOf(QuilletTag::Ping)).Times(2));
  // Searches from the back, which gives the number of frames sent after the last ping. The
  // 1,500,000 characters make over 180 chunks of 8192 bytes, so a ping that had waited for its
  // turn would have almost none behind it.
  const auto framesBehindThePing = std::find(frames.rbegin(), frames.rend(), IdOf(QuilletTag::Ping)) - frames.rbegin();
  EXPECT_GT(framesBehindThePing, 100);
  EXPECT_EQ(Server.Last<Note>()->Text->size(), 1'500'000u);
}

TEST_F(ProtocolClient, PushesAreHandledBeforeTheReplyBehindThem) {
  Establish();
  Server.On<Nest>([&](const Nest& request) {
    Server.Push(Note(1));
    return request;
  });
  for (size_t round = 1; round <= 20; ++round) {
    const Task<Shared<Nest>> request = Subject->Request<Nest>(Nest());
    // Checked as the reply is delivered: the push sent just before it must have been handled by
    // then, once per round.
    request.Then([&] { EXPECT_THAT(PushedNotes, SizeIs(round)); });
    Await(request);
  }
}

TEST_F(ProtocolClient, AReplyDoesNotOvertakeOneThatWaitsForAPush) {
  Establish();
  Server.Ignore<Nest>();
  const Task<Shared<Nest>> first = Subject->Request<Nest>(Nest()), second = Subject->Request<Nest>(Nest());
  // Fails if the second reply, which could be delivered at once, gets ahead of the first, which is
  // held back by the push.
  second.Then([&] { EXPECT_TRUE(first.IsDone()); });
  Settle();
  // Without a frame: the push stays queued, and the first reply behind it.
  const auto deliverWithoutFrame = [&](size_t index, const std::function<void()>& poll) {
    Server.Reply(Server.Arrivals<Nest>().at(index), Nest());
    for (const auto end = std::chrono::steady_clock::now() + 100ms; std::chrono::steady_clock::now() < end;) poll();
  };
  Server.Push(Note());
  // Draining runs work handed to the main thread but no frame, so the first reply lands behind the
  // queued push. For the second the thread merely yields, and its delivery is left to the await
  // below.
  deliverWithoutFrame(0, MainThread::Drain);
  deliverWithoutFrame(1, std::this_thread::yield);
  Await(second);
}

TEST_F(ProtocolClient, PushesAndRepliesThatOneFrameBringsKeepTheirOrder) {
  Establish();
  int32_t number = 0;
  // Takes the raw arrival in order to send the reply itself between two pushes. Returning nullptr
  // means that no further reply follows.
  Server.On(Nest().MsgId(), [&](const StandInServer::Arrival& request) {
    Server.Push(Note(++number));
    Server.Reply(request, Nest());
    Server.Push(Note(++number));
    return nullptr;
  });
  const Task<Shared<Nest>> first = Subject->Request<Nest>(Nest()), second = Subject->Request<Nest>(Nest());
  first.Then([&] { EXPECT_THAT(PushedNotes, ElementsAre(1)); });
  // The wire carries push 1, first reply, pushes 2 and 3, second reply, push 4, so the second
  // request must see exactly three notes.
  second.Then([&] { EXPECT_THAT(PushedNotes, ElementsAre(1, 2, 3)); });
  for (const auto end = std::chrono::steady_clock::now() + 200ms; std::chrono::steady_clock::now() < end;)
    MainThread::Drain();
  Until([&] { return second.IsDone() && PushedNotes.size() == 4; });
}

TEST_F(ProtocolClient, TheQueueLimitCountsFrameTimes) {
  Establish();
  // A disabled client does not work off its queue, so the five pushes pile up for the frames
  // below.
  Subject->SetEnabled(false);
  for (int i = 0; i < 5; ++i) Server.Push(Note(i));
  Settle();
  Subject->SetEnabled(true);
  Subject->LimitQueueProcessing = true;
  Step();
  EXPECT_THAT(PushedNotes, SizeIs(1));
  Subject->QueueProcessTime = 2.5f * Sandbox::FrameTime;
  Step();
  // 2.5 frame times let three messages through in one frame, one more than the whole number, and
  // with the one from before that makes four of the five.
  EXPECT_THAT(PushedNotes, SizeIs(4));
}

TEST_F(ProtocolClient, OneWaitForAPushAtATime) {
  Establish();
  int32_t shown = 0;
  const Task<Shared<Note>> first = Subject->WaitEvent<Note>([&](Shared<Note> note) { shown = note->Number; });
  // A second wait is turned down at once, even for another type, and leaves the first one in
  // place.
  EXPECT_EQ(FailureOf(Subject->WaitEvent<Nest>()), -821);
  // A push of another type does not end the wait.
  Server.Push(Nest());
  Server.Push(Note(5));
  EXPECT_EQ(Await(first)->Number, 5);
  EXPECT_EQ(shown, 5);

  const Task<Shared<Note>> second = Subject->WaitEvent<Note>();
  Pass(3s);
  // A wait that runs out fails with the code of a lost line, not with a timeout code; the log
  // shows the timeout first and then the reset.
  EXPECT_EQ(FailureOf(second), -1006);
  EXPECT_THAT(TakeErrors(),
              ElementsAre("不能有多个事件阻塞队列: 61442", "等待事件超时: 61441", "等待事件网络被重置: 61441"));
}

TEST_F(ProtocolClient, ADestroyedClientFailsItsCallersAndCallsNoHook) {
  Establish();
  Server.Ignore<Note>();
  const Task<Shared<Note>> request = Subject->Request<Note>(Note());
  const Ref<QuilletClient> other = Server.Builder().Build();
  const auto registering = other->Register();
  // Callers that wait still get their failure, but neither the disconnect hook nor the error
  // callbacks run for a client that is going away. The other client's call goes on untouched.
  Subject->DestroyNow();
  EXPECT_EQ(FailureOf(request), -1006);
  EXPECT_FALSE(Await(registering).Errored());
  Until([&] { return Server.OpenLines() == 0; });
  EXPECT_EQ(Disconnects, 0);
  EXPECT_THAT(Dispatched, IsEmpty());
  EXPECT_THAT(TakeErrors(), SizeIs(1));
}

TEST_F(ProtocolClient, TheEngineRestartsWithWorkUnderWay) {
  Establish();
  Server.Ignore<Note>();
  Server.Accounts().On("api/register", [](const Form&) { return std::nullopt; });
  Subject->Request<Note>(Note()).Detach();
  Subject->Register().Detach();
  // Makes sure that the account call is really under way when the engine restarts, next to the
  // unanswered request.
  Until([&] { return !Server.Accounts().Calls().empty(); });
  App.Restart();
  Until([&] { return Server.OpenLines() == 0; });
  // Built anew after the restart, to show that nothing left over from the old run blocks a
  // connection or logs an error.
  EXPECT_FALSE(Await(Server.Builder().Build()->Connect()).Errored());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace protocol_test
