/*
 * Holds what the layouts of children have in common: which children take part, how much room there
 * is inside the padding, and how a child is put in its place. A derived layout computes starts and
 * sizes from the top left, and Put turns them into anchors, size and position.
 */
#include "engine/ui/layout/LayoutGroup.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/layout/LayoutItem.h"

namespace engine {

std::vector<Ref<RectTransform>> LayoutGroup::Members() const {
  std::vector<Ref<RectTransform>> members;
  for (const Ref<Transform>& child : GetTransform().Children()) {
    if (!child->Owner().ActiveInHierarchy() || child->Owner().IsDoomed()) continue;
    const Ref<LayoutItem> item = child->GetComponent<LayoutItem>();
    // Only an enabled item can take its object out; a disabled one has no say.
    if (item && item->Enabled() && item->Ignored()) continue;
    if (const Ref<RectTransform> rect = RectTransform::Of(*child)) members.push_back(rect);
  }
  return members;
}

float LayoutGroup::Room(Axis2D axis) const { return Along(GetRectTransform().Size(), axis) - padding_.Sum(axis); }

float LayoutGroup::Lead(Axis2D axis) const {
  // Points count y from the bottom but layouts start at the top, so y is turned around: a point
  // with y = 1 leaves no room before the children.
  return axis == Axis2D::Horizontal ? PointOf(alignment_).x : 1 - PointOf(alignment_).y;
}

void LayoutGroup::Put(RectTransform& member, Axis2D axis, float start, float size) const {
  size = std::max(size, 0.0f);
  start += padding_.Before(axis);
  // Read before the anchors change, so that the size along the other axis is kept.
  Vector2 wanted = member.Size();
  Along(wanted, axis) = size;
  member.SetAnchors(Anchors::At(Alignment::TopLeft));
  member.SetSizeDelta(wanted);
  Vector2 position = member.AnchoredPosition();
  const Vector2 pivot = member.Pivot();
  // The position is that of the pivot, and y grows upward. A start of 20 and a size of 100 with
  // the pivot in the middle give 70 across, or -70 down.
  Along(position, axis) = axis == Axis2D::Horizontal ? start + size * pivot.x : -start - size * (1 - pivot.y);
  member.SetAnchoredPosition(position);
}

DESCRIBE(Padding) { type.Fields<&Padding::Left, &Padding::Right, &Padding::Top, &Padding::Bottom>(); }

DESCRIBE(LayoutGroup) {
  using L = LayoutGroup;
  type.Inherits<LayoutComponent>()
      .Field<&L::padding_, &L::SetPadding>("Padding")
      .Field<&L::alignment_, &L::SetAlignment>("Alignment");
}

}  // namespace engine
