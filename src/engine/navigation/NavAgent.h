#pragma once
#include "engine/navigation/NavMesh.h"
#include "engine/scene/Component.h"

namespace engine {

// Walks its object to a destination over the navigation mesh, stepping aside for other agents. It finds a new path
// when the mesh changes or the object is put elsewhere. Without a path it leaves the transform alone, and disabling it
// drops the path.
class NavAgent : public Component {
 public:
  float Speed = 3.5f;
  float Acceleration = 8;
  float AngularSpeed = 120;  // degrees a second; 0 leaves the rotation to others
  float StoppingDistance = 0;
  float Radius = 0.5f;     // towards other agents; the distance from walls is the mesh's
  float BaseOffset = 0;    // how high above the mesh the object's origin is
  bool IsStopped = false;  // it halts and keeps its path

  // Enabled, and within reach of the mesh.
  bool IsOnNavMesh() const;
  // From where it stands, without walking it. Invalid while the agent is disabled.
  NavPath CalculatePath(Vector3 target) const;

  // False when there is not even a partial path; it then keeps the one it has.
  bool SetDestination(Vector3 target);
  // Its own place when it has no path.
  Vector3 Destination() const;
  // Until it has arrived.
  bool HasPath() const { return !corners_.empty(); }
  void ResetPath();
  float RemainingDistance() const;
  Vector3 Velocity() const { return velocity_; }

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  Vector3 Feet() const { return GetTransform().Position() - Vector3::Up * BaseOffset; }
  bool HasSoundFields() const;
  // Goes that far along the path and gives the place.
  Vector3 Advance(Vector3 from, float distance);
  Vector3 RoomForOthers(Vector3 place, Vector3 heading) const;
  void Turn(Vector3 heading) const;

  Vector3 destination_;
  std::vector<Vector3> corners_;  // still to be reached, the next one last
  Vector3 expected_;              // where the path goes on from
  int meshVersion_ = 0;
  float pace_ = 0;
  Vector3 velocity_;

  DESCRIBED(NavAgent)
};

}  // namespace engine
