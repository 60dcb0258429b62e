/*
 * Places children one after the other along one axis and aligns or stretches each of them across
 * it. Both the wish and the arranging begin with the children's wishes and add them up the same
 * way. Along the line, children grow together from their minimum to their preferred size, and what
 * is left goes to the flexible ones or into the alignment.
 */
#include "engine/ui/layout/LineLayout.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/layout/ContentFitter.h"

namespace engine {

std::vector<SizeWish> LineLayout::WishesOf(const std::vector<Ref<RectTransform>>& members, Axis2D axis) const {
  const ChildSize mode = axis == Axis2D::Horizontal ? childWidth_ : childHeight_;
  std::vector<SizeWish> wishes;
  for (const Ref<RectTransform>& member : members) {
    const float own = mode == ChildSize::Own ? ContentFitter::SettledSize(*member, axis) : 0;
    // A child that keeps its own size has the same minimum and preferred size and no share, so the
    // line neither shrinks nor stretches it.
    SizeWish& wish =
        wishes.emplace_back(mode == ChildSize::Own ? SizeWish{own, own, 0} : Layout::WishOf(*member, axis));
    // A larger share that the child wishes itself is kept.
    if (mode == ChildSize::Expanded) wish.Flexible = std::max(wish.Flexible, 1.0f);
  }
  return wishes;
}

SizeWish LineLayout::Total(const std::vector<SizeWish>& wishes, Axis2D axis) const {
  const bool inLine = axis == direction_;
  // Children of 50 and 80 with a spacing of 10 need 140 along the line, but 80 across it.
  const auto join = [&](float a, float b) { return inLine ? a + b : std::max(a, b); };
  // The size is unsigned, so an empty list must not reach the subtraction.
  const float gaps = inLine && !wishes.empty() ? spacing_ * (wishes.size() - 1) : 0;
  SizeWish total{gaps, gaps, 0};
  for (const SizeWish& wish : wishes) {
    total = {join(total.Min, wish.Min), join(total.Preferred, wish.Preferred), join(total.Flexible, wish.Flexible)};
  }
  return total;
}

SizeWish LineLayout::Wish(Axis2D axis) {
  const SizeWish total = Total(WishesOf(Members(), axis), axis);
  const float padding = GetPadding().Sum(axis);
  // Flexible is a share and not a length, so it gets no padding.
  return {total.Min + padding, total.Preferred + padding, total.Flexible};
}

void LineLayout::Arrange(Axis2D axis) {
  const std::vector<Ref<RectTransform>> members = Members();
  const std::vector<SizeWish> wishes = WishesOf(members, axis);
  const float room = Room(axis);

  if (axis != direction_) {
    for (size_t i = 0; i < members.size(); ++i) {
      // Across the line, a flexible child takes all the room and others stop at their preferred
      // size. The minimum holds even in a smaller room, where the child then sticks out.
      const float size = Clamp(room, wishes[i].Min, wishes[i].Flexible > 0 ? INFINITY : wishes[i].Preferred);
      Put(*members[i], axis, (room - size) * Lead(axis), size);
    }
    return;
  }

  const SizeWish total = Total(wishes, axis);
  // How far all children get from minimum to preferred. With minimums of 50 and 50, preferred
  // sizes of 100 and 200 and no spacing, a room of 200 gives 0.5, so they become 75 and 125.
  const float granted = InverseLerp(total.Min, total.Preferred, room);
  const float spare = std::max(room - total.Preferred, 0.0f);
  // A spare 90 with shares of 1 and 2 adds 30 and 60.
  const float perShare = total.Flexible > 0 ? spare / total.Flexible : 0;
  // Flexible children use up the spare room, so the alignment counts only without them.
  float start = total.Flexible > 0 ? 0 : spare * Lead(axis);
  for (size_t i = 0; i < members.size(); ++i) {
    const float size = Lerp(wishes[i].Min, wishes[i].Preferred, granted) + wishes[i].Flexible * perShare;
    Put(*members[i], axis, start, size);
    start += size + spacing_;
  }
}

DESCRIBE(LineLayout) {
  using L = LineLayout;
  type.Inherits<LayoutGroup>()
      .Field<&L::spacing_, &L::SetSpacing>("Spacing")
      .Field<&L::childWidth_, &L::SetChildWidth>("ChildWidth")
      .Field<&L::childHeight_, &L::SetChildHeight>("ChildHeight");
}
DESCRIBE(HorizontalLayout) { type.Inherits<LineLayout>(); }
DESCRIBE(VerticalLayout) { type.Inherits<LineLayout>(); }

}  // namespace engine
