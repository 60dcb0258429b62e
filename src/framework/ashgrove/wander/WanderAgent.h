#pragma once
#include "engine/base/types/BindableEvent.h"
#include "framework/ashgrove/wander/PointList.h"

namespace Ashgrove::AI {

DESCRIBED_ENUM(WanderState, Running, ReturnToRoute, Stopped);

// Keeps track of its object's way round the route. It moves nothing: other code takes the object to Target, and
// answers the two events, as a rule with MoveToNextPoint.
class WanderAgent : public PointList {
 public:
  bool IsPointsSameY = false;  // a note for whoever edits the route
  float StoppingDistance = 0.1f;
  engine::BindableEvent<> onReachTurnPoint;  // the agent has stopped at the point it was heading for
  engine::BindableEvent<> onReturnRoute;     // it is back on the route, and running

  WanderState State = WanderState::Stopped;
  std::optional<engine::Vector3> Target;

  // The point that the agent heads for; the list's own index plays no part.
  engine::Vector3 NextPoint() const { return GetPoint(nextPointIndex_); }
  bool IsReachedDestination() const;
  // Along the ground.
  bool IsOnNextPoint() const;

  void MoveToNextPoint();
  // Heads for the nearest place on the route and gives it; none unless the agent is stopped and has a route. One that
  // is on the route already keeps its next point.
  std::optional<engine::Vector3> ReturnToRoute();
  void StopWander() { State = WanderState::Stopped; }
  // Begins an empty route where the object stands.
  void Reset();

 protected:
  void OnWake() override { StopWander(); }
  void OnFrame() override;

 private:
  int nextPointIndex_ = 0;

  DESCRIBED(WanderAgent)
};

}  // namespace Ashgrove::AI
