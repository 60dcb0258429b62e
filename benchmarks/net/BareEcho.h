#pragma once
#include <memory>
#include <string_view>

// A WebSocket server on loopback that sends every message back, in plain Beast with a thread for each connection.
class BareEchoServer {
 public:
  BareEchoServer();
  // Waits for its clients to leave.
  ~BareEchoServer();

  uint16_t Port() const;

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

// A plain Beast client that blocks its caller.
class BareEchoClient {
 public:
  explicit BareEchoClient(uint16_t port);
  ~BareEchoClient();

  void Echo(std::string_view bytes);

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

// A plain Beast client whose socket is served by an I/O thread, as it must be where the caller has frames to draw.
class BareThreadedClient {
 public:
  explicit BareThreadedClient(uint16_t port);
  ~BareThreadedClient();

  // Hands the bytes to the I/O thread, and polls until they are back.
  void Echo(std::string_view bytes);

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};
