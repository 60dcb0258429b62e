#pragma once
#include "engine/ui/layout/Layout.h"

namespace engine {

DESCRIBED_ENUM(FitMode, Free, Min, Preferred);

// Gives its rect the size that the object's label, image or layout wishes.
class ContentFitter : public LayoutComponent, public ILayoutController {
 public:
  FitMode Horizontal() const { return horizontal_; }
  void SetHorizontal(FitMode mode) { ChangeLayout(horizontal_, mode); }
  FitMode Vertical() const { return vertical_; }
  void SetVertical(FitMode mode) { ChangeLayout(vertical_, mode); }

  // The size that the rect has, or gets from its fitter when that has its turn.
  static float SettledSize(RectTransform& rect, Axis2D axis);

  bool ArrangesChildren() const override { return false; }
  void Arrange(Axis2D axis) override;

 private:
  // None along a free axis.
  std::optional<float> Fitted(Axis2D axis) const;

  FitMode horizontal_ = FitMode::Free;
  FitMode vertical_ = FitMode::Free;

  DESCRIBED(ContentFitter)
};

}  // namespace engine
