#pragma once
// The one thread that serves all sockets and timers. It starts when it is first needed and ends with the engine.
#include <chrono>
#include <functional>

namespace boost::asio {
class io_context;
}

namespace Quillet::IoThread {

// From any thread; calls are made in the order they were posted. An exception in one is logged. Throws
// std::system_error, and posts nothing, while the system has no room for the thread.
void Post(std::function<void()> call);

// The rest is for the I/O thread itself.

boost::asio::io_context& Context();
// The one alarm that all Timers share. Setting it replaces the earlier one.
void SetAlarm(std::chrono::nanoseconds delay, void (*ring)());

}  // namespace Quillet::IoThread
