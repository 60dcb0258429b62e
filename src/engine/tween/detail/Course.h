#pragma once
#include <vector>

#include "engine/base/math/Vector.h"

namespace engine::detail {

// A line through points that is walked from 0 to 1.
class Course {
 public:
  // At an even speed. A smooth one bends through the points.
  static Course Through(const std::vector<Vector3>& points, bool smooth);
  // Offsets that begin and end at zero.
  static Course Punch(Vector3 punch, int swings, float elasticity);
  static Course Shake(float strength, int swings, float randomness, bool fadeOut);

  // Exactly the first point up to 0, and the last from 1 on.
  Vector3 At(float progress) const;

 private:
  struct Stop {
    float Mark;  // grows along the line
    Vector3 Point;
  };

  void Add(Vector3 point, float length) { stops_.push_back({stops_.empty() ? 0 : stops_.back().Mark + length, point}); }
  void WalkTo(Vector3 point) { Add(point, stops_.empty() ? 0 : Distance(stops_.back().Point, point)); }

  std::vector<Stop> stops_;
  bool swings_ = false;  // slows down before each stop
};

}  // namespace engine::detail
