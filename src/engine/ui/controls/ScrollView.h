#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/pointer/PointerEvent.h"

namespace engine {

// What happens at the content's ends.
DESCRIBED_ENUM(ScrollEnds, Open, Elastic, Clamped);

// Moves its content behind a window, in real time. It cuts nothing off: that takes a RectMask on the window. Its drag
// handlers may be called by a child that passes its own drags on.
class ScrollView : public RectComponent, public IDragHandler, public IScrollHandler {
 public:
  Ref<RectTransform> Content;  // its parent is the window
  bool Horizontal = false;
  bool Vertical = true;
  ScrollEnds Ends = ScrollEnds::Elastic;
  float Elasticity = 0.1f;  // about the seconds that it takes to spring back
  float Inertia = 0.135f;   // the share of its speed that is left after a second; 0 stops it on release
  float WheelStep = 60;     // units a notch
  Vector2 Velocity;
  // With the normalised position, once in a frame in which that has changed.
  BindableEvent<Vector2> OnValueChanged;

  // (0, 0) shows the content's bottom left and (0, 1) its top left. Both bring the layout up to date first.
  Vector2 NormalizedPosition();
  void SetNormalizedPosition(Vector2 position);
  float HorizontalPosition() { return NormalizedPosition().x; }
  void SetHorizontalPosition(float position) { ScrollTo(Axis2D::Horizontal, position); }
  float VerticalPosition() { return NormalizedPosition().y; }
  void SetVerticalPosition(float position) { ScrollTo(Axis2D::Vertical, position); }
  // As near to the window's middle as the ends let the part of the content come.
  void ScrollToPart(RectTransform& part);
  void StopMovement() { Velocity = {}; }
  bool IsDragged() const { return draggedBy_.has_value(); }

  // A press catches the content while it glides, and is then no click on the part that has come under it.
  DragStart OnDragPossible(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;

 protected:
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  // The content's anchored positions at which its upper or right end, and its lower or left end, meet the window's.
  struct Range {
    float Least, Most;
  };

  bool CanScroll() const { return Content && Content->ParentRect(); }
  bool Scrolls(Axis2D axis) const { return axis == Axis2D::Horizontal ? Horizontal : Vertical; }
  Range RangeAlong(Axis2D axis) const;
  float PlaceAlong(Axis2D axis) const { return Along(Content->AnchoredPosition(), axis); }
  void MoveAlong(Axis2D axis, float place);
  void ScrollTo(Axis2D axis, float position);
  void Glide(Axis2D axis, float seconds);

  std::optional<int> draggedBy_;
  Vector2 dragStart_, contentAtDragStart_, lastPlace_;
  std::optional<Vector2> reported_;

  DESCRIBED(ScrollView)
};

}  // namespace engine
