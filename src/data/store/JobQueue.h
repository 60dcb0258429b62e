#pragma once
#include <deque>
#include <future>

#include "engine/base/async/Threads.h"

namespace Ashgrove::Data::Core {

// Background work on one file: the jobs run one at a time and in their order, so an older save never lands last.
class JobQueue {
 public:
  // As engine::InBackground.
  template <class F, class R = std::invoke_result_t<F&>>
  engine::Task<R> Run(F work) {
    const auto job = std::make_shared<std::packaged_task<R()>>(std::move(work));
    waiting_->Add([job = job.get()] { (*job)(); });
    return engine::InBackground([waiting = waiting_, job] {
      waiting->RunAll();
      return job->get_future().get();
    });
  }

 private:
  class Waiting {
   public:
    void Add(std::function<void()> job);
    void RunAll();

   private:
    std::function<void()> Take();

    std::mutex listing_, running_;
    std::deque<std::function<void()>> jobs_;
  };

  std::shared_ptr<Waiting> waiting_ = std::make_shared<Waiting>();
};

}  // namespace Ashgrove::Data::Core
