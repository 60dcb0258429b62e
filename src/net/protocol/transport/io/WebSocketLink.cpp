#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>

#include "net/protocol/codec/QuilletPackSerializer.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/transport/io/Link.h"
#include "net/protocol/transport/io/Stream.h"

namespace websocket = boost::beast::websocket;

namespace Quillet {
namespace {

class WebSocketLink : public Link {
 public:
  WebSocketLink() {
    socket_.binary(true);
    socket_.auto_fragment(false);
    socket_.write_buffer_bytes(QuilletGlobal::MAX_PACKET_SIZE);
    socket_.read_message_max(PROTECT_LONG_PACKET_SIZE + QuilletGlobal::JSON_HEADER_SIZE);
  }

  void Open(const Address& address, Done done) override {
    socket_.next_layer().Open(address, [this, address, done = Stream::Done(std::move(done))](Stream::Error error) {
      error ? done(error) : socket_.async_handshake(address.Authority(), address.Target, Stream::Done(done));
    });
  }

  void Send(std::string_view frame, Done done) override {
    socket_.async_write(boost::asio::buffer(frame),
                        [done = std::move(done)](Stream::Error error, size_t) { done(error); });
  }

  void Receive(Received done) override {
    message_.clear();
    if (message_.capacity() > KeptBufferSize) message_.shrink_to_fit();
    socket_.async_read(message_, [this, done = std::move(done)](Stream::Error error, size_t) {
      done(error, {static_cast<const char*>(message_.data().data()), message_.size()});
    });
  }

  void Close(Farewell farewell, Done done) override {
    const auto status = farewell == Farewell::Normal ? websocket::close_code::normal : websocket::close_code::none;
    socket_.async_close(status, Stream::Done(std::move(done)));
  }

  void Drop() override { socket_.next_layer().Reset(); }

 private:
  static constexpr size_t KeptBufferSize = 64 * 1024;

  websocket::stream<Stream, /*deflateSupported=*/false> socket_;
  boost::beast::flat_buffer message_;
};

}  // namespace

std::unique_ptr<Link> NewWebSocketLink() { return std::make_unique<WebSocketLink>(); }

}  // namespace Quillet
