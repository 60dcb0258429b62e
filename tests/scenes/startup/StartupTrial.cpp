#include <thread>

#include "app/GameStart.h"
#include "engine/base/system/Files.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Waits.h"
#include "framework/core/EventManager.h"
#include "framework/game/log/LogRecorder.h"
#include "framework/game/time/GameSpeed.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

struct StartupTrialEvent : GameEvent {
  int Sender = 0;
  int Number = 0;

  DESCRIBED(StartupTrialEvent)
};

// Tries the services that the start-up has brought up, and prints what it sees.
class StartupTrial : public Component {
 protected:
  void OnStart() override { StartRoutine(Run()); }

 private:
  static constexpr int eventsPerThread = 100;

  Routine Run() {
    const Task<bool> start = GameStart::Run();
    if (!co_await start) co_return;
    co_await TryEvents();
    co_await TryTimer();
    TryErrorLog();
  }

  Task<> TryEvents() {
    EventManager::AddListener(On<&StartupTrial::OnEvent>(this));
    const std::jthread first(Send, 0), second(Send, 1);
    while (received_[0] + received_[1] < 2 * eventsPerThread) co_await NextFrame();
    Log::Info("Events: {0} and {1} from two threads arrived in {2} frames, {3} out of order, {4} off the main thread",
              received_[0], received_[1], frames_, outOfOrder_, offThread_);
  }

  static void Send(int sender) {
    StartupTrialEvent event;
    event.Sender = sender;
    for (; event.Number < eventsPerThread; ++event.Number) {
      EventManager::QueueEvent(event);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
  }

  void OnEvent(const StartupTrialEvent& event) {
    outOfOrder_ += event.Number != received_[event.Sender]++;
    offThread_ += std::this_thread::get_id() != mainThread_;
    frames_ += std::exchange(lastFrame_, Time::FrameCount()) != Time::FrameCount();
  }

  Task<> TryTimer() {
    constexpr float delay = 0.3f, pause = 0.6f;
    const auto start = std::chrono::steady_clock::now();
    GameHelper::Wait(delay, {this, [this] { fired_ = true; }});
    GameHelper::GamePause();
    co_await RealSeconds(pause);
    const bool firedInPause = fired_;
    GameHelper::GameResume();
    while (!fired_) co_await NextFrame();
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
    Log::Info("Timer: one of {0} s {1} a pause of {2} s, and had fired after {3:F2} s", delay,
              firedInPause ? "ran on in" : "stood still for", pause, passed.count());
  }

  static void TryErrorLog() {
    const std::string error = "An error on purpose, " + Random::NewGuid();
    Log::Error(error);
    for (const auto& file : std::filesystem::directory_iterator(LogRecorder::Instance()->LogPath())) {
      if (Files::Read(file).find(error) != std::string::npos) Log::Info("Log: it stands in {0}", file.path().string());
    }
  }

  const std::thread::id mainThread_ = std::this_thread::get_id();
  int received_[2] = {};
  int outOfOrder_ = 0, offThread_ = 0, frames_ = 0;
  int lastFrame_ = -1;
  bool fired_ = false;

  DESCRIBED(StartupTrial)
};

DESCRIBE(StartupTrialEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(StartupTrial) { type.Inherits<Component>(); }
