#pragma once
#include <deque>

#include "engine/scene/Component.h"

namespace engine {
class RigidBody;
struct NavPath;
}  // namespace engine

class Actor;
class AnimCurveObject;

DESCRIBED_ENUM(MoveType, DirectMove, SeekMove);

// A push for the next step, already cut at the edge of the walkable floor.
struct MoveUnit {
  float SpeedRate = 0;
  engine::Vector3 TargetDir;
  int Weight = 0;

  DESCRIBED(MoveUnit)
};

// Moves its actor: along waypoints, and by pushes beside that. A request lighter than the heaviest main move so far is
// ignored.
class MoveComponent : public engine::Component {
 public:
  bool Enable = true;
  bool UsePhysics = false;

  float StopDistance = 0;  // of this main move
  float Distance = 0;      // to TargetPos, on the floor
  float SpeedRate = 0;
  std::deque<engine::Vector3> MoveQueue;  // the waypoints
  int Weight = 0;
  std::vector<MoveUnit> ParalMoves;         // the pushes of the next step
  engine::Vector3 TargetPos, EndTargetPos;  // the next waypoint and the last
  float MoveTime = 0, ResidueTime = 0;
  engine::Signal<> OnEnd;
  bool bCanMainMove = true, bCanParalMove = true;

  // `action` runs on arrival, in place of those given before.
  void Move(engine::Vector3 targetPos, MoveType moveType, engine::Callback<> action = nullptr, float speedRate = 1,
            int weight = 1);
  void DirectMove(engine::Vector3 targetPos, float speedRate, int weight);
  // Along the navigation mesh; nothing without a complete path.
  void SeekMove(engine::Vector3 targetPos, float speedRate, int weight);
  bool IsCanSeekMove(engine::Vector3 targetPos);
  void AddListenerOnEnd(engine::Callback<> action);
  // Drops the waypoints without calling anyone.
  void Stop();

  void ParalMove(engine::Vector3 targetDir, float speedRate, int weight);
  void SetVeiocity(engine::Vector3 velocity, int weight);
  void AddPositionByRigidbody(engine::Vector3 offset, int weight);
  void AddPositionByTransform(engine::Vector3 offset, int weight);

  void SetStopDistance(float value) { StopDistance = value; }
  void SetCanMainMove(bool can) { bCanMainMove = can; }
  void SetCanParalMove(bool can) { bCanParalMove = can; }
  // The speed over a main move; the game's default curve when none is set.
  engine::Ref<AnimCurveObject> Curve() const;
  void SetCurve(engine::Ref<AnimCurveObject> curve) { curve_ = curve; }

  engine::Ref<Actor> GetActor() const;
  float Hight() const;
  float Speed() const;
  // Added when it is missing.
  engine::Ref<engine::RigidBody> Rigidbody();

 protected:
  void OnFixedStep() override;

 private:
  engine::NavPath PathTo(engine::Vector3 targetPos);
  float EstimatedMoveTime() const;
  engine::Vector3 TakePushes();
  // True when that was the last one.
  bool PassReachedWaypoint();
  engine::Vector3 Stride();
  float SpeedFactor() const;

  mutable engine::Ref<Actor> actor_;
  engine::Ref<engine::RigidBody> body_;
  engine::Ref<AnimCurveObject> curve_;

  DESCRIBED(MoveComponent)
};
