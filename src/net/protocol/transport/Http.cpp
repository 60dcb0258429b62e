#include "net/protocol/transport/Http.h"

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

}  // namespace

Task<std::string> PostForm(std::string_view url, const Form& form) {
  const TaskSource<std::string> reply;
  const std::optional<Address> address = Address::Parse(url);
  if (!address) {
    reply.SetError(std::make_exception_ptr(HttpError("the address is no http or https URL")));
    return reply.GetTask();
  }

  const std::string boundary = Random::NewGuid();
  HttpPost post{*address, "multipart/form-data; boundary=" + boundary, MultipartBody(form, boundary), TimeLimit,
                ReplyLimit};
  // The task's state is moved from step to step, so that the main thread is the one to let go of it.
  auto done = [reply = reply, hold = ClockHold()](std::error_code error, std::string body) mutable {
    MainThread::Post([reply = std::move(reply), error, body = std::move(body)]() mutable {
      error ? reply.SetError(std::make_exception_ptr(HttpError(error.message()))) : reply.SetResult(std::move(body));
    });
  };
  IoThread::Post([post = std::move(post), done = std::move(done)]() mutable {
    StartHttpExchange(std::move(post), std::move(done));
  });
  return reply.GetTask();
}

}  // namespace Quillet::Http
