#include "engine/effects/TrailRenderer.h"

#include "engine/base/types/Describe.h"

namespace engine {

void TrailRenderer::OnLateFrame() {
  for (Mark& mark : marks_) mark.Age += Time::Delta();
  const Vector3 position = GetTransform().Position();
  const bool headIsSettled = marks_.size() < 2 || Distance(marks_[0].Position, marks_[1].Position) >= Spacing;
  if (marks_.empty() || (headIsSettled && position != marks_[0].Position)) marks_.emplace_front();
  if (position != marks_[0].Position || marks_.size() == 1) marks_[0] = {position};

  // The end slides towards the mark before it, so that the trail shortens evenly.
  while (marks_.size() > 1 && !(marks_.back().Age <= Seconds)) {
    const Mark before = marks_[marks_.size() - 2];
    if (before.Age < Seconds) {
      Mark& end = marks_.back();
      end = {Lerp(before.Position, end.Position, InverseLerp(before.Age, end.Age, Seconds)), Seconds};
    } else {
      marks_.pop_back();
    }
  }
}

void TrailRenderer::OnDisable() {
  Ribbon::OnDisable();
  Clear();
}

void TrailRenderer::Trace(std::vector<Vector3>& path) const {
  for (const Mark& mark : marks_) path.push_back(mark.Position);
}

DESCRIBE(TrailRenderer) {
  type.Inherits<Ribbon>()
      .Fields<&TrailRenderer::Seconds, &TrailRenderer::Spacing>()
      .Properties<&TrailRenderer::PointCount>()
      .Methods<&TrailRenderer::Clear>();
}

}  // namespace engine
