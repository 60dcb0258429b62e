#pragma once
#include <mutex>

#include "engine/base/async/Task.h"
#include "net/protocol/message/QuilletResponse.h"
#include "net/protocol/transport/Session.h"

namespace Quillet {

DESCRIBED_ENUM(QuilletConnectionType, TCP, WEBSOCKET);

// Carries frames between a client and the game server, over one socket after another. Sockets and decoding are the I/O
// thread's work; the callbacks are made on the main thread, in the order in which things happened. Write, Send and
// IsConnected are for any thread, the rest is for the main thread.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  static std::shared_ptr<Connection> Create(QuilletConnectionType type, QuilletMsgType protocol);
  virtual ~Connection();

  std::function<void()> Connected;
  // Once for each Connected, and before the next.
  std::function<void()> Disconnected;
  // A frame that cannot be decoded, or an exception in here, closes the connection.
  std::function<void(ReceivedMessage)> ReceiveMessage;

  // Closes the socket that it has, and opens a new one within `limit`. The response's error is ERR_CONNECT_CONFIG or
  // ERR_CONNECTION_REFUSE.
  engine::Task<QuilletResponse> Connect(int32_t port, const std::string& host, Milliseconds limit);
  bool IsConnected() const;
  // Never waits. A closed connection drops the frame and gives false.
  bool Write(std::string frame);
  // Encodes and writes. Throws when the message cannot be encoded.
  bool Send(uint32_t transId, const QuilletSerializable& message);
  // What Send encodes with from now on.
  void SetOutgoingProtocol(QuilletMsgType protocol) { outgoingProtocol_ = protocol; }

  // Sends what was written and closes.
  void Disconnect();
  // Closes without sending the rest.
  void ForceDisconnect();
  // Closes, and makes no callback any more.
  void Dispose();

 protected:
  explicit Connection(QuilletMsgType protocol) : protocol_(protocol), outgoingProtocol_(protocol) {}

  virtual std::optional<Address> AddressOf(const std::string& host, uint16_t port) const = 0;
  virtual std::unique_ptr<Link> NewLink() const = 0;
  virtual void LogEnd(const SessionEnd& end) const = 0;

 private:
  template <class... Arguments>
  std::function<void(Arguments...)> OnMainThread(void (Connection::*step)(Arguments...));
  void OnOpened();
  void OnReceived(ReceivedMessage received);
  void OnEnded(SessionEnd end);

  void Close(Link::Farewell farewell);
  std::shared_ptr<Session> Current() const;
  void SetCurrent(std::shared_ptr<Session> session);

  const QuilletMsgType protocol_;
  std::atomic<QuilletMsgType> outgoingProtocol_;
  mutable std::mutex mutex_;  // for the pointer below
  std::shared_ptr<Session> session_;
  uint64_t sessionNumber_ = 0;  // what a session of another number reports is dropped
  std::optional<engine::TaskSource<QuilletResponse>> opening_;
  bool closing_ = false;
};

}  // namespace Quillet
