#pragma once
#include "engine/ui/layout/Layout.h"

namespace engine {

// On a scroll view: its window wishes to be as high as the content, up to a limit.
class ScrollFitter : public LayoutComponent, public ILayoutSource, public ILayoutController {
 public:
  float MostHeight() const { return mostHeight_; }
  void SetMostHeight(float height) { ChangeLayout(mostHeight_, height); }

  SizeWish Wish(Axis2D axis) override;
  // It places nothing, but as a layout it passes a change of the content on to those above.
  bool ArrangesChildren() const override { return true; }
  void Arrange(Axis2D) override {}

 private:
  float mostHeight_ = 0;

  DESCRIBED(ScrollFitter)
};

}  // namespace engine
