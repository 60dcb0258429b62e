#include "engine/host/Profiler.h"

#include <chrono>

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace {

using RealClock = std::chrono::steady_clock;

struct State {
  std::vector<ProfilerSample> Samples;
  size_t Tagged = 0;
  std::optional<size_t> Running;  // the sample that this frame counts for
  RealClock::time_point FrameStart;
};
State& state = *new State;

void BeginFrame() {
  if (state.Samples.empty()) return;
  state.Running = state.Tagged;
  state.FrameStart = RealClock::now();
}

void EndFrame() {
  if (!state.Running) return;
  const double work = std::chrono::duration<double, std::milli>(RealClock::now() - state.FrameStart).count();
  ProfilerSample& sample = state.Samples[*state.Running];
  ++sample.Frames;
  sample.TotalMilliseconds += work;
  sample.WorstMilliseconds = std::max(sample.WorstMilliseconds, work);
}

}  // namespace

void Profiler::Tag(const std::string& name) {
  state.Tagged = std::ranges::find(state.Samples, name, &ProfilerSample::Name) - state.Samples.begin();
  if (state.Tagged == state.Samples.size()) state.Samples.push_back({name});
}

std::vector<ProfilerSample> Profiler::Samples() { return state.Samples; }

AT_STAGE(StartProfiler, Stage::Engine) {
  Loop::Add(Loop::Phase::Input, &BeginFrame, INT32_MIN);
  Loop::Add(Loop::Phase::Draw, &EndFrame, INT32_MAX);
}

AT_STAGE(ReportSamples, Stage::EngineShutdown) {
  for (const ProfilerSample& sample : std::exchange(state, {}).Samples) {
    Log::Info("Sample {0}: {1} frames, mean {2:F3} ms, worst {3:F3} ms", sample.Name, sample.Frames,
              sample.TotalMilliseconds / std::max(sample.Frames, 1), sample.WorstMilliseconds);
  }
}

DESCRIBE(ProfilerSample) {
  using T = ProfilerSample;
  type.Fields<&T::Name, &T::Frames, &T::TotalMilliseconds, &T::WorstMilliseconds>();
}

DESCRIBE_NAMESPACE(engine::Profiler) { type.Methods<&Profiler::Tag, &Profiler::Samples>(); }

}  // namespace engine
