#pragma once
#include <functional>
#include <system_error>

#include "net/protocol/transport/io/Address.h"
#include "net/protocol/transport/io/Timer.h"

namespace Quillet {

struct HttpPost {
  Address To;
  std::string ContentType;
  std::string Body;
  Milliseconds TimeLimit;  // for the whole exchange
  size_t ReplyLimit;       // bytes
};

// Makes one post over a connection of its own. It is called on the I/O thread and calls `done` there, once, with the
// reply's body whatever its status is.
void StartHttpExchange(HttpPost post, std::function<void(std::error_code, std::string body)> done);

}  // namespace Quillet
