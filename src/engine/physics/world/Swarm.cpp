/*
 * Keeps the triggers of one layer in a packed list with their own copy of each pose, so that steps
 * and rays seldom touch the proxies. Follow takes all poses and closes the gaps that Remove
 * leaves, and FollowBodies then takes those of carried members again. The ray grid holds indices
 * into the list, so both set indexed_ back when they take poses, and the next search that needs
 * the grid refills it. FindAlong narrows by the common extent, then by each member's ball.
 */
#include "engine/physics/world/Swarm.h"

#include "engine/base/system/Prefetch.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Layers.h"

namespace engine::physics {
namespace {

constexpr size_t PlacesAhead = 8;
constexpr float Slack = 0.01f;  // against rounding
// So many are quicker tested one by one than put into the grid.
constexpr size_t FewMembers = 64;
// A ray that goes round the grid more often than this had better test all.
constexpr float LongestWalk = 3 * Grid::Side * Grid::CellSize;

// The stretch of the ray that lies in the box; it ends before it begins when there is none.
std::pair<float, float> StretchIn(const AlignedBox& box, Ray ray, float length) {
  float from = 0, to = length;
  for (const auto axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
    const float origin = ray.Origin.*axis, direction = ray.Direction.*axis;
    if (direction == 0) {
      if (origin < box.Least.*axis || origin > box.Most.*axis) return {1, 0};
      continue;
    }
    // A negative direction meets the far side first, hence min and max. For a box from -1 to 1,
    // origin 5 and direction -1 these are 6 and 4, so the stretch runs from 4 to 6.
    const float first = (box.Least.*axis - origin) / direction, second = (box.Most.*axis - origin) / direction;
    from = std::max(from, std::min(first, second));
    to = std::min(to, std::max(first, second));
  }
  return {from, to};
}

}  // namespace

inline void Swarm::Member::TakePose() {
  Center = Place->TransformPoint(LocalCenter);
  if (!IsBall) Rotation = Place->Rotation();
}

Proxy& Swarm::Member::Posed() const {
  // Only here does the proxy get the member's pose, so until then its own transform may be an old
  // one.
  Source->setWorldTransform(btTransform(ToBullet(Rotation), ToBullet(Center)));
  return *Source;
}

void Swarm::Add(Proxy& proxy) {
  const auto* round = std::get_if<ColliderShape::Round>(&proxy.Shape.Form);
  // Half the diagonal of a box, or radius plus reach of a capsule, covers the shape in any
  // rotation. Extents of (3, 4, 0) give 5. A mesh would make std::get throw.
  const float reach = round ? round->Radius + round->Reach.Magnitude()
                            : std::get<ColliderShape::Box>(proxy.Shape.Form).Extents.Magnitude();
  const Transform& place = proxy.Source.GetTransform();
  proxy.Home = this;
  proxy.HomeIndex = members_.size();
  members_.push_back({&proxy, &place, proxy.Source.Center(), place.WorldScale(), reach + Slack,
                      round && round->Reach == Vector3::Zero, proxy.Body && !proxy.Body->IsKinematic()});
  members_.back().TakePose();
  anyIsCarried_ = anyIsCarried_ || members_.back().IsCarried;
  extent_.Include(members_.back().Box());
}

// Only marks the gap. Moving members now would break the indices that the ray grid holds.
void Swarm::Remove(Proxy& proxy) { members_[proxy.HomeIndex].Source = nullptr; }

void Swarm::Follow(std::vector<Proxy*>& changed) {
  indexed_ = 0;
  AlignedBox extent;
  for (size_t i = 0; i < members_.size(); ++i) {
    // A loop, because the last member, which fills the gap, may be a gap itself. From A, gap, C,
    // gap the second place first takes the last gap, then C, which leaves A, C.
    while (i < members_.size() && !members_[i].Source) {
      members_[i] = members_.back();
      members_.pop_back();
      if (i < members_.size() && members_[i].Source) members_[i].Source->HomeIndex = i;
    }
    if (i == members_.size()) break;
    if (i + PlacesAhead < members_.size()) {
      Prefetch<sizeof(Transform)>(members_[i + PlacesAhead].Place);
    }
    Member& member = members_[i];
    member.TakePose();
    extent.Include(member.Box());
    // Only listed, because a full update removes and adds the member, which would change the list
    // during this walk.
    if (member.Place->WorldScale() != member.Scale) changed.push_back(member.Source);
  }
  // Add and FollowBodies can only widen the extent; here it shrinks again.
  extent_ = extent;
}

void Swarm::FollowBodies() {
  // Lowered here and raised again below if a carried member is left, so a swarm without any costs
  // nothing.
  if (!std::exchange(anyIsCarried_, false)) return;
  indexed_ = 0;
  for (Member& member : members_) {
    if (!member.Source || !member.IsCarried) continue;
    member.TakePose();
    extent_.Include(member.Box());
    anyIsCarried_ = true;
  }
}

void Swarm::IndexForRays() {
  if (!grid_) grid_ = std::make_unique<Grid>();
  // Zero means that poses or places have changed. Otherwise only members added since go in. Gaps
  // may be in the grid too, and the test in FindAlong skips them.
  if (indexed_ == 0) grid_->Clear();
  for (; indexed_ < members_.size(); ++indexed_)
    grid_->Add(members_[indexed_].Box(), Layer, static_cast<uint32_t>(indexed_));
}

void Swarm::FindAlong(Ray ray, float length, const std::function<void(const Proxy&)>& visit) {
  const auto [from, to] = StretchIn(extent_, ray, length);
  if (from > to) return;
  const auto test = [&](const Member& member) {
    const Vector3 offset = member.Center - ray.Origin;
    // From the ray's nearest point to the member's center. A center 3 along the ray and 1 beside
    // it counts for a reach of 1.2, as 1 <= 1.44.
    const Vector3 aside = offset - ray.Direction * std::clamp(Dot(offset, ray.Direction), 0.0f, length);
    if (member.Source && aside.SqrMagnitude() <= member.Reach * member.Reach) visit(member.Posed());
  };
  if (members_.size() <= FewMembers || to - from > LongestWalk) {
    for (const Member& member : members_) test(member);
    return;
  }

  IndexForRays();
  grid_->BeginSearch();
  // Each piece is at most one cell long: 2.5 cells make 3 pieces. A single box around a slanting
  // ray would take in many cells far from it.
  const int pieces = 1 + static_cast<int>((to - from) / Grid::CellSize);
  const Vector3 start = ray.Origin + ray.Direction * from, stride = ray.Direction * ((to - from) / pieces);
  for (int piece = 0; piece < pieces; ++piece) {
    AlignedBox box = AlignedBox::Around(start + stride * piece, Slack);
    box.Include(AlignedBox::Around(start + stride * (piece + 1), Slack));
    grid_->Find(box, LayerMask::All.Bits, [&](uint32_t index) { test(members_[index]); });
  }
}

}  // namespace engine::physics
