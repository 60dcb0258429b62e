#include "net/BareEcho.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <thread>

namespace asio = boost::asio;
using asio::ip::tcp;
using WebSocket = boost::beast::websocket::stream<tcp::socket, false>;

static void Echo(tcp::socket socket) {
  socket.set_option(tcp::no_delay(true));
  WebSocket stream(std::move(socket));
  boost::system::error_code error;
  stream.accept(error);
  stream.binary(true);
  for (boost::beast::flat_buffer message; !error; message.clear()) {
    stream.read(message, error);
    if (!error) stream.write(message.data(), error);
  }
}

struct BareEchoServer::Parts {
  asio::io_context Context;
  tcp::acceptor Acceptor{Context, {asio::ip::address_v4::loopback(), 0}};
  std::jthread Thread{[this] {
    std::vector<std::jthread> connections;
    for (boost::system::error_code error; !error;) {
      tcp::socket socket = Acceptor.accept(error);
      if (!error) connections.emplace_back(&Echo, std::move(socket));
    }
  }};
};

BareEchoServer::BareEchoServer() : parts_(std::make_unique<Parts>()) {}
BareEchoServer::~BareEchoServer() { shutdown(parts_->Acceptor.native_handle(), SHUT_RDWR); }
uint16_t BareEchoServer::Port() const { return parts_->Acceptor.local_endpoint().port(); }

namespace {

struct ClientSocket {
  explicit ClientSocket(uint16_t port) {
    Stream.next_layer().connect({asio::ip::address_v4::loopback(), port});
    Stream.next_layer().set_option(tcp::no_delay(true));
    Stream.handshake("127.0.0.1", "/ws");
    Stream.binary(true);
  }

  asio::io_context Context{1};
  WebSocket Stream{Context};
  boost::beast::flat_buffer Message;
};

}  // namespace

struct BareEchoClient::Parts : ClientSocket {
  using ClientSocket::ClientSocket;
};

BareEchoClient::BareEchoClient(uint16_t port) : parts_(std::make_unique<Parts>(port)) {}
BareEchoClient::~BareEchoClient() = default;

void BareEchoClient::Echo(std::string_view bytes) {
  parts_->Stream.write(asio::buffer(bytes));
  parts_->Message.clear();
  parts_->Stream.read(parts_->Message);
}

struct BareThreadedClient::Parts : ClientSocket {
  using ClientSocket::ClientSocket;

  void Read() {
    Message.clear();
    Stream.async_read(Message, [this](boost::system::error_code error, size_t) {
      if (error) throw boost::system::system_error(error);
      Answered = true;
      Read();
    });
  }

  std::atomic<bool> Answered = false;
  std::jthread Thread{[this] {
    Read();
    Context.run();
  }};
};

BareThreadedClient::BareThreadedClient(uint16_t port) : parts_(std::make_unique<Parts>(port)) {}
BareThreadedClient::~BareThreadedClient() { parts_->Context.stop(); }

void BareThreadedClient::Echo(std::string_view bytes) {
  asio::post(parts_->Context, [this, bytes] {
    parts_->Stream.async_write(asio::buffer(bytes), [](boost::system::error_code, size_t) {});
  });
  while (!parts_->Answered) std::this_thread::yield();
  parts_->Answered = false;
}
