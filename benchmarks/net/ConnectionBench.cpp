#include <sched.h>

#include <ctime>
#include <thread>

#include "Bench.h"
#include "engine/scene/loop/Loop.h"
#include "net/BareEcho.h"
#include "net/game/messages/player/CommonMessages.h"
#include "net/protocol/QuilletLog.h"
#include "net/protocol/codec/Codec.h"
#include "support/Sandbox.h"
#include "support/server/ProcessUsage.h"
#include "support/server/StandInServer.h"

using namespace engine;
using namespace Quillet;
using namespace std::chrono_literals;
using Internet::Data::SaveData;

namespace {

// Frames follow each other without a pause, so that the time is the library's own.
template <class T>
T Finish(const Task<T>& task) {
  for (Loop::Step(0); !task.IsDone(); Loop::Step(0)) std::this_thread::yield();
  return task.Result();
}

SaveData Numbered(int number) {
  SaveData message;
  message.Key = ToString(number);
  message.Value = R"({"guide":[1,2,3,4,5,6,7],"lastChapter":12,"seen":true})";
  return message;
}

// Keeps this thread, and those that it starts, on one core. Where the system happens to put them changes a round trip
// by more than the code does.
class OneCore {
 public:
  OneCore() {
    sched_getaffinity(0, sizeof before_, &before_);
    cpu_set_t one{};
    CPU_SET(sched_getcpu(), &one);
    sched_setaffinity(0, sizeof one, &one);
  }
  ~OneCore() { sched_setaffinity(0, sizeof before_, &before_); }

 private:
  cpu_set_t before_{};
};

// An echo answers the handshake and every request with itself.
Ref<QuilletClient> ConnectTo(const BareEchoServer& server) {
  const Ref<QuilletClient> client = ClientBuilder<QuilletClient>()
                                        .WithHost("127.0.0.1")
                                        .WithPort(server.Port())
                                        .WithConnectionType(QuilletConnectionType::WEBSOCKET)
                                        .Build();
  if (Finish(client->Connect()).Errored()) throw std::runtime_error("no connection");
  return client;
}

}  // namespace

BENCH(ProtocolRequest) {
  const OneCore pinned;
  const BareEchoServer server;
  const Sandbox app;
  const Ref<QuilletClient> client = ConnectTo(server);
  BareEchoClient blocking(server.Port());
  BareThreadedClient threaded(server.Port());
  const SaveData message = Numbered(1);
  const std::string frame = Codec::MarshalMessage(1, message, QuilletMsgType::JSON);

  const bench::Contender ours{[&] { Finish(client->Request<SaveData>(message)); }};
  bench::Compare("protocol: a request and its answer", ours, "bare Beast on an I/O thread",
                 {[&] { threaded.Echo(frame); }}, bench::AtMost(1.3));
  const auto [ourTime, blockedTime] = bench::Measure(ours, {[&] { blocking.Echo(frame); }});
  std::puts(
      Format("  ({0:F2} times a Beast client that blocks its caller and so changes no thread)", ourTime / blockedTime)
          .c_str());

  // A request that is lost or late fails with its time-out.
  const auto start = std::chrono::steady_clock::now();
  std::vector<Task<Shared<SaveData>>> requests;
  for (int i = 0; i < 1000; ++i) requests.push_back(client->Request<SaveData>(Numbered(i)));
  for (int i = 0; i < 1000; ++i) {
    if (*Finish(requests[i])->Key != ToString(i)) throw std::logic_error("answers were mixed up");
  }
  const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
  bench::Report("protocol: the last of 1,000 requests in flight", taken.count(), "a request's time-out", 3,
                bench::AtMost(1));
}

BENCH(ProtocolIdle) {
  const Sandbox app;
  QuilletLog::SetCurrentLevel(QuilletLogLevel::None);  // each closing is logged as an error
  StandInServer server;
  const Ref<QuilletClient> client = server.Builder().Build();
  const auto reconnect = [&](int times) {
    for (int i = 0; i < times; ++i) {
      if (Finish(client->Connect()).Errored()) throw std::runtime_error("no connection");
    }
    while (server.OpenLines() > 1) Loop::Step(0);
    std::this_thread::sleep_for(100ms);
    Loop::Step(0);
    server.Forget();
  };

  reconnect(1);
  constexpr auto Idle = 3500ms;  // long enough for a heartbeat
  std::this_thread::sleep_for(Idle);  // the first one pays for the loading of its code
  const std::clock_t before = std::clock();
  std::this_thread::sleep_for(Idle);
  bench::Report("protocol: processor time of an idle connection",
                static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC, "time that passed",
                std::chrono::duration<double>(Idle).count(), bench::AtMost(0.001));

  const auto held = [] { return static_cast<double>(ProcessUsage::Threads() + ProcessUsage::OpenFiles()); };
  const double heldBefore = held();
  reconnect(100);
  bench::Report("protocol: threads and files after 100 reconnects", held(), "before", heldBefore, bench::AtMost(1), "");
}
