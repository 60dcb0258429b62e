#include <pthread.h>

#include <atomic>

#include "engine/base/async/Threads.h"
#include "engine/base/text/Text.h"
#include "net/protocol/transport/Http.h"
#include "server/wire/ServerWire.h"
#include "support/EngineTest.h"

namespace {

// While one lives, the system has no room for a further thread, as at a user's limit.
class ThreadLimit {
 public:
  ThreadLimit() {
    pthread_getattr_default_np(&usual_);
    pthread_attr_t greedy;
    pthread_attr_init(&greedy);
    pthread_attr_setstacksize(&greedy, size_t{1} << 46);
    pthread_setattr_default_np(&greedy);
    pthread_attr_destroy(&greedy);
  }
  ThreadLimit(const ThreadLimit&) = delete;
  ~ThreadLimit() {
    pthread_setattr_default_np(&usual_);
    pthread_attr_destroy(&usual_);
  }

 private:
  pthread_attr_t usual_;
};

using ThreadLimitTest = EngineTest;

TEST_F(ThreadLimitTest, TheWorkIsDoneByTheThreadsThatThereAre) {
  const auto work = [] {
    const ThreadLimit limit;
    std::atomic<int> done = 0;
    engine::Workers::Run([&] { ++done; });
    engine::Workers::RunAll(8, [&](size_t) { ++done; });
    engine::Workers::WaitUntilIdle();
    return done.load();
  };
  EXPECT_EQ(work(), 9);
  engine::Workers::Run([] {});  // starts the first worker
  EXPECT_EQ(work(), 9);
}

TEST_F(ThreadLimitTest, AServerOrACallThatFindsNoneFailsAndMayBeTriedAgain) {
  const ServerWire::Listener parrot{.Get = [](std::string_view target) { return HttpAnswer{std::string(target)}; }};
  const ServerWire wire(parrot, {});
  const std::string url = engine::Format("http://127.0.0.1:{0}/here", wire.WebPort());
  const std::string named = engine::Text::Replace(url, "127.0.0.1", "localhost");
  {
    const ThreadLimit limit;
    EXPECT_THROW(ServerWire(parrot, {}), std::system_error);
    EXPECT_THROW(Await(Quillet::Http::Get(url)), Quillet::HttpError);
  }
  EXPECT_EQ(Await(Quillet::Http::Get(url)).Body, "/here");
  {
    const ThreadLimit limit;
    EXPECT_THROW(Await(Quillet::Http::Get(named)), Quillet::HttpError);
  }
  EXPECT_EQ(Await(Quillet::Http::Get(named)).Body, "/here");
}

}  // namespace
