/*
 * Keeps the points of a line and gives them to the ribbon as a path in world space. The setters
 * check their input before they write, so a refused call leaves the points as they were.
 */
#include "engine/effects/LineRenderer.h"

#include "engine/base/types/Describe.h"

namespace engine {
namespace {

constexpr int MostPoints = 100'000;

}  // namespace

void LineRenderer::SetPointCount(int count) {
  if (count < 0 || count > MostPoints) return Log::Error("The line {0} cannot have {1} points", Owner().Path(), count);
  // Growing from A, B to four points gives A, B, B, B; an empty line is filled with zeros. The
  // last point is copied first, so the fill value does not refer into the vector that is being
  // resized.
  points_.resize(count, points_.empty() ? Vector3::Zero : Vector3(points_.back()));
}

void LineRenderer::SetPoint(int index, Vector3 point) {
  if (index < 0 || index >= PointCount()) return Log::Error("The line {0} has no point {1}", Owner().Path(), index);
  if (!point.IsFinite()) return Log::Error("Point {1} of the line {0} is not finite", Owner().Path(), index);
  points_[index] = point;
}

void LineRenderer::SetPoints(std::vector<Vector3> points) {
  // One bad point refuses the whole list.
  if (!std::ranges::all_of(points, &Vector3::IsFinite)) {
    return Log::Error("A point of the line {0} is not finite", Owner().Path());
  }
  points_ = std::move(points);
}

void LineRenderer::Trace(std::vector<Vector3>& path) const {
  // Points are appended, and what the path already holds is kept.
  for (const Vector3 point : points_)
    path.push_back(Space == engine::Space::Self ? GetTransform().TransformPoint(point) : point);
}

DESCRIBE(LineRenderer) {
  using T = LineRenderer;
  type.Inherits<Ribbon>()
      .Fields<&T::Space>()
      .Field<&T::points_, &T::SetPoints>("Points")
      .Property<&T::PointCount, &T::SetPointCount>()
      .Methods<&T::GetPoint, &T::SetPoint, &T::SetPoints>();
}

}  // namespace engine
