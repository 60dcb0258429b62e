#pragma once
#include <atomic>
#include <deque>

#include "net/protocol/codec/QuilletPackSerializer.h"
#include "net/protocol/transport/io/Link.h"
#include "net/protocol/transport/io/Timer.h"

namespace Quillet {

struct ReceivedMessage {
  uint32_t TransId = 0;
  MessagePtr Message;
  // Kept until the message is dealt with. While too many of these are out, the connection stops reading.
  std::shared_ptr<void> Backlog;
};

struct SessionEnd {
  enum class Reason { Asked, LineLost, BadFrame };

  Reason Why = Reason::Asked;
  std::string Detail;
};

// One life of a connection, from opening a socket to closing it. Its operations are for any thread; the work is done on
// the I/O thread, and the listener is called there.
class Session : public std::enable_shared_from_this<Session> {
 public:
  static constexpr size_t BacklogLimit = 16 * 1024 * 1024;  // bytes of frames
  static constexpr Milliseconds ClosingLimit{2000};

  struct Listener {
    std::function<void()> Opened;
    std::function<void(ReceivedMessage)> Received;
    std::function<void(SessionEnd)> Ended;  // exactly once and last, also when it never opened
  };

  Session(std::unique_ptr<Link> link, QuilletMsgType protocol, Listener listener);

  void Open(Address address, Milliseconds limit);
  bool IsOpen() const { return open_; }
  // Frames leave in their order, a long one as its chunks; only a ping goes ahead. False when the session is not open.
  bool Write(std::string frame);
  // A normal farewell first sends what was written. What has not arrived when another session is open never does.
  void Close(Link::Farewell farewell);

 private:
  enum class State { Opening, Open, Closing, Closed };

  static void DropLeaving();
  void OnOpened(std::error_code error);
  void SendNext();
  void ReceiveNext();
  void Deliver(std::string_view frame);
  std::shared_ptr<void> AddToBacklog(size_t size);
  void BeginClosing(Link::Farewell farewell);
  void Drop(SessionEnd end);
  void Report(SessionEnd end);

  const QuilletMsgType protocol_;
  std::atomic<bool> open_ = false;
  std::atomic<size_t> backlog_ = 0;

  // Of the I/O thread.
  std::unique_ptr<Link> link_;
  Listener listener_;
  State state_ = State::Opening;
  Link::Farewell farewell_ = Link::Farewell::Normal;
  Timer limit_{Timer::CallOn::IoThread};  // for opening, later for closing
  LongPacketReader chunks_;
  std::deque<std::string> outbox_;
  std::string inFlight_;
  bool sending_ = false;
  bool paused_ = false;
};

}  // namespace Quillet
