#include "net/protocol/transport/io/IoThread.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/async/Threads.h"
#include "engine/scene/Application.h"
#include "net/protocol/transport/io/Stream.h"

namespace asio = boost::asio;

namespace Quillet::IoThread {
namespace {

struct Service {
  asio::io_context Context{1};
  asio::executor_work_guard<asio::io_context::executor_type> Busy = asio::make_work_guard(Context);
  asio::steady_timer Alarm{Context};
  std::mutex Starting;
  std::thread Thread;
};

// Never destroyed: a socket may outlive the engine, but not its context.
Service& TheService() {
  static Service& service = *new Service;
  return service;
}

constinit std::atomic<bool> running = false;

void Serve() {
  while (!engine::Guard([] { Context().run(); }, "on the I/O thread")) {
  }
}

void EnsureRunning() {
  const std::lock_guard lock(TheService().Starting);
  if (running) return;
  TheService().Thread = std::thread(&Serve);
  running = true;
}

}  // namespace

void Post(std::function<void()> call) {
  if (!running) EnsureRunning();
  asio::post(Context(), std::move(call));
}

asio::io_context& Context() { return TheService().Context; }

void SetAlarm(std::chrono::nanoseconds delay, void (*ring)()) {
  TheService().Alarm.expires_after(delay);
  TheService().Alarm.async_wait([ring](boost::system::error_code cancelled) {
    if (!cancelled) ring();
  });
}

AT_STAGE(StopIoThread, engine::Stage::EngineShutdown) {
  if (!running) return;
  Post([] { Context().stop(); });
  TheService().Thread.join();
  // What is still under way fails now, and so lets go of its memory.
  Context().restart();
  do Stream::CloseAll();
  while (Context().poll() > 0);
  engine::MainThread::Discard();  // those who would have heard of it are gone
  running = false;
}

}  // namespace Quillet::IoThread
