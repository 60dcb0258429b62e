#include "data/store/JobQueue.h"

namespace Ashgrove::Data::Core {

void JobQueue::Waiting::Add(std::function<void()> job) {
  const std::lock_guard lock(listing_);
  jobs_.push_back(std::move(job));
}

std::function<void()> JobQueue::Waiting::Take() {
  const std::lock_guard lock(listing_);
  if (jobs_.empty()) return nullptr;
  std::function<void()> job = std::move(jobs_.front());
  jobs_.pop_front();
  return job;
}

void JobQueue::Waiting::RunAll() {
  const std::lock_guard lock(running_);
  while (const std::function<void()> job = Take()) job();
}

}  // namespace Ashgrove::Data::Core
