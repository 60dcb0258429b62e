/*
 * Answers the layout's question for a height with the height its scroll view's content prefers, up
 * to the limit, and has no wish for the width.
 */
#include "engine/ui/controls/ScrollFitter.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/ScrollView.h"

namespace engine {

SizeWish ScrollFitter::Wish(Axis2D axis) {
  const Ref<ScrollView> view = GetComponent<ScrollView>();
  if (axis == Axis2D::Horizontal || !view || !view->Content) return {};
  // Content that prefers 300 under a limit of 200 gives 200.
  const float height = std::min(Layout::WishOf(*view->Content, axis).Preferred, mostHeight_);
  return {height, height};
}

DESCRIBE(ScrollFitter) {
  using S = ScrollFitter;
  type.Inherits<LayoutComponent>().Field<&S::mostHeight_, &S::SetMostHeight>("MostHeight");
}

}  // namespace engine
