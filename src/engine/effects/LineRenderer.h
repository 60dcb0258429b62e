#pragma once
#include "engine/effects/Ribbon.h"

namespace engine {

// A ribbon through given points: a beam, an aiming line. A point that is not finite, an index that it does not have
// and an absurd count are refused with an error.
class LineRenderer : public Ribbon {
 public:
  engine::Space Space = engine::Space::World;  // of the points

  int PointCount() const { return static_cast<int>(points_.size()); }
  // New points lie on the last one, so that the line does not leap to the origin before they are set.
  void SetPointCount(int count);
  // Throws std::out_of_range.
  Vector3 GetPoint(int index) const { return points_.at(index); }
  void SetPoint(int index, Vector3 point);
  void SetPoints(std::vector<Vector3> points);

 protected:
  void Trace(std::vector<Vector3>& path) const override;

 private:
  std::vector<Vector3> points_{2};

  DESCRIBED(LineRenderer)
};

}  // namespace engine
