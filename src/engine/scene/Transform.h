#pragma once
#include "engine/base/math/Matrix.h"
#include "engine/scene/Component.h"

namespace engine {

DESCRIBED_ENUM(Space, World, Self);

// What stays as it is when an object gets another parent.
DESCRIBED_ENUM(Keep, WorldPose, LocalPose);

// A scene object's place: in the hierarchy and in space. A value that is not finite is refused with an error.
class Transform final : public Component {
 public:
  Vector3 LocalPosition() const { return localPosition_; }
  Quaternion LocalRotation() const { return localRotation_; }
  Vector3 LocalEulerAngles() const { return localRotation_.EulerAngles(); }
  Vector3 LocalScale() const { return localScale_; }
  void SetLocalPosition(Vector3 position);
  void SetLocalRotation(Quaternion rotation);
  void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
  void SetLocalScale(Vector3 scale);

  Vector3 Position() const { return parent_ ? LocalToWorld().Translation() : localPosition_; }
  Quaternion Rotation() const { return parent_ ? parent_->Rotation() * localRotation_ : localRotation_; }
  Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
  // The product of the scales up to the root; exact unless a turned child stands under an uneven scale.
  Vector3 WorldScale() const { return parent_ ? Scale(parent_->WorldScale(), localScale_) : localScale_; }
  void SetPosition(Vector3 position);
  void SetRotation(Quaternion rotation);
  void SetEulerAngles(Vector3 degrees) { SetRotation(Quaternion::Euler(degrees)); }

  Vector3 Forward() const { return Rotation() * Vector3::Forward; }
  Vector3 Up() const { return Rotation() * Vector3::Up; }
  Vector3 Right() const { return Rotation() * Vector3::Right; }
  // A zero direction changes nothing.
  void SetForward(Vector3 direction);
  void SetUp(Vector3 direction);
  void SetRight(Vector3 direction);
  void LookAt(Vector3 point, Vector3 up = Vector3::Up);

  void Translate(Vector3 offset, Space space = Space::Self);
  void Rotate(Vector3 degrees, Space space = Space::Self);
  void Rotate(Vector3 axis, float degrees, Space space = Space::Self);
  void RotateAround(Vector3 point, Vector3 axis, float degrees);

  const Matrix4& LocalToWorld() const {
    if (stale_) UpdateWorld();
    return world_;
  }
  Vector3 TransformPoint(Vector3 local) const { return LocalToWorld().MultiplyPoint(local); }
  Vector3 InverseTransformPoint(Vector3 world) const;
  Vector3 TransformDirection(Vector3 local) const { return Rotation() * local; }
  Vector3 InverseTransformDirection(Vector3 world) const { return Rotation().Inverse() * world; }
  // Differs from its last value whenever the world pose may have changed: for services that mirror the pose.
  uint32_t WorldVersion() const {
    if (stale_) UpdateWorld();
    return version_;
  }

  Ref<Transform> Parent() const { return parent_; }
  Transform& Root();
  // Appends to the new parent's children, or with none to the scene's roots.
  void SetParent(Ref<Transform> parent, Keep keep = Keep::WorldPose);
  void DetachChildren();
  // Also true of `ancestor` itself.
  bool IsChildOf(const Transform& ancestor) const;

  int ChildCount() const { return static_cast<int>(children_.size()); }
  // Throws std::out_of_range.
  Transform& GetChild(int index) const { return *children_.at(index); }
  // A copy, so that the hierarchy may change during the walk.
  std::vector<Ref<Transform>> Children() const { return {children_.begin(), children_.end()}; }
  // A descendant by "Child/Grandchild", inactive ones too; ".." goes up.
  Ref<Transform> Find(std::string_view path);

  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }

 private:
  friend class SceneObject;
  friend class Instantiation;
  friend class detail::Search;

  Transform() = default;

  bool Accepts(bool isFinite, const char* what) const;
  void Invalidate();
  void UpdateWorld() const;
  // None for a template's root.
  std::vector<Transform*>* Siblings() const;
  void Link(Transform* parent, Scene* scene);
  void Unlink();

  Vector3 localPosition_;
  Quaternion localRotation_;
  Vector3 localScale_ = Vector3::One;
  mutable bool stale_ = true;  // then all descendants are too
  mutable uint32_t version_ = 0;
  mutable Matrix4 world_;

  Transform* parent_ = nullptr;
  Ref<Scene> scene_;    // of a root
  uint64_t order_ = 0;  // grows along the siblings
  std::vector<Transform*> children_;

  DESCRIBED(Transform)
};

}  // namespace engine
