#pragma once

// Game time, in seconds. It moves only when the loop steps.
namespace engine::Time {

inline constexpr float FixedStep = 0.02f;

// Scaled time since the start, and its share of this frame. Inside a fixed step both belong to that step.
float Now();
float Delta();
// Delta, averaged over the last frames.
float SmoothDelta();
// The same two, whatever the scale is.
float RealNow();
float RealDelta();

// At 0, frames go on while fixed steps and game-time waits stand still. A negative scale is refused.
float Scale();
void SetScale(float scale);

// Counts from 1; 0 before the first frame.
int FrameCount();
bool InFixedStep();

}  // namespace engine::Time

namespace engine::detail {

// Sums are doubles, so that a long session keeps its precision.
struct GameClock {
  // Lets 0.02 + 0.02 + 0.02 + 0.02 + 0.02 reach 0.1.
  static constexpr double Tolerance = 1e-5;

  double Now = 0, RealNow = 0, FixedNow = 0;
  float Delta = 0, RealDelta = 0, SmoothDelta = 0, Scale = 1;
  int Frame = 0;
  bool InFixedStep = false;

  double Current() const { return InFixedStep ? FixedNow : Now; }
};
inline constinit GameClock gameClock;

}  // namespace engine::detail
