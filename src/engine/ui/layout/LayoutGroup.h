#pragma once
#include "engine/ui/layout/Layout.h"

namespace engine {

struct Padding {
  float Left = 0, Right = 0, Top = 0, Bottom = 0;

  // Left and top come first.
  float Before(Axis2D axis) const { return axis == Axis2D::Horizontal ? Left : Top; }
  float Sum(Axis2D axis) const { return axis == Axis2D::Horizontal ? Left + Right : Top + Bottom; }
  bool operator==(const Padding&) const = default;

  DESCRIBED(Padding)
};

// Places its children from the top left, where it anchors them, and wishes the room that they need.
class LayoutGroup : public LayoutComponent, public ILayoutSource, public ILayoutController {
 public:
  Padding GetPadding() const { return padding_; }
  void SetPadding(Padding padding) { ChangeLayout(padding_, padding); }
  // Where the children stand when there is room to spare.
  Alignment GetAlignment() const { return alignment_; }
  void SetAlignment(Alignment alignment) { ChangeLayout(alignment_, alignment); }

  bool ArrangesChildren() const override { return true; }

 protected:
  LayoutGroup() = default;

  std::vector<Ref<RectTransform>> Members() const;
  // The own size without the padding.
  float Room(Axis2D axis) const;
  // The share of spare room that comes before the children.
  float Lead(Axis2D axis) const;
  // `start` is measured from the left or top padding.
  void Put(RectTransform& member, Axis2D axis, float start, float size) const;

 private:
  Padding padding_;
  Alignment alignment_ = Alignment::TopLeft;

  DESCRIBED(LayoutGroup)
};

}  // namespace engine
