#pragma once
#include "net/protocol/client/ClientBuilder.h"
#include "net/protocol/client/QuilletClient.h"
#include "support/server/StandInAssets.h"

// A game server on loopback that a test scripts. Left alone, it accepts every handshake, answers pings, echoes
// ComposeTest and refuses other requests with ERR_PROTOCOL_NOT_FOUND. It runs on a thread of its own, where the
// handlers run too; all of this may be called from the test and from a handler.
//
//   StandInServer server;
//   server.Refuse<BuyStamina>(2115);
//   const Ref<QuilletClient> client = server.Builder().Build();
//   Await(client->Connect());
//   server.Push(mail);
class StandInServer {
 public:
  struct Settings {
    Quillet::QuilletConnectionType Transport = Quillet::QuilletConnectionType::WEBSOCKET;
    Quillet::QuilletMsgType Protocol = Quillet::QuilletMsgType::JSON;
    const ServerCertificate* Certificate = nullptr;  // for https and wss
  };
  struct Arrival {
    int Line;
    uint32_t TransId;
    Quillet::MessagePtr Message;
  };
  // Gives the answer, or nothing for silence. A QuilletError that it throws is sent as a refusal.
  using Handler = std::function<Quillet::MessagePtr(const Arrival&)>;

  StandInServer() : StandInServer(Settings()) {}
  explicit StandInServer(Settings settings);

  // Where it is.

  std::string Host() const;
  int32_t Port() const;
  std::string HttpAddr() const;
  template <class T = Quillet::QuilletClient>
  Quillet::ClientBuilder<T> Builder() const {
    return Quillet::ClientBuilder<T>()
        .WithHost(Host())
        .WithPort(Port())
        .WithHttpAddr(HttpAddr())
        .WithConnectionType(settings_.Transport)
        .WithProtocol(settings_.Protocol);
  }

  // What it does from now on when a T arrives.

  void On(uint16_t messageId, Handler handler);
  // `answer` takes a const T& and gives a message.
  template <class T, class F>
  void On(F answer) {
    On(T().MsgId(),
       [answer](const Arrival& arrival) { return engine::Share(answer(dynamic_cast<const T&>(*arrival.Message))); });
  }
  template <class T, class A>
  void Answer(A answer) {
    On<T>([answer](const T&) { return answer; });
  }
  template <class T>
  void Refuse(int32_t code, std::string text = "refused") {
    Answer<T>(Quillet::QuilletError(code, std::move(text)));
  }
  template <class T>
  void Ignore() {
    On(T().MsgId(), [](const Arrival&) { return nullptr; });
  }
  StandInAccounts& Accounts() { return accounts_; }
  StandInAssets& Bundles() { return bundles_; }

  // What it does now, on the newest line.

  void Push(const Quillet::QuilletSerializable& message, Pacing pacing = {});
  // On the request's own line.
  void Reply(const Arrival& request, const Quillet::QuilletSerializable& answer, Pacing pacing = {});
  void SendRaw(std::string bytes, Pacing pacing = {}) { wire_.Send(ServerWire::Newest, std::move(bytes), pacing); }
  void Close() { wire_.Close(ServerWire::Newest); }
  void Drop() { wire_.Drop(ServerWire::Newest); }
  // While it is off, each line takes one more frame at most.
  void SetReading(bool reading) { wire_.SetReading(reading); }

  // What it has seen.

  std::vector<Arrival> Arrivals(uint16_t messageId) const;
  template <class T>
  std::vector<Arrival> Arrivals() const {
    return Arrivals(T().MsgId());
  }
  // Absent when none has come.
  template <class T>
  engine::Shared<T> Last() const {
    const std::vector<Arrival> arrivals = Arrivals<T>();
    return arrivals.empty() ? nullptr : std::dynamic_pointer_cast<T>(arrivals.back().Message);
  }
  // The message id of each frame as it came, chunks too.
  std::vector<uint16_t> FrameIds() const;
  size_t OpenLines() const;
  // How each line ended: the status of the client's close frame, 0 for one without, and none for no such frame.
  std::vector<std::optional<int>> Farewells() const;
  // Empties these lists.
  void Forget();

 private:
  ServerWire::Listener Listen();
  void OnFrame(int line, std::string_view frame);
  void Send(int line, uint32_t transId, const Quillet::QuilletSerializable& message, Pacing pacing);

  const Settings settings_;
  StandInAccounts accounts_;
  StandInAssets bundles_{accounts_, [this] { return HttpAddr(); }};
  mutable std::mutex mutex_;
  std::map<uint16_t, Handler> handlers_;
  std::map<int, Quillet::LongPacketReader> lines_;
  std::vector<Arrival> arrivals_;
  std::vector<uint16_t> frameIds_;
  std::vector<std::optional<int>> farewells_;
  ServerWire wire_;  // last, so that its thread ends first
};
