#pragma once
#include <array>

#include "engine/base/Nullable.h"
#include "engine/base/math/Shapes.h"
#include "engine/scene/Component.h"

namespace engine {

DESCRIBED_ENUM(Axis2D, Horizontal, Vertical);

inline constexpr Axis2D BothAxes[] = {Axis2D::Horizontal, Axis2D::Vertical};
constexpr float& Along(Vector2& vector, Axis2D axis) { return axis == Axis2D::Horizontal ? vector.x : vector.y; }
constexpr float Along(const Vector2& vector, Axis2D axis) { return axis == Axis2D::Horizontal ? vector.x : vector.y; }

DESCRIBED_ENUM(Alignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);

// As shares of a rect, from its bottom left.
constexpr Vector2 PointOf(Alignment alignment) { return {int(alignment) % 3 * 0.5f, 1 - int(alignment) / 3 * 0.5f}; }

// Two corners as shares of the parent's rect. Content may name them: an Alignment, "Stretch", or a band along one axis
// ("StretchTop", "StretchMiddle", "StretchBottom", "StretchLeft", "StretchCenter", "StretchRight").
struct Anchors {
  Vector2 Min{0.5f, 0.5f};
  Vector2 Max{0.5f, 0.5f};

  static const Anchors Stretch;
  static constexpr Anchors At(Alignment place) { return {PointOf(place), PointOf(place)}; }
  static std::optional<Anchors> TryParse(std::string_view name);
  bool operator==(const Anchors&) const = default;

  DESCRIBED(Anchors)
};
inline constexpr Anchors Anchors::Stretch{{0, 0}, {1, 1}};

// A rectangle that hangs in its parent's, with y upwards. The transform's position is the pivot's: it and the anchored
// position agree whichever is written. Under a new parent the anchored position stays, unless the change moved the
// local position. Components of the object hear of a new size or pivot through OnRectChanged.
//
// Content writes Anchors, Pivot, Position (the anchored one) and Size (the size delta; without one it is 100 along an
// axis whose anchors are together, and 0 along a stretched one).
class RectTransform final : public Component {
 public:
  // None when the object has none.
  static Ref<RectTransform> Of(const Component& component) { return component.GetComponent<RectTransform>(); }

  Anchors GetAnchors() const { return anchors_; }
  Vector2 AnchorMin() const { return anchors_.Min; }
  Vector2 AnchorMax() const { return anchors_.Max; }
  Vector2 Pivot() const { return pivot_; }
  // The pivot's place between the anchors, in the parent's space, and the way from there to the pivot.
  Vector2 AnchorPoint();
  Vector2 AnchoredPosition();
  // The size beyond that between the anchors.
  Vector2 SizeDelta();
  // From the lower left anchor to the lower left corner, and the same at the upper right.
  Vector2 OffsetMin() { return AnchoredPosition() - Scale(SizeDelta(), pivot_); }
  Vector2 OffsetMax() { return OffsetMin() + SizeDelta(); }

  // Each keeps the other three of anchors, pivot, anchored position and size delta. Values must be finite.
  void SetAnchors(Anchors anchors);
  void SetAnchorMin(Vector2 min) { SetAnchors({min, anchors_.Max}); }
  void SetAnchorMax(Vector2 max) { SetAnchors({anchors_.Min, max}); }
  void SetPivot(Vector2 pivot);
  void SetAnchoredPosition(Vector2 position);
  void SetSizeDelta(Vector2 delta);

  // Each keeps the opposite corner.
  void SetOffsetMin(Vector2 offset) { SetOffsets(offset, OffsetMax()); }
  void SetOffsetMax(Vector2 offset) { SetOffsets(OffsetMin(), offset); }
  void SetOffsets(Vector2 min, Vector2 max);
  // The size itself, whatever the anchors are. One below 0 is refused.
  void SetSize(Vector2 size);
  void SetSizeAlong(Axis2D axis, float size);
  // Another pivot for a rect that stays where it is.
  void SetPivotInPlace(Vector2 pivot);

  // In its own space, where the pivot is the origin. Never smaller than nothing.
  Rect GetRect();
  Vector2 Size() { return GetRect().Size(); }
  // Lower left, upper left, upper right, lower right.
  std::array<Vector3, 4> WorldCorners();
  Ref<RectTransform> ParentRect();

  void OnParentChanged() override;
  void OnChildrenChanged() override;

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void Change(Vector2& field, Vector2 value, const char* what);
  // Catches up with what happens without notice: a moved transform, and a new parent of a sleeping object.
  void CatchUp();
  void TakeInMove();
  void Place();
  Rect ParentArea() const;
  Vector2 FindAnchorPoint() const;

  Anchors anchors_;
  Vector2 pivot_{0.5f, 0.5f};
  Vector2 position_;
  Optional<Vector2> sizeDelta_;
  Vector2 placedAt_;  // the local position that position_ stands for

  bool placed_ = false;
  Ref<Transform> parent_;
  Ref<RectTransform> parentRect_;
  Vector2 anchorPoint_;  // in the parent's space
  Rect rect_;

  DESCRIBED(RectTransform)
};

// A component that works on its object's rect.
class RectComponent : public Component {
 public:
  RectTransform& GetRectTransform() const {
    if (!rect_) rect_ = RectTransform::Of(*this);
    return *rect_;
  }

 protected:
  RectComponent() = default;

 private:
  mutable Ref<RectTransform> rect_;

  DESCRIBED(RectComponent)
};

}  // namespace engine
