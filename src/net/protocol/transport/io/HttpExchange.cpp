#include "net/protocol/transport/io/HttpExchange.h"

#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/http/write.hpp>

#include "net/protocol/transport/io/Stream.h"

namespace http = boost::beast::http;

namespace Quillet {
namespace {

class HttpExchange : public std::enable_shared_from_this<HttpExchange> {
 public:
  explicit HttpExchange(std::function<void(std::error_code, std::string)> done) : done_(std::move(done)) {}

  void Start(HttpPost post) {
    request_ = {http::verb::post, post.To.Target, 11, std::move(post.Body)};
    request_.set(http::field::host, post.To.Authority());
    request_.set(http::field::content_type, post.ContentType);
    request_.keep_alive(false);
    request_.prepare_payload();
    reply_.body_limit(post.ReplyLimit);
    buffer_.max_size(post.ReplyLimit);

    limit_.Start(post.TimeLimit, [this] { Finish(std::make_error_code(std::errc::timed_out)); });
    stream_.Open(post.To, Then(&HttpExchange::Send));
  }

 private:
  // A completion handler that goes on with `step`, or ends the exchange at an error.
  struct Next {
    std::shared_ptr<HttpExchange> Self;
    void (HttpExchange::*Step)();

    void operator()(Stream::Error error, size_t = 0) const { error ? Self->Finish(error) : (Self.get()->*Step)(); }
  };
  Next Then(void (HttpExchange::*step)()) { return {shared_from_this(), step}; }

  void Send() { http::async_write(stream_, request_, Then(&HttpExchange::ReadHeader)); }
  // On its own, because Beast loses the error of an over-long body when it reads header and body in one go.
  void ReadHeader() { http::async_read_header(stream_, buffer_, reply_, Then(&HttpExchange::ReadBody)); }
  void ReadBody() { http::async_read(stream_, buffer_, reply_, Then(&HttpExchange::Succeed)); }
  void Succeed() { Finish({}); }

  void Finish(std::error_code error) {
    limit_.Stop();
    stream_.Close();
    if (done_) std::exchange(done_, nullptr)(error, error ? std::string() : std::move(reply_.get().body()));
  }

  std::function<void(std::error_code, std::string)> done_;
  Stream stream_;
  Timer limit_{Timer::CallOn::IoThread};
  http::request<http::string_body> request_;
  http::response_parser<http::string_body> reply_;
  boost::beast::flat_buffer buffer_;
};

}  // namespace

void StartHttpExchange(HttpPost post, std::function<void(std::error_code, std::string)> done) {
  std::make_shared<HttpExchange>(std::move(done))->Start(std::move(post));
}

}  // namespace Quillet
