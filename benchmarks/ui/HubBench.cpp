#include <cstdlib>
#include <ctime>
#include <new>

#include "Bench.h"
#include "engine/ui/layout/Layout.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/connection/BehaviorPointMGR.h"
#include "support/HomeRoad.h"
#include "support/Sandbox.h"
#include "ui/screens/hub/UIMainCtrl.h"

using namespace engine;

namespace {

thread_local int64_t allocations = 0;

// Of all threads, the local server's too.
double ProcessorSeconds() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

struct Work {
  double Arrangements, Allocations;
};

Work WorkIn(const std::function<void()>& frames) {
  const int64_t arranged = Layout::ArrangeCount(), allocated = allocations;
  frames();
  return {static_cast<double>(Layout::ArrangeCount() - arranged), static_cast<double>(allocations - allocated)};
}

}  // namespace

[[gnu::noinline]] void* operator new(size_t size) {
  ++allocations;
  void* memory = std::malloc(size);
  return memory ? memory : throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

BENCH(HubAtRest) {
  const LogCapture log;
  const Sandbox app(Stage::BeforeFirstScene);
  const Ref<UIMainCtrl> hub = HomeRoad::GoHome();
  // The boot's last act is to send its usage points.
  const auto& points = BehaviorPointMGR::Instance();
  HomeRoad::PlayUntil([&] { return points->BehaviorPointQueue.empty() && !points->IsPostLock; });
  Sandbox::Advance(2);

  std::vector<Work> frames(500);
  for (Work& frame : frames) frame = WorkIn([] { Sandbox::Step(); });
  const Work turn = WorkIn([&] {
    hub->TurnPage(MainUIPage::Sign);
    Sandbox::Advance(1);
  });
  const auto countOf = [&](double Work::*kind) { return 1.0 * frames.size() - std::ranges::count(frames, 0, kind); };
  bench::Report("Of 500 frames of the hub at rest, those with layout", countOf(&Work::Arrangements),
                "steps of a page's turn", turn.Arrangements, bench::AtMost(0), "");
  bench::Report("Of 500 frames of the hub at rest, those that allocate", countOf(&Work::Allocations),
                "allocations of a page's turn", turn.Allocations, bench::AtMost(0), "");
}

// Nothing is drawn, so pictures are not painted either.
BENCH(Boot) {
  const LogCapture log;
  std::optional<Sandbox> app;
  const auto until = [](auto done) { return [done] { HomeRoad::PlayUntil(done); }; };
  const std::pair<const char*, std::function<void()>> steps[] = {
      {"the engine", [&] { app.emplace(Stage::BeforeFirstScene); }},
      {"the local server and the start scene", [] { HomeRoad::Launch(); }},
      {"version, configuration, tables and models",
       [] {
         HomeRoad::PressStart();
         HomeRoad::PlayUntil([] { return PlayerModel::LocalRecord() != nullptr; });
       }},
      {"the scripts and the login", until([] { return PlayerModel::ServerRecord() != nullptr; })},
      {"the home scene", [] { HomeRoad::AwaitHub(); }}};

  double total = 0;
  for (const auto& [what, step] : steps) {
    const double before = ProcessorSeconds();
    step();
    const double spent = ProcessorSeconds() - before;
    total += spent;
    std::puts(Format("Processor time of the boot: {0,-44} {1,7:F1} ms", what, spent * 1000).c_str());
  }
  std::puts(Format("Processor time from the start to the hub: {0:F1} ms", total * 1000).c_str());
}
