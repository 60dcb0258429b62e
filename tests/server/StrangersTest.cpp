#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <list>

#include "server/LocalServer.h"
#include "support/EngineTest.h"
#include "support/server/ProcessUsage.h"

using namespace std::chrono_literals;
using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::StartsWith;

static std::atomic<bool> hasNoFileLeft = false;

// Stands before the system's own, since the sanitizers need files themselves.
extern "C" int accept(int listener, sockaddr* address, socklen_t* size) {
  if (!hasNoFileLeft) return accept4(listener, address, size, 0);
  errno = EMFILE;
  return -1;
}

namespace {

// Any other program of the machine, which need not keep to a protocol.
class Stranger {
 public:
  explicit Stranger(uint16_t port) : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const timeval patience{.tv_sec = 20, .tv_usec = 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    if (connect(socket_, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
      throw std::system_error(errno, std::generic_category(), "connect");
  }
  Stranger(const Stranger&) = delete;
  ~Stranger() { close(socket_); }

  // False once the server has cut the line.
  bool Send(std::string_view bytes) const {
    while (!bytes.empty()) {
      const ssize_t sent = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      if (sent <= 0) return false;
      bytes.remove_prefix(sent);
    }
    return true;
  }
  // Up to the line's end, or to `ending`.
  std::string Receive(std::string_view ending = {}) const {
    std::string received;
    for (char next; ending.empty() || !received.ends_with(ending); received += next) {
      const ssize_t count = recv(socket_, &next, 1, 0);
      if (count < 0 && errno == EAGAIN) throw std::runtime_error("the server keeps the line open");
      if (count <= 0) break;
    }
    return received;
  }
  std::string Get(const std::string& target, const std::string& host = "127.0.0.1") const {
    Send(engine::Format("GET {0} HTTP/1.1\r\nHost: {1}\r\n\r\n", target, host));
    return Receive();
  }
  std::string Post(const std::string& target, const std::string& contentType, const std::string& body) const {
    Send(engine::Format("POST {0} HTTP/1.1\r\nHost: localhost\r\nContent-Type: {1}\r\nContent-Length: {2}\r\n\r\n{3}",
                        target, contentType, body.size(), body));
    return Receive();
  }
  std::string Upgrade(const std::string& host = "127.0.0.1") const {
    Send(
        engine::Format("GET /ws HTTP/1.1\r\nHost: {0}\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                       "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n\r\n",
                       host));
    return Receive("\r\n\r\n");
  }

 private:
  int socket_;
};

// The server answers each GET with its target, and each frame ends in an exception.
ServerWire::Listener Parrot() {
  return {.Opened = [](int) {},
          .Frame = [](int, std::string_view) { throw std::runtime_error("no parrot's word"); },
          .Closed = [](int, std::optional<int>) {},
          .Post = [](auto, auto, auto) { return HttpAnswer::NotFound(); },
          .Get = [](std::string_view target) { return HttpAnswer{std::string(target)}; }};
}

bool IsListening(int file) {
  int listens = 0;
  socklen_t size = sizeof listens;
  return getsockopt(file, SOL_SOCKET, SO_ACCEPTCONN, &listens, &size) == 0 && listens;
}

using StrangersTest = GameTest;

TEST_F(StrangersTest, TheNewestFewAreHeardAndNotForLong) {
  const ServerWire wire(Parrot(), {.Patience = 300ms});
  const size_t before = ProcessUsage::OpenFiles();
  std::list<Stranger> silent;
  while (silent.size() < 300) silent.emplace_back(wire.WebPort());
  EXPECT_THAT(Stranger(wire.WebPort()).Get("/here"), HasSubstr("/here"));
  EXPECT_LT(ProcessUsage::OpenFiles(), before + silent.size() + 100);
  for (const Stranger& stranger : silent) EXPECT_EQ(stranger.Receive(), "");
  silent.clear();
  EXPECT_EQ(ProcessUsage::OpenFiles(), before);
}

TEST_F(StrangersTest, ALineThatSendsNonsenseEnds) {
  const ServerWire wire(Parrot(), {.TakesTcp = true});
  const Stranger bare(wire.TcpPort()), web(wire.WebPort());
  web.Upgrade();
  for (const Stranger* line : {&bare, &web}) {
    line->Send(std::string("\x82\x84\0\0\0\0word", 10));
    EXPECT_EQ(line->Receive(), "");
  }
  EXPECT_THAT(Logged.TakeErrors(), testing::SizeIs(2));
}

TEST_F(StrangersTest, TheServerAnswersAgainAfterItHadNoFileLeft) {
  const ServerWire wire(Parrot(), {});
  hasNoFileLeft = true;
  const Stranger caller(wire.WebPort());
  std::vector<std::string> warnings;
  ASSERT_TRUE(Sandbox::StepUntil([&] { return !(warnings = Logged.TakeWarnings()).empty(); }));
  hasNoFileLeft = false;
  EXPECT_THAT(warnings, Contains(HasSubstr("cannot take a call")));
  EXPECT_THAT(caller.Get("/again"), HasSubstr("/again"));
}

TEST_F(StrangersTest, AnotherHostsNameIsRefused) {
  const ServerWire wire(Parrot(), {});
  const auto get = [&](const std::string& host) { return Stranger(wire.WebPort()).Get("/here", host); };
  EXPECT_THAT(get(engine::Format("127.0.0.1:{0}", wire.WebPort())), HasSubstr("/here"));
  EXPECT_THAT(get("localhost"), HasSubstr("/here"));
  for (const char* host : {"pages.example", "127.0.0.1.pages.example:80", ""})
    EXPECT_THAT(get(host), StartsWith("HTTP/1.1 421")) << host;
  EXPECT_THAT(Stranger(wire.WebPort()).Upgrade("pages.example"), StartsWith("HTTP/1.1 421"));
}

TEST_F(StrangersTest, TheGamesServerHasOnePortAndLittleRoomBeforeALogin) {
  const engine::Shared<Server::LocalServer> server = Await(Server::LocalServer::Start({App.UserFolder() / "Server"}));
  int ports = 0;
  for (const auto& file : std::filesystem::directory_iterator("/proc/self/fd"))
    ports += IsListening(std::stoi(file.path().filename()));
  EXPECT_EQ(ports, 1);

  const size_t before = ProcessUsage::HeapBytes();
  const std::string piece(1 << 20, ' ');
  std::list<Stranger> greedy;
  while (greedy.size() < 30) {
    const Stranger& line = greedy.emplace_back(server->Port());
    EXPECT_THAT(line.Upgrade(), StartsWith("HTTP/1.1 101"));
    line.Send(std::string("\x82\xFF\0\0\0\0\0\xE0\0\0\0\0\0\0", 14));  // a frame of 14 MB
    for (int i = 0; i < 13 && line.Send(piece); ++i) {
    }
  }
  EXPECT_LT(ProcessUsage::HeapBytes(), before + (16 << 20));
}

TEST_F(StrangersTest, AFormThatNamesAFieldTwiceIsRefused) {
  const engine::Shared<Server::LocalServer> server = Await(Server::LocalServer::Start({App.UserFolder() / "Server"}));
  const std::string field = "--x\r\nContent-Disposition: form-data; name=\"auth\"\r\n\r\n1\r\n";
  const Stranger page(server->Port());
  EXPECT_THAT(page.Post("/api/login", "multipart/form-data; boundary=x", field + field + "--x--\r\n"),
              HasSubstr("1202"));
}

}  // namespace
