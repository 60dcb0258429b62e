/*
 * Lets a frame wait in real time for work that holds the clock, without moving game time. Settle
 * turns between draining the main thread's calls and short sleeps, SettleFrame picks its time
 * limit by how the previous frame's wait ended, and Stop restores the starting values. Only the
 * waiting flag is atomic, as other threads may set it.
 */
#include "engine/scene/loop/FastClock.h"

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/async/ClockHold.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Clock.h"

namespace engine::FastClock {
namespace {

using Steady = std::chrono::steady_clock;

constexpr std::chrono::duration<float> Patience{5};
constexpr std::chrono::microseconds Glance{50};

bool isOn = false;
bool isOutOfPatience = false;
std::atomic<bool> isWaiting = true;
float nextFrameTime = FrameTime;

}  // namespace

void Start() {
  isOn = true;
  Clock::Set(DateTime::UtcNow());
}

bool IsOn() { return isOn; }
void SetWaiting(bool waits) { isWaiting = waits; }
void SetFrameTime(float seconds) { nextFrameTime = seconds; }
float NextFrameTime() { return nextFrameTime; }

bool Settle(std::chrono::duration<float> longest) {
  for (const auto start = Steady::now(); Steady::now() - start < longest;) {
    // Asked first: what a job posted before it let go is then found by the drain.
    const bool isHeld = isWaiting && ClockHold::AnyExists();
    if (MainThread::Drain()) continue;
    if (!isHeld) return true;
    std::this_thread::sleep_for(Glance);
  }
  return false;
}

void SettleFrame() {
  constexpr std::chrono::duration<float> OneFrame(FrameTime);
  // After one wait of 5 s has run out, later frames get 1/60 s each until one settles in time.
  isOutOfPatience = !Settle(isOutOfPatience ? OneFrame : Patience);
}

void Stop() {
  isOn = isOutOfPatience = false;
  isWaiting = true;
  nextFrameTime = FrameTime;
}

}  // namespace engine::FastClock
