/*
 * Moves an agent along its path frame by frame. SetDestination stores the corners, and OnFrame
 * checks that they still hold, sets the pace, advances along them, adds a push away from other
 * agents and lets the mesh slide the result to a valid place. An empty corners_ means no path.
 * Between frames, expected_ holds where the path goes on from, and feet found elsewhere cause a
 * new search.
 */
#include "engine/navigation/NavAgent.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"
#include "engine/scene/Roster.h"

namespace engine {
namespace {

constexpr float Tolerance = 0.01f;

using Agents = detail::Roster<NavAgent>;

}  // namespace

bool NavAgent::IsOnNavMesh() const { return IsSwitchedOn(*this) && NavMesh::Locate(Feet()).IsFinite(); }

NavPath NavAgent::CalculatePath(Vector3 target) const {
  return IsSwitchedOn(*this) ? NavMesh::CalculatePath(Feet(), target) : NavPath{};
}

bool NavAgent::SetDestination(Vector3 target) {
  const NavPath path = CalculatePath(target);
  if (path.Status == NavPathStatus::Invalid) return false;
  destination_ = target;
  // Reversed, so that Advance can drop reached corners from the back cheaply. The pace stays, so a
  // new search on the way does not halt the agent.
  corners_.assign(path.Corners.rbegin(), path.Corners.rend());
  expected_ = Feet();
  meshVersion_ = NavMesh::Version();
  return true;
}

Vector3 NavAgent::Destination() const { return HasPath() ? destination_ : GetTransform().Position(); }

void NavAgent::ResetPath() {
  corners_.clear();
  pace_ = 0;
  velocity_ = {};
}

float NavAgent::RemainingDistance() const {
  float sum = 0;
  Vector3 last = Feet();
  for (auto corner = corners_.rbegin(); corner != corners_.rend(); ++corner) {
    // Measured level, as in Advance, so that both agree on how much of a ramp is left.
    sum += Distance(std::exchange(last, *corner).XZ(), corner->XZ());
  }
  return sum;
}

// The roster holds the enabled agents, so a disabled one pushes nobody aside.
void NavAgent::OnEnable() { Agents::Join(*this); }

void NavAgent::OnDisable() {
  Agents::Leave(*this);
  ResetPath();
}

void NavAgent::OnFrame() {
  const float seconds = Time::Delta();
  // The velocity below is divided by the seconds.
  if (!HasPath() || seconds == 0) return;
  if (!HasSoundFields()) return ResetPath();
  const Vector3 start = Feet();
  const bool isStale = meshVersion_ != NavMesh::Version() || Distance(start, expected_) > Tolerance;
  if (isStale && !SetDestination(destination_)) return ResetPath();

  const float left = RemainingDistance() - StoppingDistance;
  if (left <= Tolerance) return ResetPath();
  // The root is the highest pace from which the agent can still brake in time. With an
  // Acceleration of 8 and 0.25 left, it is sqrt(4) = 2, below the default Speed of 3.5.
  pace_ =
      IsStopped ? 0 : std::min(MoveTowards(pace_, Speed, Acceleration * seconds), std::sqrt(2 * Acceleration * left));
  velocity_ = {};
  if (pace_ == 0) return;

  // The last stride is cut so that it ends at StoppingDistance and not beyond it.
  const float stride = std::min(pace_ * seconds, left);
  expected_ = Advance(start, stride);
  const Vector3 heading = (expected_ - start).WithY(0).Normalized();
  // The mesh knows the height, which a straight line between two corners misses on a ramp.
  const Vector3 end =
      NavMesh::Slide(expected_, expected_ + ClampMagnitude(RoomForOthers(expected_, heading), 2 * stride));
  if (end.IsFinite()) {
    // Sideways, expected_ stays on the path. An agent pushed off it by more than Tolerance
    // therefore finds a new path from its own place in the next frame.
    expected_.y = end.y;
    velocity_ = (end - start) / seconds;
    GetTransform().SetPosition(end + Vector3::Up * BaseOffset);
    Turn(heading);
  }
  // Advance has dropped the last corner, so the agent has arrived, and its pace and velocity must
  // go too.
  if (!HasPath()) ResetPath();
}

bool NavAgent::HasSoundFields() const {
  // BaseOffset is tested without its sign, because the origin may also lie below the mesh.
  for (const float value : {Speed, Acceleration, AngularSpeed, StoppingDistance, Radius, std::abs(BaseOffset)}) {
    if (IsSize(value)) continue;
    Log::Error("The agent of \"{0}\" cannot walk: one of its values is {1}", Owner().Path(), value);
    return false;
  }
  return true;
}

Vector3 NavAgent::Advance(Vector3 from, float distance) {
  // With legs of 2 and 3 and a distance of 2.5, the first corner is dropped and the place lies 0.5
  // / 3, a sixth, along the second leg. A leg of no length is dropped as well, so nothing is
  // divided by zero.
  for (; HasPath(); corners_.pop_back()) {
    const float leg = Distance(from.XZ(), corners_.back().XZ());
    if (leg > distance) return Lerp(from, corners_.back(), distance / leg);
    distance -= leg;
    from = corners_.back();
  }
  return from;
}

Vector3 NavAgent::RoomForOthers(Vector3 place, Vector3 heading) const {
  Vector3 push;
  for (const NavAgent* other : Agents::All()) {
    const Vector3 away = place - other->Feet();
    // Two radii of 0.5 at a distance of 0.8 overlap by 0.2. Height counts here, so agents on
    // different floors do not push each other.
    const float overlap = Radius + other->Radius - away.Magnitude();
    if (other == this || !(overlap > 0)) continue;
    // A little to the right as well, or two that meet head-on would stand for ever.
    push += (away.WithY(0).Normalized() + Cross(Vector3::Up, heading) * 0.5f) * overlap;
  }
  return push;
}

void NavAgent::Turn(Vector3 heading) const {
  if (heading == Vector3::Zero || AngularSpeed == 0) return;
  Transform& place = GetTransform();
  place.SetRotation(RotateTowards(place.Rotation(), Quaternion::LookRotation(heading), AngularSpeed * Time::Delta()));
}

DESCRIBE(NavAgent) {
  using A = NavAgent;
  type.Inherits<Component>()
      .Fields<&A::Speed, &A::Acceleration, &A::AngularSpeed, &A::StoppingDistance, &A::Radius, &A::BaseOffset>()
      .State<&A::IsStopped>()
      .Properties<&A::IsOnNavMesh, &A::Destination, &A::HasPath, &A::RemainingDistance, &A::Velocity>()
      .Methods<&A::CalculatePath, &A::SetDestination, &A::ResetPath>();
}

}  // namespace engine
