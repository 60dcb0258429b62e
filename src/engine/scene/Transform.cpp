/*
 * Holds an object's pose relative to its parent and its links in the hierarchy. The setters for
 * world values convert to local ones and end in SetLocalPosition, SetLocalRotation or
 * SetLocalScale, which mark the world matrix stale here and in all descendants; UpdateWorld
 * computes it anew. Link and Unlink keep parent, scene and sibling list in step, and SetParent
 * wraps them with checks, hooks and the choice of which pose to keep. Sibling lists are sorted by
 * order_, on which SiblingIndex and the ranking in Search depend.
 */
#include "engine/scene/Transform.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

// Only ever grows, so whatever takes the next number sorts behind all its siblings.
uint64_t lastOrder = 0;

// What a scale of zero has flattened cannot be taken back.
Vector3 Unscale(Vector3 vector, Vector3 scale) {
  // Gives 0 where the division would give infinity or NaN: (4, 6, 5) by (2, 3, 0) is (2, 2, 0).
  const auto divide = [](float value, float divisor) { return divisor == 0 ? 0 : value / divisor; };
  return {divide(vector.x, scale.x), divide(vector.y, scale.y), divide(vector.z, scale.z)};
}

}  // namespace

bool Transform::Accepts(bool isFinite, const char* what) const {
  if (!isFinite) Log::Error("The {0} given to \"{1}\" is not finite", what, Owner().Path());
  return isFinite;
}

void Transform::Invalidate() {
  // A stale transform has only stale descendants, because computing a child's matrix needs its
  // parent's. So the walk can stop here, and many changes in a row cost one walk.
  if (std::exchange(stale_, true)) return;
  for (Transform* child : children_) child->Invalidate();
}

void Transform::UpdateWorld() const {
  world_ = Matrix4::Compose(localPosition_, localRotation_, localScale_);
  // The parent's matrix stands on the left, so that a point goes through the local pose first.
  if (parent_) world_ = parent_->LocalToWorld() * world_;
  stale_ = false;
  ++version_;
}

void Transform::SetLocalPosition(Vector3 position) {
  // An unchanged or refused value returns before Invalidate, and the matrices below remain valid.
  if (position == localPosition_ || !Accepts(position.IsFinite(), "position")) return;
  localPosition_ = position;
  Invalidate();
}

void Transform::SetLocalRotation(Quaternion rotation) {
  if (rotation == localRotation_ || !Accepts(rotation.IsFinite(), "rotation")) return;
  localRotation_ = rotation.Normalized();
  Invalidate();
}

void Transform::SetLocalScale(Vector3 scale) {
  if (scale == localScale_ || !Accepts(scale.IsFinite(), "scale")) return;
  localScale_ = scale;
  Invalidate();
}

void Transform::SetPosition(Vector3 position) {
  SetLocalPosition(parent_ ? parent_->InverseTransformPoint(position) : position);
}

void Transform::SetRotation(Quaternion rotation) {
  // The world rotation is the parent's times the local one, so the parent's is undone from the
  // left.
  SetLocalRotation(parent_ ? parent_->Rotation().Inverse() * rotation : rotation);
}

// Undoes the poses from the root downwards, each in reverse: position, rotation, scale. With a
// parent at x = 10 scaled by 2 and not rotated, the world's x = 14 becomes (14 - 10) / 2 = 2
// there. No matrix is inverted, so a scale of zero does no harm.
Vector3 Transform::InverseTransformPoint(Vector3 world) const {
  const Vector3 inParent = parent_ ? parent_->InverseTransformPoint(world) : world;
  return Unscale(localRotation_.Inverse() * (inParent - localPosition_), localScale_);
}

void Transform::SetForward(Vector3 direction) {
  if (direction.Normalized() != Vector3::Zero) SetRotation(Quaternion::LookRotation(direction));
}

void Transform::SetUp(Vector3 direction) {
  // Turns from the world's axis, not from the present rotation, so any earlier twist around the
  // direction is lost.
  if (direction.Normalized() != Vector3::Zero) SetRotation(Quaternion::FromToRotation(Vector3::Up, direction));
}

void Transform::SetRight(Vector3 direction) {
  if (direction.Normalized() != Vector3::Zero) SetRotation(Quaternion::FromToRotation(Vector3::Right, direction));
}

void Transform::LookAt(Vector3 point, Vector3 up) {
  const Vector3 direction = (point - Position()).Normalized();
  // A point at the transform's own position gives no direction, and the rotation stays.
  if (direction != Vector3::Zero) SetRotation(Quaternion::LookRotation(direction, up));
}

void Transform::Translate(Vector3 offset, Space space) {
  // The offset is rotated but not scaled: in either space a length of 1 moves it by 1 in the
  // world.
  SetPosition(Position() + (space == Space::Self ? Rotation() * offset : offset));
}

void Transform::Rotate(Vector3 degrees, Space space) {
  const Quaternion turn = Quaternion::Euler(degrees);
  // A turn multiplied on the right is about the object's own axes, one on the left about the
  // world's.
  space == Space::Self ? SetLocalRotation(localRotation_ * turn) : SetRotation(turn * Rotation());
}

void Transform::Rotate(Vector3 axis, float degrees, Space space) {
  const Quaternion turn = Quaternion::AngleAxis(degrees, axis);
  space == Space::Self ? SetLocalRotation(localRotation_ * turn) : SetRotation(turn * Rotation());
}

void Transform::RotateAround(Vector3 point, Vector3 axis, float degrees) {
  // Moves along the circle, then turns by the same angle, so the same side keeps facing the point.
  // Half a turn about the vertical axis through the origin takes (1, 0, 0) to (-1, 0, 0).
  SetPosition(point + Quaternion::AngleAxis(degrees, axis) * (Position() - point));
  Rotate(axis, degrees, Space::World);
}

Transform& Transform::Root() { return parent_ ? parent_->Root() : *this; }

// A transform counts as its own child, by which SetParent also refuses to put an object under
// itself.
bool Transform::IsChildOf(const Transform& ancestor) const {
  return this == &ancestor || (parent_ && parent_->IsChildOf(ancestor));
}

// The list this transform belongs in: its parent's children, else its scene's roots, else null
// when it has neither.
std::vector<Transform*>* Transform::Siblings() const {
  return parent_ ? &parent_->children_ : scene_ ? &scene_->roots_ : nullptr;
}

void Transform::Link(Transform* parent, Scene* scene) {
  // What is made under an object that is being destroyed stands alone.
  if (parent && parent->Owner().dying_) return Link(nullptr, &Scenes::Active());
  // Siblings() reads both links, so they are set before it is called. The fresh order_ is the
  // highest, so adding at the end keeps the list sorted.
  parent_ = parent;
  scene_ = scene;
  order_ = ++lastOrder;
  if (auto* siblings = Siblings()) siblings->push_back(this);
  Invalidate();
}

void Transform::Unlink() {
  // Must come before the links are cleared, since they lead to the list. The cached matrix is left
  // as it is until Link marks it stale.
  if (auto* siblings = Siblings()) siblings->erase(siblings->begin() + SiblingIndex());
  parent_ = nullptr;
  scene_ = nullptr;
}

void Transform::SetParent(Ref<Transform> parent, Keep keep) {
  SceneObject& owner = Owner();
  // Asked before and after the hooks. Having that parent already, or being destroyed, ends the
  // call quietly; a cycle, a dying parent or a mix of template and scene object is logged.
  const auto mayMove = [&] {
    if (parent.Get() == parent_ || owner.dying_) return false;
    if (!parent) return true;
    const SceneObject& holder = parent->Owner();
    if (!parent->IsChildOf(*this) && !holder.dying_ && holder.isTemplate_ == owner.isTemplate_) return true;
    Log::Error("\"{0}\" cannot be put under \"{1}\"", owner.Path(), holder.Path());
    return false;
  };
  if (!mayMove()) return;
  owner.NotifyTree(&Component::OnBeforeParentChanged);
  // The hooks may have moved or destroyed either side.
  if (!mayMove()) return;

  // The world pose is read while the old parent is still linked; afterwards it would come from the
  // new one.
  const Vector3 position = Position();
  const Quaternion rotation = Rotation();
  const Vector3 scale = WorldScale();
  const Ref<Transform> former = parent_;
  // What leaves a kept object is not kept itself.
  Scene* scene = parent ? nullptr : Root().scene_.Get();
  if (scene == &Scenes::Kept()) scene = &Scenes::Active();
  Unlink();
  Link(parent.Get(), scene);
  if (keep == Keep::WorldPose) {
    SetPosition(position);
    SetRotation(rotation);
    // The scales are divided axis by axis: a world scale of 6 under a parent with 2 becomes a
    // local scale of 3.
    SetLocalScale(parent_ ? Unscale(scale, parent_->WorldScale()) : scale);
  }

  // Follows once links and pose are final, so that components reacting to the change see the
  // object in its new place.
  owner.UpdateActivity();
  owner.NotifyTree(&Component::OnParentChanged);
  // Either parent may have been destroyed by the hooks before, so both are held as Ref and tested.
  if (former) former->Owner().Notify(&Component::OnChildrenChanged);
  if (parent) parent->Owner().Notify(&Component::OnChildrenChanged);
}

void Transform::DetachChildren() {
  for (const Ref<Transform>& child : Children()) {
    // Children() gives a list of its own, which is needed as each SetParent shortens children_. A
    // hook may have destroyed a child that is still to come.
    if (child) child->SetParent(nullptr);
  }
}

// Steps through direct children by name, the first sibling winning; ".." goes up and "." stays.
// Empty parts are dropped, so "/Arm" means the same as "Arm", and an empty path gives this
// transform. Going above the root gives null.
Ref<Transform> Transform::Find(std::string_view path) {
  Transform* found = this;
  for (const std::string& name : Text::Split(path, "/", Text::EmptyParts::Drop)) {
    if (name == "..") {
      found = found->parent_;
    } else if (name != ".") {
      const auto child =
          std::ranges::find_if(found->children_, [&](Transform* one) { return one->Owner().Name() == name; });
      found = child == found->children_.end() ? nullptr : *child;
    }
    if (!found) break;
  }
  return found;
}

int Transform::SiblingIndex() const {
  const auto* siblings = Siblings();
  // A binary search, which is right only while the siblings are sorted by order_.
  return siblings
             ? static_cast<int>(std::ranges::lower_bound(*siblings, order_, {}, &Transform::order_) - siblings->begin())
             : 0;
}

void Transform::SetSiblingIndex(int index) {
  auto* siblings = Siblings();
  if (!siblings) return;
  index = Clamp(index, 0, static_cast<int>(siblings->size()) - 1);
  const int former = SiblingIndex();
  if (index == former) return;
  siblings->erase(siblings->begin() + former);
  siblings->insert(siblings->begin() + index, this);
  // Everything from the new place on is numbered afresh to stay sorted. With orders 3, 5, 8, 9,
  // moving the last to index 1 gives 3, 9, 5, 8, renumbered to 3, 10, 11, 12 if 9 was the latest
  // number.
  for (auto later = siblings->begin() + index; later != siblings->end(); ++later) (*later)->order_ = ++lastOrder;
  if (parent_) parent_->Owner().Notify(&Component::OnChildrenChanged);
}

DESCRIBE(Transform) {
  using T = Transform;
  type.Inherits<Component>()
      .Property<&T::LocalPosition, &T::SetLocalPosition>()
      .Property<&T::LocalRotation, &T::SetLocalRotation>()
      .Property<&T::LocalEulerAngles, &T::SetLocalEulerAngles>()
      .Property<&T::LocalScale, &T::SetLocalScale>()
      .Property<&T::Position, &T::SetPosition>()
      .Property<&T::Rotation, &T::SetRotation>()
      .Property<&T::EulerAngles, &T::SetEulerAngles>()
      .Property<&T::Forward, &T::SetForward>()
      .Property<&T::Up, &T::SetUp>()
      .Property<&T::Right, &T::SetRight>()
      .Properties<&T::WorldScale, &T::Parent, &T::Root, &T::ChildCount, &T::SiblingIndex>()
      .Methods<&T::RotateAround, &T::TransformPoint, &T::InverseTransformPoint, &T::TransformDirection,
               &T::InverseTransformDirection, &T::DetachChildren, &T::IsChildOf, &T::GetChild, &T::Children, &T::Find,
               &T::SetSiblingIndex, &T::SetAsFirstSibling, &T::SetAsLastSibling>();
  type.Methods<&T::LookAt>().Defaults({Vector3::Up});
  type.Methods<&T::Translate>().Defaults({Space::Self});
  // Rotate has two overloads, so each has to be picked by its signature.
  type.Methods<Overload<void(Vector3, Space)>(&T::Rotate)>().Defaults({Space::Self});
  type.Methods<Overload<void(Vector3, float, Space)>(&T::Rotate)>().Defaults({Space::Self});
  type.Methods<&T::SetParent>().Defaults({Keep::WorldPose});
}

}  // namespace engine
