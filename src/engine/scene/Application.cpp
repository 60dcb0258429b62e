#include "engine/scene/Application.h"

#include <atomic>
#include <thread>

#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/loop/FastClock.h"
#include "engine/scene/loop/FramePace.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace {

// A slow machine plays slowly and right: in a longer frame shots would pass through walls, and fixed steps that take
// longer than they last would pile up.
constexpr float LongestFrame = 1.0f / 15;

constinit const detail::StageHook* lastHook = nullptr;
constinit std::atomic<bool> quitting = false;
constinit bool isPaused = false;

void RunStage(Stage stage) {
  std::vector<const detail::StageHook*> hooks;
  for (const auto* hook = lastHook; hook; hook = hook->Next) {
    if (hook->When == stage) hooks.insert(hooks.begin(), hook);
  }
  std::ranges::stable_sort(hooks, {}, &detail::StageHook::Order);
  for (const auto* hook : hooks) Guard(hook->Run);
}

template <class... Parameters>
void NotifyActiveObjects(void (Component::*hook)(Parameters...), Parameters... arguments) {
  for (const Ref<Transform>& transform : Scenes::FindAll<Transform>()) {
    if (transform) transform->Owner().Notify(hook, arguments...);
  }
}

// Lets running jobs end and drops all that waits for them.
void EndTasks() {
  detail::TaskCore::AbandonAll();
  do Workers::WaitUntilIdle();
  while (MainThread::Discard());
}

}  // namespace

detail::StageHook::StageHook(void (*run)(), Stage stage, int order)
    : Run(run), When(stage), Order(order), Next(std::exchange(lastHook, this)) {}

namespace Application {

ApplicationSettings& Settings() {
  static auto& settings = *new ApplicationSettings;
  return settings;
}

std::filesystem::path ProgramFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path(); }

void Start(ApplicationSettings settings, Stage last) {
  detail::LoadTypes();
  Settings() = std::move(settings);
  quitting = isPaused = false;
  for (const Stage stage : {Stage::Engine, Stage::CodeLoaded, Stage::BeforeFirstScene}) {
    if (stage <= last) RunStage(stage);
  }
}

FrameStatistics Run(double seconds) {
  using Steady = std::chrono::steady_clock;
  using Span = std::chrono::duration<double>;

  FrameStatistics statistics;
  Steady::time_point last = Steady::now();
  FramePace pace(last);
  for (double played = 0; !quitting && played < seconds;) {
    const Steady::time_point now = Steady::now();
    const double passed = FastClock::IsOn() ? FastClock::NextFrameTime() : Span(now - last).count();
    Loop::Step(static_cast<float>(passed), LongestFrame);
    played += passed;
    last = now;

    const Steady::time_point end = Steady::now();
    const double milliseconds = Span(end - now).count() * 1000;
    statistics.MeanMilliseconds += (milliseconds - statistics.MeanMilliseconds) / ++statistics.Frames;
    statistics.WorstMilliseconds = std::max(statistics.WorstMilliseconds, milliseconds);
    if (!FastClock::IsOn()) std::this_thread::sleep_until(pace.Next(end, Settings().TargetFrameRate));
  }
  return statistics;
}

void Shutdown() {
  quitting = true;
  NotifyActiveObjects(&Component::OnApplicationQuit);
  if (const auto listeners = std::exchange(Quitting(), {}).Snapshot()) {
    for (const Callback<>& listener : *listeners) Guard(listener);
  }
  Scenes::CloseAll();
  Workers::WaitUntilIdle();
  RunStage(Stage::Shutdown);
  EndTasks();
  Scenes::CloseAll();
  RunStage(Stage::EngineShutdown);
  Loop::Reset();
  Object::CollectRetired();
}

void Quit() { quitting = true; }
bool IsQuitting() { return quitting; }

Signal<>& Quitting() {
  static auto& signal = *new Signal<>;
  return signal;
}

void SetPaused(bool paused) {
  isPaused = paused;
  NotifyActiveObjects(&Component::OnApplicationPause, paused);
}

static bool IsPaused() { return isPaused; }  // for scripts

}  // namespace Application

DESCRIBE_NAMESPACE(engine::Application) {
  type.Methods<&Application::Quit, &Application::IsQuitting, &Application::IsPaused>();
}

}  // namespace engine
