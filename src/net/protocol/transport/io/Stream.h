#pragma once
// Brings in Asio: for the few files that speak to sockets.
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/container/static_vector.hpp>
#include <functional>

#include "net/protocol/transport/io/Address.h"

namespace boost::asio::ssl {
class context;
}
namespace boost::beast {
enum class role_type;
}

namespace Quillet {

// A TCP connection, with or without TLS, as one stream type for Asio and Beast: what is built on it is compiled once.
// It belongs to its context's thread, and whoever starts an operation keeps it alive until that has ended.
class Stream {
 public:
  using Error = boost::system::error_code;
  using Done = std::function<void(Error)>;
  using executor_type = boost::asio::io_context::executor_type;
  using Socket = boost::asio::basic_stream_socket<boost::asio::ip::tcp, executor_type>;

  // One that is yet to be opened, on the I/O thread.
  Stream();
  explicit Stream(Socket accepted);
  ~Stream();

  // With a secure address, the server's certificate must be trusted by this machine and name the host.
  void Open(const Address& address, Done done);
  // To the first of a host's addresses that answers, without TLS.
  void Connect(std::vector<boost::asio::ip::tcp::endpoint> endpoints, Done done);
  // The server's side of TLS.
  void AcceptTls(boost::asio::ssl::context& identity, Done done);
  // Tells the other side that nothing more will come. `done` is called when that has ended the line too.
  void EndSending(Done done);
  // What is under way fails. The system goes on sending what it was given, for minutes.
  void Close();
  // Closes, and takes that back.
  void Reset();
  // Of the streams that Open was called on.
  static void CloseAll();

  // What Asio and Beast ask of a stream.

  executor_type get_executor() { return socket_.get_executor(); }

  template <class Buffers, class Handler>
  void async_read_some(const Buffers& buffers, Handler&& handler) {
    const auto pieces = Gather<boost::asio::mutable_buffer>(buffers);
    ReadSome(pieces.empty() ? boost::asio::mutable_buffer() : pieces.front(), Erase(std::move(handler)));
  }
  template <class Buffers, class Handler>
  void async_write_some(const Buffers& buffers, Handler&& handler) {
    WriteSome(Gather<boost::asio::const_buffer>(buffers), Erase(std::move(handler)));
  }
  template <class Handler>
  friend void async_teardown(boost::beast::role_type, Stream& stream, Handler&& handler) {
    stream.Close();
    boost::asio::post(stream.get_executor(), [handler = std::move(handler)]() mutable { handler(Error()); });
  }
  friend void beast_close_socket(Stream& stream) { stream.Close(); }

 private:
  struct Tls;
  using Transferred = std::function<void(Error, size_t)>;
  template <class Buffer>
  using Pieces = boost::container::static_vector<Buffer, 16>;

  template <class Buffer, class Buffers>
  static Pieces<Buffer> Gather(const Buffers& buffers) {
    Pieces<Buffer> pieces;
    const auto end = boost::asio::buffer_sequence_end(buffers);
    for (auto next = boost::asio::buffer_sequence_begin(buffers); next != end && pieces.size() < pieces.capacity();
         ++next) {
      if (const Buffer piece = *next; piece.size() > 0) pieces.push_back(piece);
    }
    return pieces;
  }

  // Beast's handlers cannot be copied.
  template <class Handler>
  static Transferred Erase(Handler handler) {
    return [held = std::make_shared<Handler>(std::move(handler))](Error error, size_t size) { (*held)(error, size); };
  }

  void ReadSome(boost::asio::mutable_buffer space, Transferred done);
  void WriteSome(const Pieces<boost::asio::const_buffer>& pieces, Transferred done);
  void StartTls(const std::string& host, Done done);

  Socket socket_;
  std::unique_ptr<Tls> tls_;
  bool listed_ = false;
  bool closed_ = false;
};

}  // namespace Quillet
