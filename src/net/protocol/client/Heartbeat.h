#pragma once
#include "net/protocol/transport/Connection.h"

namespace Quillet {

// Sends pings and watches for pongs. The pings leave from the I/O thread, so they go on during a long frame.
class Heartbeat {
 public:
  // `onSilence` is called on the main thread: every PONG_WAIT until the first pong, and after that once for each
  // silence of that length.
  void Start(const std::shared_ptr<Connection>& connection, std::function<void()> onSilence);
  void OnPong();
  void Stop();

 private:
  Timer ping_{Timer::CallOn::IoThread};
  Timer watchdog_;
  std::function<void()> onSilence_;
};

}  // namespace Quillet
