#pragma once
#include <chrono>
#include <functional>
#include <memory>

namespace Quillet {

using Milliseconds = std::chrono::milliseconds;

// Real time as the network's timers see it. Tests hold it still and move it by hand.
namespace NetClock {

std::chrono::nanoseconds Now();
// Until the engine shuts down, the clock moves only with Advance.
void Hold();
// Returns when the timers that have come due have fired, or were posted to the main thread.
void Advance(Milliseconds span);

}  // namespace NetClock

// Calls a function later. A waiting timer costs no thread, and starting or stopping one mostly no system call.
// Starting it anew, stopping it or destroying it takes back a call that has not begun.
class Timer {
 public:
  // A call on the main thread keeps its place among the messages that the I/O thread has handed over, however long a
  // frame takes.
  enum class CallOn { MainThread, IoThread };

  explicit Timer(CallOn thread = CallOn::MainThread) : thread_(thread) {}
  Timer(Timer&&) = default;
  ~Timer() { Stop(); }

  // With a period, it fires again and again.
  void Start(Milliseconds delay, std::function<void()> fire, Milliseconds period = {});
  void Stop();

  struct Plan;

 private:
  CallOn thread_;
  std::shared_ptr<Plan> plan_;
};

}  // namespace Quillet
