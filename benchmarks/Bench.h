#pragma once
// A benchmark sets our code against a yardstick in the same run, and holds the ratio to a limit.
#include <benchmark/benchmark.h>

#include <functional>
#include <string>

namespace bench {

using benchmark::DoNotOptimize;

// Of our figure divided by the yardstick's.
struct Limit {
  double Ratio;
};
inline Limit AtMost(double times) { return {times}; }
inline Limit FasterBy(double times) { return {1 / times}; }

struct Contender {
  std::function<void()> Run;
  std::function<void()> Tidy = nullptr;  // after each Run, outside the measured time
};

// Processor time leaves out the waits for a disk or for another thread to begin, which other work on the machine draws
// out by chance.
enum class Counts { TimePassed, ProcessorTime };

// Seconds for one Run of each. They take turns on all processors, and each one's best round counts, so that other work
// on the machine falls on both or on neither.
std::pair<double, double> Measure(const Contender& ours, const Contender& yardstick,
                                  Counts counts = Counts::TimePassed);

// The same in processor time for frames that go through megabytes. How much of them a shared cache keeps until the next
// frame depends on the processor and on its neighbours, and whoever needs more memory would suffer alone. So each frame
// begins with caches that hold nothing of it. The mean counts, without the dearest and the cheapest tenth.
std::pair<double, double> MeasureFrames(const std::function<void()>& ours, const std::function<void()>& yardstick);

// Prints one line. `unit` "s" is shown in the fitting fraction of a second.
void Report(std::string_view what, double ours, std::string_view yardstickName, double yardstick, Limit limit,
            std::string_view unit = "s");

inline void Compare(std::string_view what, const Contender& ours, std::string_view yardstickName,
                    const Contender& yardstick, Limit limit, Counts counts = Counts::TimePassed) {
  const auto [ourTime, theirTime] = Measure(ours, yardstick, counts);
  Report(what, ourTime, yardstickName, theirTime, limit);
}

struct Registration {
  Registration(const char* name, void (*run)());
};

}  // namespace bench

#define BENCH(Name)                                                           \
  static void Bench##Name();                                                  \
  static const bench::Registration registrationOf##Name(#Name, &Bench##Name); \
  static void Bench##Name()
