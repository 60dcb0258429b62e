/*
 * Checks how work crosses between worker threads and the main loop. Callbacks made by Note append
 * a letter, or a question mark when they run off the main thread, so one string proves both order
 * and thread. Waiting for the workers before a Step makes sure that whatever they dispatch is
 * queued by then.
 */
#include <thread>

#include "engine/base/async/Threads.h"
#include "engine/lua/Lua.h"
#include "framework/ashgrove/threads/MessageQueue.h"
#include "framework/ashgrove/threads/ThreadManager.h"
#include "support/EngineTest.h"

namespace {

using namespace engine;
using Ashgrove::Common::MessageQueue;
using Ashgrove::Common::Controller::ThreadManager;

class ThreadBridgeTest : public EngineTest {
 protected:
  Callback<> Note(char mark) {
    return [this, mark] { Ran += MainThread::IsCurrent() ? mark : '?'; };
  }

  std::string Ran;
};

TEST_F(ThreadBridgeTest, MessagesWaitForTheQueueAndRunInOnePass) {
  std::thread([&] {
    // This message queues b behind a while the queue is being worked off, and b still runs in the
    // same Step. The null message is skipped.
    MessageQueue::Enqueue([&] { MessageQueue::Enqueue(Note('b')); });
    MessageQueue::Enqueue(nullptr);
    MessageQueue::Enqueue(Note('a'));
  }).join();
  Step();
  EXPECT_EQ(Ran, "");
  MessageQueue::I();
  Step();
  EXPECT_EQ(Ran, "ab");
}

TEST_F(ThreadBridgeTest, DispatchGoesByFramesAndGameTime) {
  ThreadManager::Dispatch(Note('d'), 0.1f);
  ThreadManager::Dispatch(Note('b'), -1);
  ThreadManager::Dispatch([&] { ThreadManager::Dispatch(Note('c')); });
  ThreadManager::Run([&] { ThreadManager::Dispatch(Note('a')); });
  Workers::WaitUntilIdle();
  Step();
  // Here a comes out ahead of b though dispatched later, and c, dispatched from within an action,
  // has to wait for the next Step.
  EXPECT_EQ(Ran, "ab");
  Step();
  EXPECT_EQ(Ran, "abc");

  // The exception is logged once and costs x, queued behind it, its run, but the delayed d still
  // comes.
  ThreadManager::Dispatch([] { throw std::runtime_error("broken"); });
  ThreadManager::Dispatch(Note('x'));
  Advance(0.2f);
  EXPECT_EQ(Ran, "abcd");
  EXPECT_EQ(Logged.TakeErrors().size(), 1u);
}

TEST_F(ThreadBridgeTest, RunKeepsItsLimitAndNeverHangs) {
  ThreadManager::maxThreads = 0;
  std::atomic<int> finished = 0;
  for (int i = 0; i < 20; ++i) {
    ThreadManager::Run([&] {
      ThreadManager::Run([&] { ++finished; });
      throw std::runtime_error("broken");
    });
    // Even with a limit of 0 an inner Run gets done while its outer action is running, and by the
    // end of round i at least i of them have finished.
    EXPECT_GE(finished, i);
  }
  Workers::WaitUntilIdle();
  EXPECT_EQ(finished, 20);
  EXPECT_EQ(std::ranges::count(Logged.TakeInfos(), "broken"), 20);
}

TEST_F(ThreadBridgeTest, AnActionWithAnOwnerRunsOnTheMainThreadWhileThatLives) {
  const Ref<SceneObject> kept = SceneObject::Create("Kept"), lost = SceneObject::Create("Lost");
  ThreadManager::Run({kept.Get(), Note('a')});
  ThreadManager::Run({lost.Get(), Note('b')});
  // Destroyed before the Step in which owned actions run, so b is dropped.
  lost->DestroyNow();
  Workers::WaitUntilIdle();
  Step();
  EXPECT_EQ(Ran, "a");
}

TEST_F(ThreadBridgeTest, AScriptsFunctionStaysOnTheMainThread) {
  Lua::Globals().Set("note", Note('a'));
  Lua::Run("Types.ThreadManager.Run(function() error('broken') end) Types.ThreadManager.Run(function() note() end)",
           "t");
  Workers::WaitUntilIdle();
  // The workers are idle, yet the script's functions still wait for a Step. The error in the first
  // does not keep the second from running.
  EXPECT_EQ(Ran, "");
  Step();
  EXPECT_EQ(Ran, "a");
}

}  // namespace
