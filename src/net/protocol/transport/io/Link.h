#pragma once
#include <functional>
#include <memory>
#include <system_error>

#include "net/protocol/transport/io/Address.h"

namespace Quillet {

// One socket that carries whole frames, on the I/O thread. One Send and one Receive may be under way at a time. No
// callback is made from inside the call that takes it, and each must keep the link alive.
class Link {
 public:
  using Done = std::function<void(std::error_code)>;
  // The frame is valid during the call.
  using Received = std::function<void(std::error_code, std::string_view frame)>;
  enum class Farewell { Normal, WithoutStatus };

  virtual ~Link() = default;

  virtual void Open(const Address& address, Done done) = 0;
  // The frame must stay until `done` is called.
  virtual void Send(std::string_view frame, Done done) = 0;
  virtual void Receive(Received done) = 0;
  // Tells the peer, where the transport has a way to.
  virtual void Close(Farewell farewell, Done done) = 0;
  // What is under way fails, and what has not arrived never does.
  virtual void Drop() = 0;
};

// One frame in each binary message.
std::unique_ptr<Link> NewWebSocketLink();
// Frames one behind the other.
std::unique_ptr<Link> NewTcpLink();

}  // namespace Quillet
