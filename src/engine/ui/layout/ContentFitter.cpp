#include "engine/ui/layout/ContentFitter.h"

#include "engine/base/types/Describe.h"

namespace engine {

void ContentFitter::Arrange(Axis2D axis) {
  const FitMode mode = axis == Axis2D::Horizontal ? horizontal_ : vertical_;
  if (mode == FitMode::Free) return;
  const SizeWish wish = Layout::WishOf(GetRectTransform(), axis);
  GetRectTransform().SetSizeAlong(axis, mode == FitMode::Min ? wish.Min : wish.Preferred);
}

DESCRIBE(ContentFitter) {
  using C = ContentFitter;
  type.Inherits<LayoutComponent>()
      .Field<&C::horizontal_, &C::SetHorizontal>("Horizontal")
      .Field<&C::vertical_, &C::SetVertical>("Vertical");
}

}  // namespace engine
