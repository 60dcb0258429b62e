/*
 * Runs a small state machine over a closed route. MoveToNextPoint and ReturnToRoute choose a
 * Target and leave Stopped; OnFrame notices the arrival, changes State and raises the matching
 * event, whose listener may choose the next Target.
 */
#include "framework/ashgrove/wander/WanderAgent.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/utility/VectorUtilities.h"

using namespace engine;
using namespace Ashgrove::Utility;

namespace Ashgrove::AI {

constexpr float OnRouteDistance = 0.1f;

bool WanderAgent::IsReachedDestination() const {
  return Target && Distance(*Target, GetTransform().Position()) < StoppingDistance;
}

bool WanderAgent::IsOnNextPoint() const {
  // The index is tested first because NextPoint throws on an empty or shortened route.
  return nextPointIndex_ < std::ssize(points) &&
         VectorUtilities::FlatDistance(GetTransform().Position(), NextPoint()) < OnRouteDistance;
}

void WanderAgent::MoveToNextPoint() {
  if (points.empty()) return;
  // With three points, index 2 wraps to 0.
  nextPointIndex_ = (nextPointIndex_ + 1) % static_cast<int>(points.size());
  Target = NextPoint();
  State = WanderState::Running;
}

std::optional<Vector3> WanderAgent::ReturnToRoute() {
  if (State != WanderState::Stopped || points.empty()) return std::nullopt;
  const Vector3 position = GetTransform().Position();
  const int count = static_cast<int>(points.size());
  float least = INFINITY;
  int segment = 0;
  // The modulo adds the segment from the last point to the first. The search ends early at a
  // segment within OnRouteDistance.
  for (int i = 0; i < count && least >= OnRouteDistance; ++i) {
    const Vector3 projection = VectorUtilities::ProjectPointLine(position, GetPoint(i), GetPoint((i + 1) % count));
    if (Distance(position, projection) >= least) continue;
    least = Distance(position, projection);
    segment = i;
    Target = projection;
  }
  // The start of the nearest segment becomes the next point, so that MoveToNextPoint then heads
  // for its end: for segment 1, point 2.
  if (least >= OnRouteDistance) nextPointIndex_ = segment;
  State = WanderState::ReturnToRoute;
  return Target;
}

void WanderAgent::Reset() {
  relativeOffset = GetTransform().Position();
  points.clear();
  StopWander();
}

void WanderAgent::OnFrame() {
  if (!IsReachedDestination()) return;
  // State changes before an event is raised, so what a listener sets is not overwritten. An agent
  // left at its Target is Stopped and raises nothing more.
  const WanderState before = std::exchange(State, WanderState::Stopped);
  if (before == WanderState::ReturnToRoute) {
    State = WanderState::Running;
    onReturnRoute();
  } else if (before == WanderState::Running && IsOnNextPoint()) {
    onReachTurnPoint();
  }
}

DESCRIBE(WanderAgent) {
  using A = WanderAgent;
  type.Inherits<PointList>()
      .Fields<&A::IsPointsSameY, &A::StoppingDistance, &A::onReachTurnPoint, &A::onReturnRoute>()
      .State<&A::State, &A::Target>()
      .Properties<&A::NextPoint, &A::IsReachedDestination, &A::IsOnNextPoint>()
      .Methods<&A::MoveToNextPoint, &A::ReturnToRoute, &A::StopWander, &A::Reset>();
}

}  // namespace Ashgrove::AI
