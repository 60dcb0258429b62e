/*
 * Turns what an object's components wish into that object's own size, each axis by its own mode.
 * The layout pass applies the size, and a parent's layout can ask for the same number ahead of
 * that.
 */
#include "engine/ui/layout/ContentFitter.h"

#include "engine/base/types/Describe.h"

namespace engine {

std::optional<float> ContentFitter::Fitted(Axis2D axis) const {
  const FitMode mode = axis == Axis2D::Horizontal ? horizontal_ : vertical_;
  if (mode == FitMode::Free) return std::nullopt;
  const SizeWish wish = Layout::WishOf(GetRectTransform(), axis);
  return mode == FitMode::Min ? wish.Min : wish.Preferred;
}

// A parent is arranged before its children, so the plain size of a fitted child could still be the
// one from before the fit.
float ContentFitter::SettledSize(RectTransform& rect, Axis2D axis) {
  const Ref<ContentFitter> fitter = rect.GetComponent<ContentFitter>();
  const std::optional<float> fitted = fitter && fitter->IsActiveAndEnabled() ? fitter->Fitted(axis) : std::nullopt;
  return fitted.value_or(Along(rect.Size(), axis));
}

void ContentFitter::Arrange(Axis2D axis) {
  if (const std::optional<float> size = Fitted(axis)) GetRectTransform().SetSizeAlong(axis, *size);
}

DESCRIBE(ContentFitter) {
  using C = ContentFitter;
  type.Inherits<LayoutComponent>()
      .Field<&C::horizontal_, &C::SetHorizontal>("Horizontal")
      .Field<&C::vertical_, &C::SetVertical>("Vertical");
}

}  // namespace engine
