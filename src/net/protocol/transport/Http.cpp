#include "net/protocol/transport/Http.h"

#include <atomic>
#include <fstream>

#include "engine/base/async/ClockHold.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "net/protocol/transport/io/HttpExchange.h"
#include "net/protocol/transport/io/IoThread.h"

using namespace engine;

namespace Quillet::Http {
namespace {

constexpr int MostRedirections = 5;

std::string EscapeFieldName(std::string_view name) {
  return Text::Replace(Text::Replace(Text::Replace(name, "\"", "%22"), "\r", "%0D"), "\n", "%0A");
}

std::string MultipartBody(const Form& form, const std::string& boundary) {
  std::string body;
  for (const auto& [name, value] : form) {
    body += Format(
        "--{0}\r\nContent-Type: text/plain; charset=utf-8\r\nContent-Disposition: form-data; "
        "name=\"{1}\"\r\n\r\n{2}\r\n",
        boundary, EscapeFieldName(name), value);
  }
  return body + "--" + boundary + "--\r\n";
}

Task<Reply> Send(std::string_view url, HttpRequest request) {
  const TaskSource<Reply> outcome;
  const auto fail = [&outcome](const std::string& reason) {
    outcome.SetError(std::make_exception_ptr(HttpError(reason)));
    return outcome.GetTask();
  };
  const std::optional<Address> address = Address::Parse(url);
  if (!address) return fail("the address is no http or https URL");
  request.To = *address;

  // The task's state is moved from step to step, so that the main thread is the one to let go of it.
  auto done = [outcome = outcome, hold = ClockHold()](std::error_code error, Reply reply) mutable {
    MainThread::Post([outcome = std::move(outcome), error, reply = std::move(reply)]() mutable {
      error ? outcome.SetError(std::make_exception_ptr(HttpError(error.message())))
            : outcome.SetResult(std::move(reply));
    });
  };
  try {
    IoThread::Post([request = std::move(request), done = std::move(done)]() mutable {
      StartHttpExchange(std::move(request), std::move(done));
    });
  } catch (const std::system_error& error) {
    return fail(error.what());
  }
  return outcome.GetTask();
}

std::string Redirected(const std::string& url, const std::string& location) {
  const Address from = *Address::Parse(url);
  const std::string scheme = from.IsSecure ? "https:" : "http:";
  if (location.starts_with("//")) return scheme + location;
  if (location.starts_with('/')) return scheme + "//" + from.Authority() + location;
  const std::optional<Address> to = Address::Parse(location);
  if (to && from.IsSecure && !to->IsSecure) throw HttpError("the redirection leads from https to http");
  return location;
}

Task<Reply> Follow(std::string url, HttpRequest request) {
  for (int redirections = 0; redirections <= MostRedirections; ++redirections) {
    const Task<Reply> call = Send(url, request);
    Reply reply = co_await call;
    if (reply.Status / 100 != 3 || reply.Location.empty()) co_return std::move(reply);
    url = Redirected(url, reply.Location);
  }
  throw HttpError("too many redirections");
}

// Writes on the I/O thread, and keeps at most one report waiting for the main thread.
class FileSink : public std::enable_shared_from_this<FileSink> {
 public:
  // The handler stays the main thread's.
  FileSink(const std::filesystem::path& path, std::weak_ptr<ProgressHandler> onProgress)
      : onProgress_(std::move(onProgress)) {
    file_.rdbuf()->pubsetbuf(nullptr, 0);
    file_.open(path, std::ios::binary);
    if (!file_) throw HttpError(Format("cannot write {0}", path));
  }

  std::error_code Take(std::string_view piece, int64_t total) {
    if (!file_.write(piece.data(), std::ssize(piece))) return {errno ? errno : EIO, std::generic_category()};
    total_ = total;
    received_ += std::ssize(piece);
    if (!reportWaits_.exchange(true)) MainThread::Post([self = shared_from_this()] { self->Report(); });
    return {};
  }

 private:
  void Report() {
    reportWaits_ = false;
    if (const auto onProgress = onProgress_.lock()) (*onProgress)({received_, total_});
  }

  std::ofstream file_;
  std::weak_ptr<ProgressHandler> onProgress_;
  std::atomic<int64_t> received_ = 0, total_ = -1;
  std::atomic<bool> reportWaits_ = false;
};

}  // namespace

bool IsUrl(std::string_view text) {
  return Text::EqualsIgnoringCase(text.substr(0, 4), "http") && Address::Parse(text);
}

Task<Reply> PostForm(std::string url, const Form& form) {
  const std::string boundary = Random::NewGuid();
  return Send(url, {.ContentType = "multipart/form-data; boundary=" + boundary, .Body = MultipartBody(form, boundary)});
}

Task<Reply> Get(std::string url) { return Follow(std::move(url), {}); }

Task<> Download(std::string url, std::filesystem::path file, uint64_t sizeLimit, ProgressHandler onProgress) {
  const auto handler = std::make_shared<ProgressHandler>(std::move(onProgress));
  const HttpRequest request{.Sink = std::bind_front(&FileSink::Take, std::make_shared<FileSink>(file, handler)),
                            .SinkLimit = sizeLimit};
  const Task<Reply> call = Follow(url, request);
  const Reply reply = co_await call;
  if (!reply.IsSuccess()) throw HttpError(Format("the server answered with the status {0}", reply.Status));
}

}  // namespace Quillet::Http
