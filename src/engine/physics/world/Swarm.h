#pragma once
#include <functional>

#include "engine/physics/world/Grid.h"
#include "engine/physics/world/Proxy.h"

namespace engine::physics {

// The triggers of one layer that does not meet itself: shots. They come in thousands, move in every step and soon go,
// which is the worst case for Bullet's tree. So they stay out of it, in a packed list that follows their transforms.
// The proxy of one is touched only when something comes near it.
class Swarm {
 public:
  struct Member {
    Proxy* Source;  // none: it has left, and the next Follow closes the gap
    const Transform* Place;
    Vector3 LocalCenter, Scale;
    float Reach;  // of the ball around its shape
    bool IsBall;
    bool IsCarried;  // by a body that is not kinematic
    // As of the last Follow.
    Vector3 Center;
    Quaternion Rotation;

    AlignedBox Box() const { return AlignedBox::Around(Center, Reach); }
    void TakePose();
    // The proxy, brought to that pose.
    Proxy& Posed() const;
  };

  explicit Swarm(int layer) : Layer(layer) {}

  // The proxy is up to date, and no mesh.
  void Add(Proxy& proxy);
  void Remove(Proxy& proxy);
  // Takes the new poses. Those whose scale has changed are listed in `changed`, for a full update.
  void Follow(std::vector<Proxy*>& changed);
  // The same for those that the bodies have moved since.
  void FollowBodies();
  // Visits at least those that the ray enters within that length.
  void FindAlong(Ray ray, float length, const std::function<void(const Proxy&)>& visit);

  const std::vector<Member>& Members() const { return members_; }
  // Around them all.
  const AlignedBox& Extent() const { return extent_; }

  const int Layer;

 private:
  void IndexForRays();

  std::vector<Member> members_;
  AlignedBox extent_;
  bool anyIsCarried_ = false;
  // Filled when a ray asks. It holds the members up to `indexed_`.
  std::unique_ptr<Grid> grid_;
  size_t indexed_ = 0;
};

}  // namespace engine::physics
