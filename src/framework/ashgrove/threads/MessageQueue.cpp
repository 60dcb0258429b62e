/*
 * Holds a queue of actions that any thread may fill, and runs them one by one in the order they
 * came.
 */
#include "framework/ashgrove/threads/MessageQueue.h"

#include <list>

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ashgrove::Common {
namespace {

std::mutex mutex;
std::list<Callback<>> messages;

// The lock is released before the caller runs or drops the action. An action can therefore enqueue
// another without blocking on the mutex.
std::optional<Callback<>> TakeFirst() {
  const std::lock_guard lock(mutex);
  if (messages.empty()) return std::nullopt;
  Callback<> first = std::move(messages.front());
  messages.pop_front();
  return first;
}

}  // namespace

AT_STAGE(DropQueuedMessages, Stage::Shutdown) {
  while (TakeFirst()) continue;
}

void MessageQueue::Enqueue(Callback<> action) {
  const std::lock_guard lock(mutex);
  messages.push_back(std::move(action));
}

void MessageQueue::Dequeue() {
  while (const std::optional<Callback<>> action = TakeFirst()) (*action)();
}

DESCRIBE(MessageQueue) { type.Methods<&MessageQueue::Enqueue, &MessageQueue::Dequeue>(); }

}  // namespace Ashgrove::Common
