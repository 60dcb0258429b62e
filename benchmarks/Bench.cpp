#include "Bench.h"

#include <malloc.h>
#include <sched.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <map>
#include <numeric>

#include "engine/base/Log.h"
#include "engine/base/system/FreedMemory.h"

namespace bench {
namespace {

constexpr int LeastRounds = 7;
constexpr double LeastSeconds = 1;
constexpr double RoundSeconds = 0.002;
constexpr double SecondsOnAProcessor = 0.05;
constexpr int Frames = 200;
constexpr size_t MostCache = 64 << 20;  // that one processor has to itself, or shares with few

bool allHeld = true;

std::map<std::string, void (*)()>& Benchmarks() {
  static std::map<std::string, void (*)()> benchmarks;
  return benchmarks;
}

double Now(Counts counts) {
  if (counts == Counts::ProcessorTime) return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

double Round(const Contender& contender, int runs, Counts counts) {
  const double start = Now(counts);
  double tidying = 0;
  for (int i = 0; i < runs; ++i) {
    contender.Run();
    if (!contender.Tidy) continue;
    const double pause = Now(counts);
    contender.Tidy();
    tidying += Now(counts) - pause;
  }
  return (Now(counts) - start - tidying) / runs;
}

int RunsPerRound(const Contender& contender, Counts counts) {
  int runs = 1;
  while (Round(contender, runs, counts) * runs < RoundSeconds) runs *= 2;
  return runs;
}

// Moves this thread to the next processor that it may use, and lets it go there. Neighbours that the system does not
// show weigh on some of a virtual machine's processors and not on others.
void ChangeProcessor() {
  cpu_set_t allowed{}, next{};
  sched_getaffinity(0, sizeof allowed, &allowed);
  int processor = sched_getcpu();
  do processor = (processor + 1) % CPU_SETSIZE;
  while (!CPU_ISSET(processor, &allowed));
  CPU_SET(processor, &next);
  sched_setaffinity(0, sizeof next, &next);
  sched_setaffinity(0, sizeof allowed, &allowed);
}

void SweepCaches(std::vector<char>& dust) {
  constexpr size_t Line = 64;
  for (size_t i = 0; i < dust.size(); i += Line) ++dust[i];
  DoNotOptimize(dust.front());
}

// Without the dearest and the cheapest tenth, which neighbours may cause.
double Mean(std::vector<double> values) {
  std::ranges::sort(values);
  const ptrdiff_t tenth = std::ssize(values) / 10;
  return std::accumulate(values.begin() + tenth, values.end() - tenth, 0.0) / (values.size() - 2 * tenth);
}

std::string Figure(double value, std::string_view unit) {
  if (unit != "s") return engine::Format("{0:0.##} {1}", value, unit);
  for (const char* name : {"s", "ms", "us"}) {
    if (std::abs(value) >= 1) return engine::Format("{0:F2} {1}", value, name);
    value *= 1000;
  }
  return engine::Format("{0:F2} ns", value);
}

}  // namespace

Registration::Registration(const char* name, void (*run)()) { Benchmarks().emplace(name, run); }

std::pair<double, double> Measure(const Contender& ours, const Contender& yardstick, Counts counts) {
  const int ourRuns = RunsPerRound(ours, counts);
  const int theirRuns = RunsPerRound(yardstick, counts);
  std::pair<double, double> best(INFINITY, INFINITY);
  const double start = Now(Counts::TimePassed);
  double moved = start;
  for (int round = 0; round < LeastRounds || Now(Counts::TimePassed) - start < LeastSeconds; ++round) {
    if (const double now = Now(Counts::TimePassed); now - moved > SecondsOnAProcessor) {
      ChangeProcessor();
      moved = now;
    }
    best.first = std::min(best.first, Round(ours, ourRuns, counts));
    best.second = std::min(best.second, Round(yardstick, theirRuns, counts));
  }
  return best;
}

std::pair<double, double> MeasureFrames(const std::function<void()>& ours, const std::function<void()>& yardstick) {
  std::vector<double> ourTimes, theirTimes;
  std::vector<char> dust(MostCache);
  for (int frame = 0; frame < Frames; ++frame) {
    for (const auto& [run, times] : {std::pair(&ours, &ourTimes), {&yardstick, &theirTimes}}) {
      SweepCaches(dust);
      times->push_back(Round({*run}, 1, Counts::ProcessorTime));
    }
    ChangeProcessor();
  }
  return {Mean(ourTimes), Mean(theirTimes)};
}

void Report(std::string_view what, double ours, std::string_view yardstickName, double yardstick, Limit limit,
            std::string_view unit) {
  const double ratio = ours / yardstick;
  const bool held = ratio <= limit.Ratio;
  allHeld = allHeld && held;
  std::puts(engine::Format("{0,-52} {1,11}   {2,-30} {3,11}   ratio {4,6:F3}   limit {5,6:F3}   {6}", what,
                           Figure(ours, unit), yardstickName, Figure(yardstick, unit), ratio, limit.Ratio,
                           held ? "ok" : "NOT HELD")
                .c_str());
  std::fflush(stdout);
}

}  // namespace bench

int main(int count, char** words) {
  engine::KeepFreedMemory();  // as the game does
  // A benchmark that logs an error has not measured what it says.
  engine::Log::SetConsole(false);
  engine::Log::AddReceiver([](const engine::LogEntry& entry) {
    if (entry.Level < engine::LogLevel::Error) return;
    std::fprintf(stderr, "[error] %s\n", entry.Text.c_str());
    bench::allHeld = false;
  });

  bool any = false;
  for (const auto& [name, run] : bench::Benchmarks()) {
    if (count > 1 && name.find(words[1]) == std::string::npos) continue;
    any = true;
    engine::Guard(run);
    // The system goes through the memory that a process holds now and then, and counts that as the process's own time.
    // So an idle one would pay for what this benchmark has freed.
    malloc_trim(0);
  }
  if (!any) std::fputs("No benchmark has that in its name.\n", stderr);
  return any && bench::allHeld ? 0 : 1;
}
