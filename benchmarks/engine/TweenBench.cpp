/*
 * Times a frame with 5,000 running tweens against a loop that does the same easing over a flat
 * array. Both sides use the same eases, ends and durations.
 */
#include "Bench.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/loop/Loop.h"
#include "engine/tween/Tweens.h"
#include "support/Sandbox.h"

using namespace engine;

BENCH(Tweens) {
  constexpr int Count = 5000;
  constexpr float FrameTime = 1 / 60.0f;
  struct Plain {
    Ease Kind;
    float Start, End, Duration, Elapsed, Value;
  };

  Sandbox app;
  std::vector<float> values(Count);
  std::vector<Plain> plain;
  for (int i = 0; i < Count; ++i) {
    // Spreads the ease values 0 to 35 evenly: tween 0 gets 0 and tween 4999 gets 35. Durations run
    // from 2 to 8.
    const Plain& twin = plain.emplace_back(Ease(i * 36 / Count), 0.0f, 10.0f, 2 + static_cast<float>(i % 7));
    // The lambdas keep this reference, so values has its full size from the start and must not
    // grow.
    float& value = values[i];
    Tweens::To([&value] { return value; }, [&value](float now) { value = now; }, twin.End, twin.Duration,
               SceneObject::Create("Target"))
        .SetEase(twin.Kind)
        .SetLoops(-1);
  }

  const auto plainLoop = [&] {
    for (Plain& tween : plain) {
      tween.Elapsed += FrameTime;
      // Subtracting keeps the overshoot. Once is enough, since a frame is far shorter than the
      // shortest duration.
      if (tween.Elapsed >= tween.Duration) tween.Elapsed -= tween.Duration;
      tween.Value = LerpUnclamped(tween.Start, tween.End, Eased(tween.Kind, tween.Elapsed / tween.Duration));
    }
    bench::DoNotOptimize(plain.data());
  };
  bench::Compare("a frame with 5,000 tweens of all eases", {[] { Loop::Step(FrameTime); }}, "a plain loop", {plainLoop},
                 bench::AtMost(3));
}
