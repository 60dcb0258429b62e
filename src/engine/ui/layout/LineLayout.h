#pragma once
#include "engine/ui/layout/LayoutGroup.h"

namespace engine {

// Whether a child keeps its own size, gets the one it wishes, or also shares in the room that is left over.
DESCRIBED_ENUM(ChildSize, Own, Wished, Expanded);

// Children one after the other.
class LineLayout : public LayoutGroup {
 public:
  float Spacing() const { return spacing_; }
  void SetSpacing(float spacing) { ChangeLayout(spacing_, spacing); }
  ChildSize ChildWidth() const { return childWidth_; }
  void SetChildWidth(ChildSize mode) { ChangeLayout(childWidth_, mode); }
  ChildSize ChildHeight() const { return childHeight_; }
  void SetChildHeight(ChildSize mode) { ChangeLayout(childHeight_, mode); }

  SizeWish Wish(Axis2D axis) override;
  void Arrange(Axis2D axis) override;

 protected:
  explicit LineLayout(Axis2D direction) : direction_(direction) {}

 private:
  std::vector<SizeWish> WishesOf(const std::vector<Ref<RectTransform>>& members, Axis2D axis) const;
  SizeWish Total(const std::vector<SizeWish>& wishes, Axis2D axis) const;

  Axis2D direction_;
  float spacing_ = 0;
  ChildSize childWidth_ = ChildSize::Own;
  ChildSize childHeight_ = ChildSize::Own;

  DESCRIBED(LineLayout)
};

class HorizontalLayout : public LineLayout {
 public:
  HorizontalLayout() : LineLayout(Axis2D::Horizontal) {}

  DESCRIBED(HorizontalLayout)
};

class VerticalLayout : public LineLayout {
 public:
  VerticalLayout() : LineLayout(Axis2D::Vertical) {}

  DESCRIBED(VerticalLayout)
};

}  // namespace engine
