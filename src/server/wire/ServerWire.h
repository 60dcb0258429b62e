#pragma once
#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <string>

struct ServerCertificate {
  std::string CertificatePem;
  std::string KeyPem;
};

struct HttpAnswer {
  std::string Body;
  int Status = 200;

  // The whole reply with its header, however wrong.
  static HttpAnswer Raw(std::string bytes) { return {std::move(bytes), 0}; }
  // {"data": json} and {"errcode": code, "text": text}
  static HttpAnswer Data(std::string_view json);
  static HttpAnswer Refusal(int32_t code, std::string text = "refused");
  static HttpAnswer NotFound() { return {"404 page not found", 404}; }
};

// How a frame leaves: as that many WebSocket fragments or TCP writes, with real time between them.
struct Pacing {
  size_t Pieces = 1;
  std::chrono::milliseconds Pause{0};
};

// A server's sockets on loopback, served by a thread of their own: HTTP and WebSocket on one port, and where that is
// asked for, bare TCP on another. It knows bytes only. A game connection is a "line"; lines are numbered from 1.
//
// Any program and any web page of the machine can call. So a caller has little time and little room, and only the
// newest few are heard, until its line is admitted.
class ServerWire {
 public:
  static constexpr int Newest = 0;

  struct Settings {
    const ServerCertificate* Certificate = nullptr;  // HTTP and WebSocket then go over TLS
    bool TakesTcp = false;
    std::chrono::milliseconds Patience = std::chrono::seconds(10);
  };

  // Called on the server's thread.
  struct Listener {
    std::function<void(int line)> Opened;
    std::function<void(int line, std::string_view frame)> Frame;
    // The status is that of the client's close frame, 0 when the frame has none, and absent without such a frame.
    std::function<void(int line, std::optional<int> status)> Closed;
    // No answer leaves the caller waiting.
    std::function<std::optional<HttpAnswer>(std::string_view target, std::string_view contentType,
                                            std::string_view body)>
        Post;
    std::function<std::optional<HttpAnswer>(std::string_view target)> Get;
    std::function<void()> EverySecond;  // optional
  };

  ServerWire(Listener listener, const Settings& settings);
  ~ServerWire();

  uint16_t WebPort() const;
  uint16_t TcpPort() const;

  // For any thread; they happen in the order of the calls, and do nothing to a line that is gone.
  void Admit(int line);
  void Send(int line, std::string bytes, Pacing pacing = {});
  // After what was sent: with a close frame, or by cutting the line.
  void Close(int line);
  void Drop(int line);
  void SetReading(bool reading);
  // From a call of `Frame` alone: that frame and all behind it come again once they are delivered, unless the client
  // has reset the line by then.
  void HoldBack(int line);
  void DeliverHeldBack();

 private:
  class Sockets;
  std::unique_ptr<Sockets> sockets_;
};
