// The room of the trial scene: its walkable surface, its walkers' tasks and its balls.
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTask.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavMeshData.h"
#include "engine/physics/Collider.h"

using namespace engine;

namespace {

class WalkableRoom : public Component {
 public:
  Bounds Extent;

 protected:
  void OnStart() override {
    mesh_ = New<NavMeshData>();
    NavMesh::Add(mesh_);
    mesh_->Build(NavSourceMarker::Collect(), Extent);
  }
  void OnDestroy() override {
    if (mesh_) mesh_->Destroy();
  }

 private:
  Ref<NavMeshData> mesh_;

  DESCRIBED(WalkableRoom)
};

// Walks to the next of its stops each time it is entered.
class WalkRound : public ActionTask {
 public:
  std::vector<Vector3> Stops;

 protected:
  void OnStart() override {
    const Ref<NavAgent> agent = GetComponent<NavAgent>();
    const Vector3 stop = Stops.at(next_++ % Stops.size());
    corners_ = agent->CalculatePath(stop).Corners.size();
    agent->SetDestination(stop);
  }
  TaskStatus OnTick() override {
    if (GetComponent<NavAgent>()->HasPath()) return TaskStatus::Running;
    Log::Info("{0} reached stop {1} by a path of {2} corners", Owner().Name(), next_, corners_);
    return TaskStatus::Success;
  }

 private:
  size_t next_ = 0;
  size_t corners_ = 0;

  DESCRIBED(WalkRound)
};

class ChaseDown : public ActionTask {
 public:
  SharedObject Prey;
  float Reach = 1.3f;

 protected:
  TaskStatus OnTick() override {
    const Vector3 goal = (*Prey)->GetTransform().Position();
    if (Distance(goal, GetTransform().Position()) > Reach) {
      return GetComponent<NavAgent>()->SetDestination(goal) ? TaskStatus::Running : TaskStatus::Failure;
    }
    Log::Info("{0} caught {1}", Owner().Name(), (*Prey)->Name());
    return TaskStatus::Success;
  }
  void OnEnd() override { GetComponent<NavAgent>()->ResetPath(); }

  DESCRIBED(ChaseDown)
};

class Bouncer : public Component {
 public:
  Signal<Ref<SceneObject>> Bounced;

  void OnCollisionEnter(const Collision& collision) override { Bounced(collision.OtherObject()); }

  DESCRIBED(Bouncer)
};

DESCRIBE(WalkableRoom) { type.Inherits<Component>().Fields<&WalkableRoom::Extent>(); }
DESCRIBE(WalkRound) { type.Inherits<ActionTask>().Fields<&WalkRound::Stops>(); }
DESCRIBE(ChaseDown) { type.Inherits<ActionTask>().Fields<&ChaseDown::Prey, &ChaseDown::Reach>(); }
DESCRIBE(Bouncer) { type.Inherits<Component>().State<&Bouncer::Bounced>(); }

}  // namespace
