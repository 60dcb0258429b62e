/*
 * Builds lines of stops and finds the point at a given progress. A stop's mark is the length
 * walked up to it: a distance on a path, a share of time on a punch or shake. At scales the
 * progress by the last mark and blends the two stops around it, so it needs at least one stop.
 */
#include "engine/tween/detail/Course.h"

#include <algorithm>

#include "engine/base/math/Quaternion.h"
#include "engine/base/system/Random.h"
#include "engine/tween/Ease.h"

namespace engine::detail {
namespace {

constexpr int PiecesOfBend = 16;

// The Catmull-Rom spline between b and c.
Vector3 Bend(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) {
  // Gives b at t = 0 and c at t = 1.
  return b + ((c - a) + (a * 2 - b * 5 + c * 4 - d + ((b - c) * 3 + d - a) * t) * t) * (t / 2);
}

float Share(int part, int whole) { return static_cast<float>(part) / static_cast<float>(whole); }

}  // namespace

Course Course::Through(const std::vector<Vector3>& points, bool smooth) {
  Course course;
  for (size_t i = 0; i < points.size(); ++i) {
    // At either end of the line, the end point takes the place of the missing neighbour.
    for (int piece = 1; smooth && i > 0 && piece < PiecesOfBend; ++piece) {
      course.WalkTo(Bend(points[i < 2 ? 0 : i - 2], points[i - 1], points[i],
                         points[std::min(i + 1, points.size() - 1)], Share(piece, PiecesOfBend)));
    }
    course.WalkTo(points[i]);
  }
  return course;
}

Course Course::Punch(Vector3 punch, int swings, float elasticity) {
  Course course;
  course.swings_ = true;
  course.Add({}, 0);
  // The blow comes fast, and each later swing takes longer.
  for (int i = 0; i < swings - 1; ++i) {
    // With 4 swings and an elasticity of 1, the offsets are 1, -0.75 and 0.5 times the punch, at
    // the marks 0.25, 0.75 and 1.5; the way back ends at 2.5.
    course.Add(punch * (1 - Share(i, swings)) * (i % 2 == 0 ? 1 : -Clamp01(elasticity)), Share(i + 1, swings));
  }
  course.Add({}, 1);
  return course;
}

Course Course::Shake(float strength, int swings, float randomness, bool fadeOut) {
  Course course;
  course.swings_ = true;
  course.Add({}, 0);
  float heading = Random::Range(0.0f, 360.0f);
  for (int i = 0; i < swings - 1; ++i) {
    heading += 180 + Random::Range(-randomness, randomness);
    const Quaternion turn = Quaternion::Euler(0, Random::Range(-randomness, randomness), heading);
    course.Add(turn * Vector3::Right * strength * (fadeOut ? 1 - Share(i, swings) : 1), 1);
  }
  course.Add({}, 1);
  return course;
}

Vector3 Course::At(float progress) const {
  const float mark = std::max(progress, 0.0f) * stops_.back().Mark;
  // The first mark is 0, so a stop lies before this one. Of stops with equal marks it is the last,
  // which keeps the span above zero.
  const auto next = std::ranges::upper_bound(stops_, mark, {}, &Stop::Mark);
  if (next == stops_.end()) return stops_.back().Point;
  const float share = InverseLerp(next[-1].Mark, next->Mark, mark);
  return LerpUnclamped(next[-1].Point, next->Point, swings_ ? Eased(Ease::OutQuad, share) : share);
}

}  // namespace engine::detail
