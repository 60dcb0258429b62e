#pragma once
#include "engine/ui/layout/Layout.h"

namespace engine {

// Overrules what the object's other components wish of the layout around it. A value below 0 leaves theirs.
class LayoutItem : public LayoutComponent, public ILayoutSource {
 public:
  // The parent's layout leaves the object alone.
  bool Ignored() const { return ignored_; }
  void SetIgnored(bool ignored) { ChangeLayout(ignored_, ignored); }
  Vector2 MinSize() const { return min_; }
  void SetMinSize(Vector2 size) { ChangeLayout(min_, size); }
  Vector2 PreferredSize() const { return preferred_; }
  void SetPreferredSize(Vector2 size) { ChangeLayout(preferred_, size); }
  Vector2 Flexible() const { return flexible_; }
  void SetFlexible(Vector2 shares) { ChangeLayout(flexible_, shares); }

  SizeWish Wish(Axis2D axis) override { return {Along(min_, axis), Along(preferred_, axis), Along(flexible_, axis)}; }
  int WishPriority() const override { return 1; }

 private:
  bool ignored_ = false;
  Vector2 min_{-1, -1}, preferred_{-1, -1}, flexible_{-1, -1};

  DESCRIBED(LayoutItem)
};

}  // namespace engine
