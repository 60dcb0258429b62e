#pragma once
#include <functional>

#include "engine/base/async/Task.h"

namespace engine {

namespace MainThread {

bool IsCurrent();
// From any thread. The call is made in the next frame, or in this one when its tasks have not had their turn yet.
void Post(std::function<void()> call);
// Makes the calls that are waiting now, or drops them. False when there were none.
bool Drain();
bool Discard();

}  // namespace MainThread

// A bounded pool. A job must not wait for another job or for the main thread.
namespace Workers {

size_t Count();
// From any thread. An exception in the job is logged. It holds the fast clock. Where the system has no room for even
// one worker, the job is done before this returns.
void Run(std::function<void()> job);
// Calls `job(0)` to `job(count - 1)` side by side, on this thread too, and returns when all have. Throws the exception
// of the lowest index that had one.
void RunAll(size_t count, const std::function<void(size_t)>& job);
// Returns when no job is waiting or running.
void WaitUntilIdle();

}  // namespace Workers

// Runs `work` on a worker; its result or exception comes back on the main thread, where `work` is also destroyed.
template <class F, class R = std::invoke_result_t<F&>>
Task<R> InBackground(F work) {
  struct Job {
    F Work;
    TaskSource<R> Source;
    std::optional<std::conditional_t<std::is_void_v<R>, std::monostate, R>> Result;
    std::exception_ptr Error;
  };
  auto job = std::make_shared<Job>(std::move(work));
  Task<R> task = job->Source.GetTask();
  Workers::Run([job = std::move(job)]() mutable {
    try {
      if constexpr (std::is_void_v<R>) {
        job->Work();
        job->Result.emplace();
      } else {
        job->Result.emplace(job->Work());
      }
    } catch (...) {
      job->Error = std::current_exception();
    }
    MainThread::Post([job = std::move(job)] {
      job->Error ? job->Source.SetError(job->Error) : job->Source.SetResult(std::move(*job->Result));
    });
  });
  return task;
}

}  // namespace engine
