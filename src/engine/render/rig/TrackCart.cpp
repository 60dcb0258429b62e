/*
 * Enabled carts stand in a roster, and once a frame the loop rolls them. Roll measures the track
 * anew, so waypoints may move meanwhile. It then advances Position and blends the poses of the two
 * waypoints around it.
 */
#include "engine/render/rig/TrackCart.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/Roster.h"
#include "engine/scene/loop/Loop.h"

namespace engine {

using Carts = detail::Roster<TrackCart>;

void TrackCart::OnEnable() { Carts::Join(*this); }
void TrackCart::OnDisable() { Carts::Leave(*this); }

void TrackCart::Roll() {
  if (!Track || Track->ChildCount() == 0) return;
  std::vector<Ref<Transform>> points = Track->Children();
  // Either way there are at least two points, so a single waypoint still makes a segment.
  points.push_back(Looped ? points.front() : points.back());
  std::vector<float> marks{0};
  for (size_t i = 1; i < points.size(); ++i)
    marks.push_back(marks.back() + Distance(points[i - 1]->Position(), points[i]->Position()));

  Position += Speed * Time::Delta();
  // A loop without length cannot wrap, so it clamps to 0.
  Position = Looped && marks.back() > 0 ? Repeat(Position, marks.back()) : Clamp(Position, 0.0f, marks.back());
  // Leaving out both end marks keeps next - 1 and next in range: marks 0, 3, 7, 7 and Position 5
  // give next 2 and share 0.5.
  const size_t next = std::lower_bound(marks.begin() + 1, marks.end() - 1, Position) - marks.begin();
  const float share = InverseLerp(marks[next - 1], marks[next], Position);
  GetTransform().SetPosition(Lerp(points[next - 1]->Position(), points[next]->Position(), share));
  GetTransform().SetRotation(Slerp(points[next - 1]->Rotation(), points[next]->Rotation(), share));
}

AT_STAGE(RollCarts, Stage::Engine) {
  // The order 10 puts carts behind the virtual camera's work in this phase.
  Loop::Add(
      Loop::Phase::Cameras, [] { std::ranges::for_each(Carts::All(), &TrackCart::Roll); }, 10);
}

DESCRIBE(TrackCart) {
  type.Inherits<Component>().Fields<&TrackCart::Track, &TrackCart::Looped, &TrackCart::Speed, &TrackCart::Position>();
}

}  // namespace engine
