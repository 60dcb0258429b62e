/*
 * Keeps a rectangle placed within its parent's and in step with the transform. Anchors, pivot,
 * position and size delta are the given values; Place works out the local position and the rect
 * from them, and goes on to the children when the rect has changed. The transform can also be
 * moved directly, so placedAt_ holds what Place wrote last, and TakeInMove turns a difference into
 * a new position. CatchUp has to come before values are read or changed; it also handles the first
 * use and a change of parent.
 */
#include "engine/ui/RectTransform.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/Layout.h"

namespace engine {
namespace {

constexpr float DefaultSize = 100;

}  // namespace

std::optional<Anchors> Anchors::TryParse(std::string_view name) {
  static constexpr std::pair<std::string_view, Anchors> Stretched[] = {{"Stretch", Stretch},
                                                                       {"StretchTop", {{0, 1}, {1, 1}}},
                                                                       {"StretchMiddle", {{0, 0.5f}, {1, 0.5f}}},
                                                                       {"StretchBottom", {{0, 0}, {1, 0}}},
                                                                       {"StretchLeft", {{0, 0}, {0, 1}}},
                                                                       {"StretchCenter", {{0.5f, 0}, {0.5f, 1}}},
                                                                       {"StretchRight", {{1, 0}, {1, 1}}}};
  for (const auto& [known, anchors] : Stretched) {
    if (known == name) return anchors;
  }
  Alignment place;
  return TypeOf<Alignment>().Parse(name, &place) ? std::optional(At(place)) : std::nullopt;
}

Rect RectTransform::ParentArea() const { return parentRect_ ? parentRect_->rect_ : Rect{}; }

Vector2 RectTransform::FindAnchorPoint() const {
  const Rect area = ParentArea();
  // In a parent from -100 to 100, anchors 0.25 to 0.75 give -50 with a pivot of 0, and 50 with a
  // pivot of 1.
  return area.Min() + Scale(area.Size(), anchors_.Min + Scale(anchors_.Max - anchors_.Min, pivot_));
}

void RectTransform::TakeInMove() {
  const Vector2 local = GetTransform().LocalPosition().XY();
  // With the anchor point at 5, a transform moved to 30 gives the position 25; an unmoved one
  // keeps its exact number.
  if (std::exchange(placedAt_, local) != local) position_ = local - anchorPoint_;
}

void RectTransform::CatchUp() {
  const Ref<Transform> parent = GetTransform().Parent();
  if (placed_ && parent == parent_) {
    if (parentRect_) parentRect_->CatchUp();
    return TakeInMove();
  }
  // One part that is not finite spoils the sum, so a single test covers them.
  const Vector2 sum = anchors_.Min + anchors_.Max + pivot_ + position_ + sizeDelta_.value_or(Vector2::Zero);
  if (!Accepts(*this, IsFinite(sum), "content")) {
    anchors_ = {};
    pivot_ = anchors_.Min;
    position_ = {};
    sizeDelta_.reset();
  }
  if (!sizeDelta_) {
    const Vector2 span = anchors_.Max - anchors_.Min;
    // With StretchTop this gives 0 across, which fills the parent's width, and 100 in height.
    sizeDelta_ = Vector2{span.x == 0 ? DefaultSize : 0, span.y == 0 ? DefaultSize : 0};
  }
  // The parent's own catching up may place this rect too, which does no harm.
  const Ref<RectTransform> parentRect = parent ? Of(*parent) : nullptr;
  if (parentRect) parentRect->CatchUp();
  placed_ = true;
  parent_ = parent;
  parentRect_ = parentRect;
  // The new anchor point comes first: if the transform moved along with the change of parent, its
  // position is then counted from there.
  anchorPoint_ = FindAnchorPoint();
  TakeInMove();
  Place();
}

void RectTransform::Place() {
  Transform& transform = GetTransform();
  anchorPoint_ = FindAnchorPoint();
  const Vector2 local = anchorPoint_ + position_;
  transform.SetLocalPosition({local.x, local.y, transform.LocalPosition().z});
  // Read back, so that TakeInMove compares with the very numbers that the transform holds.
  placedAt_ = transform.LocalPosition().XY();

  // With a parent width of 200, anchors 0 to 1 and a delta of -20, the width is 180.
  Vector2 size = Scale(ParentArea().Size(), anchors_.Max - anchors_.Min) + *sizeDelta_;
  size = {std::max(size.x, 0.0f), std::max(size.y, 0.0f)};
  // Counted from the pivot: a width of 100 with a pivot of 0.25 reaches from -25 to 75.
  const Rect rect{-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
  // Children are placed by the rect alone, so a mere move ends here.
  if (std::exchange(rect_, rect) == rect) return;

  for (int i = 0; i < transform.ChildCount(); ++i) {
    const Ref<RectTransform> child = Of(transform.GetChild(i));
    if (!child || !child->placed_ || child->parent_ != &transform) continue;
    // A child that caught up before this rect existed has not noted it yet.
    child->parentRect_ = this;
    // Has to precede Place, which would overwrite a move not yet taken in.
    child->TakeInMove();
    child->Place();
  }
  Layout::MarkDirty(*this);
  Owner().Notify(&Component::OnRectChanged);
}

void RectTransform::Change(Vector2& field, Vector2 value, const char* what) {
  if (!Accepts(*this, IsFinite(value), what)) return;
  CatchUp();
  if (std::exchange(field, value) != value) Place();
}

Vector2 RectTransform::AnchorPoint() {
  CatchUp();
  return anchorPoint_;
}

Vector2 RectTransform::AnchoredPosition() {
  CatchUp();
  return position_;
}

Vector2 RectTransform::SizeDelta() {
  CatchUp();
  return *sizeDelta_;
}

Rect RectTransform::GetRect() {
  CatchUp();
  return rect_;
}

Ref<RectTransform> RectTransform::ParentRect() {
  CatchUp();
  return parentRect_;
}

void RectTransform::SetAnchors(Anchors anchors) {
  if (!Accepts(*this, IsFinite(anchors.Min + anchors.Max), "anchor")) return;
  CatchUp();
  if (std::exchange(anchors_, anchors) != anchors) Place();
}

void RectTransform::SetPivot(Vector2 pivot) { Change(pivot_, pivot, "pivot"); }
void RectTransform::SetAnchoredPosition(Vector2 position) { Change(position_, position, "position"); }

void RectTransform::SetSizeDelta(Vector2 delta) {
  // The size delta has no value until the first CatchUp, and Change takes a reference to it.
  CatchUp();
  Change(*sizeDelta_, delta, "size");
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
  if (!Accepts(*this, IsFinite(max - min), "offset")) return;
  CatchUp();
  sizeDelta_ = max - min;
  // Offsets of 10 and -10 with a pivot of 0.5 give a delta of -20 and a position of 0; with
  // anchors 0 to 1 that is 10 in from each side.
  position_ = min + Scale(max - min, pivot_);
  Place();
}

void RectTransform::SetSize(Vector2 size) {
  if (!Accepts(*this, size.x >= 0 && size.y >= 0, "size")) return;
  CatchUp();
  SetSizeDelta(size - Scale(ParentArea().Size(), anchors_.Max - anchors_.Min));
}

void RectTransform::SetSizeAlong(Axis2D axis, float size) {
  if (!Accepts(*this, size >= 0, "size")) return;
  Vector2 delta = SizeDelta();
  Along(delta, axis) = size - Along(ParentArea().Size(), axis) * Along(anchors_.Max - anchors_.Min, axis);
  SetSizeDelta(delta);
}

void RectTransform::SetPivotInPlace(Vector2 pivot) {
  if (!Accepts(*this, IsFinite(pivot), "pivot")) return;
  const Vector2 shift = Scale(pivot - pivot_, Size());
  Transform& transform = GetTransform();
  // The pivot's shift, scaled and turned into the parent's space, is added so that the rect stays
  // where it is. From pivot 0 to 0.5, a width of 100 shifts it by 50.
  const Vector3 place =
      transform.LocalPosition() + transform.LocalRotation() * Scale(transform.LocalScale(), {shift.x, shift.y, 0});
  SetPivot(pivot);
  // SetPivot has put the transform back at the old anchored position; the next CatchUp takes this
  // place in as the new one.
  transform.SetLocalPosition(place);
}

std::array<Vector3, 4> RectTransform::WorldCorners() {
  const Rect rect = GetRect();
  const Vector2 min = rect.Min(), max = rect.Max();
  const auto toWorld = [this](float x, float y) { return GetTransform().TransformPoint({x, y, 0}); };
  return {toWorld(min.x, min.y), toWorld(min.x, max.y), toWorld(max.x, max.y), toWorld(max.x, min.y)};
}

void RectTransform::OnWake() { CatchUp(); }
void RectTransform::OnEnable() { Layout::MarkDirty(*this); }

void RectTransform::OnDisable() {
  // The parent's layout is marked here, not the rect's own, and without a parent rect there is
  // nothing to mark.
  if (parentRect_) Layout::MarkDirty(*parentRect_);
}

void RectTransform::OnDestroy() { Canvas::MarkTreeChanged(*this); }
void RectTransform::OnParentChanged() { CatchUp(); }

void RectTransform::OnChildrenChanged() {
  Layout::MarkDirty(*this);
  Canvas::MarkTreeChanged(*this);
}

DESCRIBE(Anchors) { type.Fields<&Anchors::Min, &Anchors::Max>().Text<&Anchors::TryParse>(); }

DESCRIBE(RectTransform) {
  using R = RectTransform;
  // Before everything else, so that rects are in place when the object's other components wake.
  type.Inherits<Component>()
      .ExecutionOrder(-20000)
      .Field<&R::anchors_, &R::SetAnchors>("Anchors")
      .Field<&R::pivot_, &R::SetPivot>("Pivot")
      .Field<&R::position_, &R::SetAnchoredPosition>("Position")
      .Field<&R::sizeDelta_, &R::SetSizeDelta>("Size")
      .Field<&R::placedAt_>("PlacedAt")
      .Property<&R::AnchorMin, &R::SetAnchorMin>()
      .Property<&R::AnchorMax, &R::SetAnchorMax>()
      .Property<&R::AnchoredPosition, &R::SetAnchoredPosition>()
      .Property<&R::SizeDelta, &R::SetSizeDelta>()
      .Property<&R::OffsetMin, &R::SetOffsetMin>()
      .Property<&R::OffsetMax, &R::SetOffsetMax>()
      .Property<&R::GetRect>("Rect")
      .Methods<&R::SetOffsets, &R::SetSize, &R::SetSizeAlong, &R::SetPivotInPlace, &R::WorldCorners, &R::ParentRect>();
}

DESCRIBE(RectComponent) {
  type.Inherits<Component>().Requires<RectTransform>().Property<&RectComponent::GetRectTransform>("RectTransform");
}

}  // namespace engine
