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

struct BareEchoClient::Parts {
  asio::io_context Context;
  WebSocket Stream{Context};
  boost::beast::flat_buffer Message;
};

BareEchoClient::BareEchoClient(uint16_t port) : parts_(std::make_unique<Parts>()) {
  parts_->Stream.next_layer().connect({asio::ip::address_v4::loopback(), port});
  parts_->Stream.next_layer().set_option(tcp::no_delay(true));
  parts_->Stream.handshake("127.0.0.1", "/ws");
  parts_->Stream.binary(true);
}

BareEchoClient::~BareEchoClient() = default;

void BareEchoClient::Send(std::string_view bytes) { parts_->Stream.write(asio::buffer(bytes)); }

size_t BareEchoClient::Receive() {
  parts_->Message.clear();
  return parts_->Stream.read(parts_->Message);
}
