#pragma once
#include <functional>
#include <system_error>

#include "net/protocol/transport/Http.h"
#include "net/protocol/transport/io/Address.h"

namespace Quillet {

struct HttpRequest {
  Address To;
  std::string ContentType;  // with one it is a POST, without a GET
  std::string Body;
  // Takes a successful reply's body in place of the reply; `total` is -1 when it is unknown. Each piece starts the
  // time limit anew.
  std::function<std::error_code(std::string_view piece, int64_t total)> Sink;
  uint64_t SinkLimit = 0;  // bytes
};

// Makes one call over a connection of its own. It is called on the I/O thread and calls `done` there, once, with the
// reply whatever its status is.
void StartHttpExchange(HttpRequest request, std::function<void(std::error_code, Http::Reply)> done);

}  // namespace Quillet
