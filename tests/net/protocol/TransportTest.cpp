#include <atomic>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>
#include <list>

#include "engine/base/system/Random.h"
#include "net/protocol/ProtocolTest.h"
#include "net/protocol/transport/io/IoThread.h"
#include "net/protocol/transport/io/Stream.h"
#include "support/server/ProcessUsage.h"
#include "support/server/TestCertificate.h"

namespace protocol_test {
namespace {

using Way = std::tuple<QuilletConnectionType, QuilletMsgType>;

class ProtocolWays : public WithParamInterface<Way>, public ProtocolTest {
 protected:
  ProtocolWays() : ProtocolTest({std::get<0>(GetParam()), Encoding()}) {}

  static QuilletMsgType Encoding() { return std::get<1>(GetParam()); }
  static bool IsTcp() { return std::get<0>(GetParam()) == QuilletConnectionType::TCP; }
};

INSTANTIATE_TEST_SUITE_P(All, ProtocolWays,
                         Combine(Values(QuilletConnectionType::TCP, QuilletConnectionType::WEBSOCKET),
                                 Values(QuilletMsgType::JSON, QuilletMsgType::BINARY)),
                         [](const auto& way) {
                           return ToString(std::get<0>(way.param)) + ToString(std::get<1>(way.param));
                         });

TEST_P(ProtocolWays, CarryShortSlowAndLongMessages) {
  Establish();
  const size_t files = ProcessUsage::OpenFiles();
  Server.Push(Note(1), {.Pieces = 5, .Pause = 1ms});
  Server.Push(Note(2));
  const auto first = Subject->LongPackTest(), second = Subject->LongPackTest();
  EXPECT_EQ(*Await(first).Res<ComposeTest>()->Data, Bytes(131072));
  EXPECT_EQ(*Await(second).Res<ComposeTest>()->Name, "ComposeTest");
  EXPECT_THAT(PushedNotes, ElementsAre(1, 2));

  EXPECT_FALSE(Subject->SendMessage(Note(3)));
  Subject->Disconnect();
  EXPECT_TRUE(Subject->SendMessage(Note(4)));
  Until([&] { return Server.OpenLines() == 0 && Disconnects == 1; });
  Until([&] { return ProcessUsage::OpenFiles() == files - 2; });  // both ends are here
  EXPECT_EQ(Server.Last<Note>()->Number, 3);
  EXPECT_THAT(TakeErrors(), Contains("Quillet Client Disconnect"));
}

TEST_P(ProtocolWays, ABadFrameClosesTheConnection) {
  const std::string frames[] = {
      FromHex("06 00 00 00 00 00"),              // too short
      FromHex("0A 00 00 00 00 00 E7 03 7B 7D"),  // an unknown id
      FromHex("0A 00 00 00 00 00 01 F0 5B 5D"),  // a body that does not fit
      IsTcp() ? FromHex("00 00 00 00 00 00") : "",
      IsTcp() ? FromHex("01 50 00 00 00 00")
              : Codec::MarshalMessage(0, Note(), QuilletMsgType::JSON) + std::string(4194304, ' '),
  };
  for (int closed = 0; const std::string& frame : frames) {
    Establish();
    Server.SendRaw(frame);
    ++closed;
    Until([&] { return Disconnects == closed && Server.OpenLines() == 0; });
  }
  EXPECT_THAT(PushedNotes, IsEmpty());
  EXPECT_THAT(TakeErrors(), Each("stopped 2"));
}

std::string Mutate(std::string frame, RandomSource& random) {
  const auto below = [&](size_t limit) { return static_cast<size_t>(random.Range(0, static_cast<int32_t>(limit))); };
  for (int edits = random.Range(1, 3); edits > 0 && !frame.empty(); --edits) {
    const size_t at = below(frame.size());
    switch (below(6)) {
      case 0:
        frame.erase(at, 1 + below(8));
        break;
      case 1:
        frame.insert(at, frame.substr(below(frame.size()), below(40)));
        break;
      case 2:
        frame.replace(at, 4, "\xFF\xFF\xFF\x7F");
        break;
      case 3:
        frame[at] = "0919-.e\"[]{},:\\n"[below(16)];
        break;
      default:
        frame[at] = static_cast<char>(frame[at] ^ 1 << below(8));
    }
  }
  return frame;
}

TEST_P(ProtocolWays, MutatedFramesAreReadOrCloseTheConnection) {
  const std::string note = Codec::MarshalMessage(0, Note(1, "text"), Encoding());
  const std::string seeds[] = {note, Codec::MarshalMessage(0, Assortment::Filled(), Encoding()),
                               Codec::MarshalMessage(900'000, Assortment::Filled(), Encoding()),
                               Codec::MarshalMessage(0, Pong(), Encoding()),
                               QuilletPackSerializer(Encoding()).LongPacketCreator(note, 0)};
  RandomSource random(20260301);
  constexpr int Frames = 1000;
  for (int i = 0; i < Frames; ++i) {
    if (!Subject->IsConnected()) Establish();
    std::string frame = Mutate(seeds[i % std::size(seeds)], random);
    if (IsTcp()) {  // where a wrong length only makes the client wait for more
      frame.resize(std::max<size_t>(frame.size(), HEADER_SIZE));
      frame.replace(0, 2, {static_cast<char>(frame.size()), static_cast<char>(frame.size() >> 8)});
    }
    Server.SendRaw(frame);
    ASSERT_THAT(CodeOf([&] { Settle(); }), AnyOf(0, -1006)) << "frame " << i;
  }
  EXPECT_THAT(Disconnects, AllOf(Gt(Frames / 10), Lt(Frames - Frames / 20)));
  EXPECT_THAT(TakeErrors(), Each(AnyOf("stopped 2", "Request error: -1006 connection reset")));
}

using ProtocolTransport = ProtocolTest;

TEST_F(ProtocolTransport, AFloodWaitsAtTheSocketUntilItIsHandled) {
  Establish();
  Subject->SetEnabled(false);
  const std::string padded = Codec::MarshalMessage(0, Note(), QuilletMsgType::JSON) + std::string(1 << 20, ' ');
  for (int i = 0; i < 20; ++i) Server.SendRaw(padded);
  const Task<Shared<Note>> behind = Subject->Request<Note>(Note());
  const auto end = std::chrono::steady_clock::now() + 1500ms;
  Until([&] { return std::chrono::steady_clock::now() > end; });
  EXPECT_FALSE(behind.IsDone());

  Subject->SetEnabled(true);
  Await(behind);
  EXPECT_THAT(PushedNotes, SizeIs(20));
}

TEST_F(ProtocolTransport, OpeningIsBounded) {
  // The bare port takes the upgrade request for a frame whose end never comes.
  StandInServer mute({.Transport = QuilletConnectionType::TCP});
  mute.SetReading(false);
  const auto connection = Connection::Create(QuilletConnectionType::WEBSOCKET, QuilletMsgType::JSON);
  connection->Connected = connection->Disconnected = [] { ADD_FAILURE(); };
  EXPECT_EQ(Await(connection->Connect(0, "127.0.0.1", 5s)).Error()->Code, -1004);
  EXPECT_EQ(Await(connection->Connect(1, "127.0.0.1", 5s)).Error()->Code, -1007);

  const auto opening = connection->Connect(mute.Port(), mute.Host(), 5s);
  Until([&] { return mute.OpenLines() == 1; });
  Pass(4999ms);
  EXPECT_FALSE(opening.IsDone());
  Pass(1ms);
  EXPECT_EQ(Await(opening).Error()->Code, -1007);
}

TEST_F(ProtocolTransport, AStalledTcpSendEndsTheConnection) {
  StandInServer stalled({.Transport = QuilletConnectionType::TCP});
  const Ref<QuilletClient> client = stalled.Builder().Build();
  Await(client->Connect());
  stalled.SetReading(false);
  client->SendMessage(Note(1, std::string(1'000'000, 'x')));
  Until([&] {
    NetClock::Advance(1s);
    return !client->IsConnected();
  });
  EXPECT_THAT(TakeErrors(), Each("ping timeout"));
}

// Stands between clients and a server. It carries only the newest line, both ways, and holds what has come over the
// others.
class Tunnel {
  using Tcp = boost::asio::ip::tcp;

 public:
  explicit Tunnel(int32_t serverPort) : server_(Loopback(serverPort)) {
    entry_.non_blocking(true);
    entry_.set_option(Tcp::socket::receive_buffer_size(4096));
  }
  int32_t Port() const { return entry_.local_endpoint().port(); }

  // Whether there was one to take.
  bool TakeLine() {
    boost::system::error_code error;
    Tcp::socket client = entry_.accept(error);
    if (error) return false;
    auto& line = lines_.emplace_back(std::move(client), Tcp::socket(context_));
    line.second.connect(server_);
    for (Tcp::socket* const end : {&line.first, &line.second}) end->non_blocking(true);
    return true;
  }
  void Carry() {
    auto& [client, server] = lines_.back();
    Move(client, server);
    Move(server, client);
  }
  // How the client has left its first line.
  boost::system::error_code EndOfFirstLine() {
    boost::system::error_code error;
    while (!error) lines_.front().first.read_some(boost::asio::buffer(bytes_), error);
    return error;
  }

 private:
  static Tcp::endpoint Loopback(int32_t port) {
    return {boost::asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)};
  }
  void Move(Tcp::socket& from, Tcp::socket& to) {
    boost::system::error_code error;
    const size_t size = from.read_some(boost::asio::buffer(bytes_), error);
    boost::asio::write(to, boost::asio::buffer(bytes_, size), error);
  }

  boost::asio::io_context context_;
  Tcp::acceptor entry_{context_, Loopback(0)};
  const Tcp::endpoint server_;
  std::list<std::pair<Tcp::socket, Tcp::socket>> lines_;
  std::array<char, 64 * 1024> bytes_;
};

TEST_F(ProtocolTransport, WhatATunnelHoldsOfTheLastLineIsTakenBackBeforeTheNextOneIsUsed) {
  const TestCertificate certificate("IP:127.0.0.1");
  certificate.Trust(App.UserFolder());
  const StandInServer::Settings ways[] = {{.Certificate = &certificate}, {}, {.Transport = QuilletConnectionType::TCP}};
  for (const StandInServer::Settings& way : ways) {
    SCOPED_TRACE(ToString(way.Transport));
    StandInServer server(way);
    Tunnel tunnel(server.Port());
    const Ref<QuilletClient> client = server.Builder().WithPort(tunnel.Port()).Build();
    const auto connect = [&] {
      const auto connecting = client->Connect();
      Until([&] { return tunnel.TakeLine(); });
      Until([&] {
        tunnel.Carry();
        return connecting.IsDone();
      });
      ASSERT_TRUE(client->IsConnected());
    };
    connect();
    client->SendMessage(Note(1, std::string(24'000, 'x')));  // more than the tunnel takes by itself
    client->Disconnect();
    connect();
    EXPECT_EQ(tunnel.EndOfFirstLine(), boost::asio::error::connection_reset)
        << "the tunnel would still deliver the note";
    client->DestroyNow();
  }
  TakeErrors();
}

TEST_F(ProtocolTransport, AHundredReconnectsLeaveNothingBehind) {
  const auto reconnect = [&](int times) {
    for (int i = 0; i < times; ++i) {
      Establish();
      const int before = Disconnects;
      i % 3 == 0 ? Server.Drop() : i % 3 == 1 ? Subject->Disconnect() : Subject->ForceDisconnect();
      Until([&] { return Disconnects > before && Server.OpenLines() == 0; });
    }
    Pass(Session::ClosingLimit);
    Server.Forget();
    TakeErrors();
    Logged.TakeWarnings();
  };
  reconnect(30);
  const size_t threads = ProcessUsage::Threads(), files = ProcessUsage::OpenFiles(), heap = ProcessUsage::HeapBytes();
  reconnect(100);
  EXPECT_EQ(ProcessUsage::Threads(), threads);
  EXPECT_EQ(ProcessUsage::OpenFiles(), files);
  // The captured log's own list has grown; a single session weighs more than the rest of this margin.
  Until([&] { return ProcessUsage::HeapBytes() < heap + 32 * 1024; });
}

// A suite of its own, because a process reads only once whom it trusts.
using ProtocolTrust = ProtocolTransport;
TEST_F(ProtocolTrust, SecureAddressesCheckTheCertificate) {
  const TestCertificate trusted("DNS:localhost"), stranger("DNS:localhost");
  trusted.Trust(App.UserFolder());
  const struct {
    const TestCertificate* Certificate;
    std::string Host;
    bool Works;
  } cases[] = {{&trusted, "localhost", true},
               {&trusted, "127.0.0.1", false},
               {&stranger, "localhost", false},
               {nullptr, "localhost", false}};

  for (const auto& [certificate, host, works] : cases) {
    StandInServer server({.Certificate = certificate});
    const Ref<QuilletClient> client = server.Builder()
                                          .WithHost("wss://" + host)
                                          .WithHttpAddr(Format("https://{0}:{1}/", host, server.Port()))
                                          .Build();
    EXPECT_EQ(Await(client->Register()).Errored(), !works) << host;
    EXPECT_EQ(server.Accounts().Calls().size(), works);
    TakeErrors();

    const auto connecting = client->Connect();
    Until([&] { return connecting.IsDone() || !TakeErrors().empty(); });
    EXPECT_EQ(client->IsConnected(), works) << host;
    if (works) {
      EXPECT_EQ(*Await(client->LongPackTest()).Res<ComposeTest>()->Data, Bytes(131072));
    }
    client->DestroyNow();
  }
}

TEST_F(ProtocolTransport, AHostIsReachedThoughItsIpv6AddressIsSilent) {
  using Tcp = boost::asio::ip::tcp;
  using boost::asio::ip::make_address;
  const StandInServer server({.Transport = QuilletConnectionType::TCP});
  const auto port = static_cast<uint16_t>(server.Port());
  boost::asio::io_context context;
  const Tcp::acceptor silent(context, {make_address("127.0.0.2"), port});

  Stream stream;
  std::atomic<bool> isConnected = false;
  IoThread::Post([&] {
    stream.Connect({{make_address("::ffff:127.0.0.2"), port}, {make_address("127.0.0.1"), port}},
                   [&](Stream::Error) { isConnected = true; });
  });
  Until([&] { return isConnected && server.OpenLines() == 1; });
}

TEST(ProtocolAddress, IsParsedStrictly) {
  EXPECT_THAT(Address::Parse("HTTPS://a.test?x=1").value(), FieldsAre("a.test", 443, true, "/?x=1"));
  EXPECT_THAT(Address::Parse("ws://[::1]:81/ws").value(), FieldsAre("::1", 81, false, "/ws"));
  for (const char* url : {"a.test/", "ftp://a/", "http:///", "http://a:99999/", "http://a@b/", "http://a/\r\nX: 1"}) {
    EXPECT_FALSE(Address::Parse(url)) << url;
  }
}

}  // namespace
}  // namespace protocol_test
