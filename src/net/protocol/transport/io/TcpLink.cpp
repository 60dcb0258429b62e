#include <boost/asio/write.hpp>

#include "net/protocol/codec/QuilletScanner.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/transport/io/IoThread.h"
#include "net/protocol/transport/io/Link.h"
#include "net/protocol/transport/io/Stream.h"
#include "net/protocol/transport/io/Timer.h"

namespace Quillet {
namespace {

class TcpLink : public Link {
 public:
  void Open(const Address& address, Done done) override { stream_.Open(address, std::move(done)); }

  void Send(std::string_view frame, Done done) override {
    sendLimit_.Start(Milliseconds(QuilletGlobal::WRITE_WAIT), [this] { Drop(); });
    boost::asio::async_write(stream_, boost::asio::buffer(frame),
                             [this, done = std::move(done)](Stream::Error error, size_t) {
                               sendLimit_.Stop();
                               done(error);
                             });
  }

  void Receive(Received done) override {
    IoThread::Post([this, done = std::move(done)] { Scan(done); });
  }

  // The line's end is all the farewell there is, so a proxy still delivers what it had before that.
  void Close(Farewell, Done done) override { stream_.EndSending(std::move(done)); }

  void Drop() override { stream_.Reset(); }

 private:
  void Scan(const Received& done) {
    std::optional<std::string_view> frame;
    try {
      frame = scanner_.Scan();
    } catch (const QuilletError&) {
      return done(std::make_error_code(std::errc::bad_message), {});
    }
    if (frame) return done({}, *frame);

    stream_.async_read_some(boost::asio::buffer(window_), [this, done](Stream::Error error, size_t size) {
      scanner_.Feed({window_.data(), size});
      error ? done(error, {}) : Scan(done);
    });
  }

  Stream stream_;
  Timer sendLimit_{Timer::CallOn::IoThread};
  QuilletScanner scanner_;
  std::array<char, QuilletGlobal::MAX_PACKET_SIZE> window_;
};

}  // namespace

std::unique_ptr<Link> NewTcpLink() { return std::make_unique<TcpLink>(); }

}  // namespace Quillet
