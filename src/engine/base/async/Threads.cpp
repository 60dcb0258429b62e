#include "engine/base/async/Threads.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <latch>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/async/ClockHold.h"
#include "engine/base/async/WorkerPriority.h"

namespace engine {
namespace {

const std::thread::id mainThread = std::this_thread::get_id();

struct Mailbox {
  std::mutex Mutex;
  std::vector<std::function<void()>> Calls;
};

// Never destroyed: other threads may post while the program ends.
Mailbox& TheMailbox() {
  static Mailbox& mailbox = *new Mailbox;
  return mailbox;
}

std::vector<std::function<void()>> TakeCalls() {
  const std::lock_guard lock(TheMailbox().Mutex);
  return std::exchange(TheMailbox().Calls, {});
}

// Threads are started as jobs need them. Where the system has no room for one more, those that there are do the work,
// the caller's own if need be.
class Pool {
 public:
  ~Pool() {
    {
      const std::lock_guard lock(mutex_);
      closing_ = true;
    }
    work_.notify_all();
    for (std::thread& thread : threads_) thread.join();
  }

  void Run(std::function<void()> job) {
    std::unique_lock lock(mutex_);
    if (unfinished_ >= threads_.size() && threads_.size() < Workers::Count()) AddThread();
    if (threads_.empty()) {
      lock.unlock();
      Guard(job, JobName);
      return;
    }
    jobs_.push_back(std::move(job));
    if (!hold_) hold_.emplace();
    ++unfinished_;
    work_.notify_one();
  }

  void Limit(size_t busy) {
    const std::lock_guard lock(mutex_);
    mostBusy_ = busy;
    work_.notify_all();
  }

  void WaitUntilIdle() {
    std::unique_lock lock(mutex_);
    idle_.wait(lock, [this] { return unfinished_ == 0; });
  }

 private:
  static constexpr const char* JobName = "in a worker's job";

  void AddThread() {
    try {
      threads_.emplace_back(&Pool::Serve, this);
    } catch (const std::system_error&) {
    }
  }

  void Serve() {
    std::unique_lock lock(mutex_);
    for (;;) {
      work_.wait(lock, [this] { return closing_ || (!jobs_.empty() && unfinished_ - jobs_.size() < mostBusy_); });
      if (jobs_.empty()) return;
      std::function<void()> job = std::move(jobs_.front());
      jobs_.pop_front();
      lock.unlock();
      Guard(job, JobName);
      job = nullptr;
      lock.lock();
      if (--unfinished_ > 0) continue;
      hold_.reset();
      idle_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable work_, idle_;
  std::deque<std::function<void()>> jobs_;
  std::vector<std::thread> threads_;
  size_t unfinished_ = 0;
  size_t mostBusy_ = Workers::Count();
  std::optional<ClockHold> hold_;  // while any is unfinished
  bool closing_ = false;
};

Pool& ThePool() {
  static Pool pool;
  return pool;
}

}  // namespace

bool MainThread::IsCurrent() { return std::this_thread::get_id() == mainThread; }

void MainThread::Post(std::function<void()> call) {
  const std::lock_guard lock(TheMailbox().Mutex);
  TheMailbox().Calls.push_back(std::move(call));
}

bool MainThread::Drain() {
  std::vector<std::function<void()>> calls = TakeCalls();
  for (auto& call : calls) Guard(std::exchange(call, nullptr));
  return !calls.empty();
}

bool MainThread::Discard() { return !TakeCalls().empty(); }

size_t Workers::Count() {
  static const size_t count = std::clamp<size_t>(std::thread::hardware_concurrency(), 2, 16);
  return count;
}

void Workers::SetPriority(int priority) {
  ThePool().Limit(std::max<size_t>(Count() * std::clamp(priority, 0, HighestPriority) / HighestPriority, 1));
}

void Workers::Run(std::function<void()> job) { ThePool().Run(std::move(job)); }

void Workers::RunAll(size_t count, const std::function<void(size_t)>& job) {
  // Shared, because a worker may get its turn only after all is done.
  struct Batch {
    explicit Batch(size_t count) : Errors(count), Left(static_cast<ptrdiff_t>(count)) {}
    std::vector<std::exception_ptr> Errors;
    std::latch Left;
    std::atomic<size_t> Next = 0;
  };
  const auto batch = std::make_shared<Batch>(count);
  const auto serve = [batch, count, &job] {
    for (size_t index; (index = batch->Next++) < count; batch->Left.count_down()) {
      try {
        job(index);
      } catch (...) {
        batch->Errors[index] = std::current_exception();
      }
    }
  };
  for (size_t i = 1; i < std::min(count, Count()); ++i) Run(serve);
  serve();
  batch->Left.wait();
  // Taken out, so that they end here and not with a worker's late hold on the batch.
  for (const std::exception_ptr& error : std::exchange(batch->Errors, {})) {
    if (error) std::rethrow_exception(error);
  }
}

void Workers::WaitUntilIdle() { ThePool().WaitUntilIdle(); }

}  // namespace engine
