#include "net/protocol/transport/io/HttpExchange.h"

#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/buffer_body.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/http/write.hpp>

#include "net/protocol/transport/io/Stream.h"
#include "net/protocol/transport/io/Timer.h"

namespace http = boost::beast::http;

namespace Quillet {
namespace {

constexpr size_t PieceSize = 64 * 1024;  // the most that Beast reads at a time

class HttpExchange : public std::enable_shared_from_this<HttpExchange> {
 public:
  HttpExchange(HttpRequest call, std::function<void(std::error_code, Http::Reply)> done)
      : call_(std::move(call)), done_(std::move(done)) {}

  void Start() {
    const bool isPost = !call_.ContentType.empty();
    request_ = {isPost ? http::verb::post : http::verb::get, call_.To.Target, 11, std::move(call_.Body)};
    request_.set(http::field::host, call_.To.Authority());
    if (isPost) request_.set(http::field::content_type, call_.ContentType);
    request_.keep_alive(false);
    request_.prepare_payload();
    parser_.body_limit(UINT64_MAX);  // the limit depends on the status
    buffer_.max_size(PieceSize);
    buffer_.reserve(PieceSize);

    StartLimit();
    stream_.Open(call_.To, Then(&HttpExchange::Send));
  }

 private:
  // A completion handler that goes on with `step`, or ends the exchange at an error.
  struct Next {
    std::shared_ptr<HttpExchange> Self;
    void (HttpExchange::*Step)();

    void operator()(Stream::Error error, size_t = 0) const {
      error&& error != http::error::need_buffer ? Self->Finish(error) : (Self.get()->*Step)();
    }
  };
  Next Then(void (HttpExchange::*step)()) { return {shared_from_this(), step}; }

  void StartLimit() {
    limit_.Start(Http::TimeLimit, [this] { Finish(std::make_error_code(std::errc::timed_out)); });
  }

  void Send() { http::async_write(stream_, request_, Then(&HttpExchange::ReadHeader)); }
  void ReadHeader() { http::async_read_header(stream_, buffer_, parser_, Then(&HttpExchange::TakeHeader)); }

  void TakeHeader() {
    reply_.Status = static_cast<int>(parser_.get().result_int());
    reply_.Location = std::string(parser_.get()[http::field::location]);
    if (!reply_.IsSuccess()) call_.Sink = nullptr;
    room_ = call_.Sink ? call_.SinkLimit : Http::ReplyLimit;
    if (const auto length = parser_.content_length()) {
      if (*length > room_) return Finish(Stream::Error(http::error::body_limit));
      total_ = static_cast<int64_t>(*length);
    }
    ReadPiece();
  }

  void ReadPiece() {
    if (parser_.is_done() || !done_) return Finish({});
    parser_.get().body().data = piece_.data();
    parser_.get().body().size = piece_.size();
    http::async_read_some(stream_, buffer_, parser_, Then(&HttpExchange::TakePiece));
  }

  void TakePiece() {
    if (!done_) return;
    const std::string_view piece(piece_.data(), piece_.size() - parser_.get().body().size);
    if (piece.size() > room_) return Finish(Stream::Error(http::error::body_limit));
    room_ -= piece.size();
    if (!call_.Sink) {
      reply_.Body += piece;
    } else if (const std::error_code error = call_.Sink(piece, total_)) {
      return Finish(error);
    } else {
      StartLimit();
    }
    ReadPiece();
  }

  void Finish(std::error_code error) {
    limit_.Stop();
    stream_.Close();
    if (done_) std::exchange(done_, nullptr)(error, std::move(reply_));
  }

  HttpRequest call_;
  std::function<void(std::error_code, Http::Reply)> done_;
  Stream stream_;
  Timer limit_{Timer::CallOn::IoThread};
  http::request<http::string_body> request_;
  http::response_parser<http::buffer_body> parser_;
  boost::beast::flat_buffer buffer_;
  std::array<char, PieceSize> piece_;
  Http::Reply reply_;
  uint64_t room_ = 0;
  int64_t total_ = -1;
};

}  // namespace

void StartHttpExchange(HttpRequest request, std::function<void(std::error_code, Http::Reply)> done) {
  std::make_shared<HttpExchange>(std::move(request), std::move(done))->Start();
}

}  // namespace Quillet
