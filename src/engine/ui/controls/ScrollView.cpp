/*
 * Lets the player drag, wheel and fling content behind its parent, the window, by writing the
 * content's anchored position. RangeAlong gives the positions between which the content covers the
 * window, and the other methods clamp, stretch or normalise against it. A drag only places the
 * content. The late frame step measures the speed from the place a frame before, and after the
 * release it glides on with that speed or springs back.
 */
#include "engine/ui/controls/ScrollView.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/layout/Layout.h"

namespace engine {
namespace {

constexpr float RestingSpeed = 1;  // units a second
constexpr float SeenSpeed = 50;    // from which on the player sees it glide
constexpr float RestingDistance = 0.05f;
constexpr float SpeedFollowing = 10;  // how fast the speed takes on the pointer's, a second

// A pull beyond the end gives way less and less, and never by more than the window's size.
float Rubber(float pull, float window) {
  // In a window of 200, a pull of 100 moves the content by 200 - 200 / 1.275, about 43.
  return window > 0 ? std::copysign(window - window / (std::abs(pull) * 0.55f / window + 1), pull) : 0;
}

}  // namespace

ScrollView::Range ScrollView::RangeAlong(Axis2D axis) const {
  const Rect window = Content->ParentRect()->GetRect();
  const Transform& transform = Content->GetTransform();
  const float pivot = Along(Content->Pivot(), axis);
  // Content that is smaller than the window rests where its pivot says.
  const float size =
      std::max(Along(Scale(Content->Size(), transform.LocalScale().XY()), axis), Along(window.Size(), axis));
  // Take a window 300 high and content 1000 high, with pivot and anchor at the top. Then most is
  // -300 + 1000 = 700, which shows the bottom, and least is 700 - 700 = 0, which shows the top.
  // For smaller content both are the same.
  const float most = Along(window.Min() - Content->AnchorPoint(), axis) + pivot * size;
  return {most - (size - Along(window.Size(), axis)), most};
}

void ScrollView::MoveAlong(Axis2D axis, float place) {
  Vector2 position = Content->AnchoredPosition();
  Along(position, axis) = place;
  Content->SetAnchoredPosition(position);
}

Vector2 ScrollView::NormalizedPosition() {
  Vector2 position{0, 1};
  Layout::RebuildMarked();
  if (!CanScroll()) return position;
  for (const Axis2D axis : BothAxes) {
    const auto [least, most] = RangeAlong(axis);
    // An axis without room to move keeps its default, as the division would be by zero.
    if (most > least) Along(position, axis) = (most - PlaceAlong(axis)) / (most - least);
  }
  return position;
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
  for (const Axis2D axis : BothAxes) ScrollTo(axis, Along(position, axis));
}

void ScrollView::ScrollTo(Axis2D axis, float position) {
  Layout::RebuildMarked();
  if (!CanScroll()) return;
  const auto [least, most] = RangeAlong(axis);
  // From most to least, because the content moves against the view. It is not clamped, so 1.1 goes
  // a tenth of the range beyond the end.
  MoveAlong(axis, LerpUnclamped(most, least, position));
  Along(Velocity, axis) = 0;
}

void ScrollView::ScrollToPart(RectTransform& part) {
  Layout::RebuildMarked();
  if (!CanScroll()) return;
  RectTransform& window = *Content->ParentRect();
  const auto [lowerLeft, upperLeft, upperRight, lowerRight] = part.WorldCorners();
  // The midpoint of two opposite corners is the part's middle, however it is turned. Its distance
  // from the window's middle is how far the content has to move.
  const Vector2 middle = window.GetTransform().InverseTransformPoint((lowerLeft + upperRight) / 2).XY();
  for (const Axis2D axis : BothAxes) {
    if (!Scrolls(axis)) continue;
    const auto [least, most] = RangeAlong(axis);
    MoveAlong(axis, Clamp(PlaceAlong(axis) + Along(window.GetRect().Center() - middle, axis), least, most));
  }
  StopMovement();
}

DragStart ScrollView::OnDragPossible(const PointerEvent& event) {
  if (!event.IsPrimary()) return DragStart::AfterAWay;
  // Read before StopMovement, which clears the speed.
  const bool glides = !IsDragged() && Velocity.Magnitude() > SeenSpeed;
  StopMovement();
  return glides ? DragStart::AtOnce : DragStart::AfterAWay;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  if (!event.IsPrimary() || !IsActiveAndEnabled() || !CanScroll()) return;
  // In the window's space, since the content's own space moves along with the drag.
  const Optional<Vector2> point = ScreenPoints::ToLocal(*Content->ParentRect(), event.Position, event.EventCamera);
  if (!point) return;
  draggedBy_ = event.PointerId;
  dragStart_ = *point;
  contentAtDragStart_ = lastPlace_ = Content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (draggedBy_ != event.PointerId || !CanScroll()) return;
  RectTransform& window = *Content->ParentRect();
  const Optional<Vector2> point = ScreenPoints::ToLocal(window, event.Position, event.EventCamera);
  for (const Axis2D axis : BothAxes) {
    if (!point || !Scrolls(axis)) continue;
    // Counted from the start of the drag and not from the last event, so that the give beyond an
    // end does not add up.
    const float wanted = Along(contentAtDragStart_ + *point - dragStart_, axis);
    const auto [least, most] = RangeAlong(axis);
    const float held = Ends == ScrollEnds::Open ? wanted : Clamp(wanted, least, most);
    MoveAlong(axis, held + (Ends == ScrollEnds::Elastic ? Rubber(wanted - held, Along(window.Size(), axis)) : 0));
  }
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (draggedBy_ == event.PointerId) draggedBy_.reset();
}

void ScrollView::OnScroll(const PointerEvent& event) {
  if (!CanScroll()) return;
  // In a view that is not vertical, the up and down wheel moves the content sideways.
  const Vector2 notches = Vertical ? -event.Scroll : Vector2{event.Scroll.y - event.Scroll.x, 0};
  for (const Axis2D axis : BothAxes) {
    if (!Scrolls(axis)) continue;
    const float wanted = PlaceAlong(axis) + Along(notches, axis) * WheelStep;
    const auto [least, most] = RangeAlong(axis);
    // The wheel stops at an elastic end too, without a pull beyond it.
    MoveAlong(axis, Ends == ScrollEnds::Open ? wanted : Clamp(wanted, least, most));
  }
  StopMovement();
}

void ScrollView::Glide(Axis2D axis, float seconds) {
  float& speed = Along(Velocity, axis);
  const float place = PlaceAlong(axis);
  if (IsDragged()) {
    // Blended, so that one uneven frame does not decide the speed of the release. A frame of 0.02
    // seconds goes a fifth of the way to the newly measured speed.
    speed = Lerp(speed, (place - Along(lastPlace_, axis)) / seconds, seconds * SpeedFollowing);
    return;
  }
  const auto [least, most] = Ends == ScrollEnds::Open ? Range{-INFINITY, INFINITY} : RangeAlong(axis);
  const float held = Clamp(place, least, most);
  const bool springs = Ends == ScrollEnds::Elastic && Elasticity > 0;
  if (springs && std::abs(held - place) > RestingDistance) {
    return MoveAlong(axis, SmoothDamp(place, held, speed, Elasticity, seconds));
  }
  // The power makes the loss independent of the frame rate. With an inertia of 0.135, half a
  // second leaves the square root of that, about 0.37 of the speed.
  speed *= std::pow(Clamp01(Inertia), seconds);
  if (held != place || std::abs(speed) < RestingSpeed) speed = 0;
  // With a spring the content may run past the end, and the following frames pull it back. Without
  // one it stops at the end and loses its speed.
  const float wanted = held + speed * seconds, next = springs ? wanted : Clamp(wanted, least, most);
  if (next != wanted) speed = 0;
  MoveAlong(axis, next);
}

void ScrollView::OnLateFrame() {
  Layout::RebuildMarked();
  // Glide divides by the time passed, so a frame that took none is skipped.
  if (!CanScroll() || Time::RealDelta() <= 0) return;
  for (const Axis2D axis : BothAxes) {
    if (Scrolls(axis)) Glide(axis, Time::RealDelta());
  }
  lastPlace_ = Content->AnchoredPosition();
  const Vector2 position = NormalizedPosition();
  // The first position is only remembered, since there is none before it to differ from.
  if (std::exchange(reported_, position).value_or(position) != position) OnValueChanged(position);
}

void ScrollView::OnDisable() {
  // Without its pointer, OnDrag ignores what is left of the drag.
  draggedBy_.reset();
  StopMovement();
}

DESCRIBE(ScrollView) {
  using S = ScrollView;
  type.Inherits<RectComponent>()
      .Fields<&S::Content, &S::Horizontal, &S::Vertical, &S::Ends, &S::Elasticity, &S::Inertia, &S::WheelStep,
              &S::OnValueChanged>()
      .State<&S::Velocity>()
      .Property<&S::NormalizedPosition, &S::SetNormalizedPosition>()
      .Property<&S::HorizontalPosition, &S::SetHorizontalPosition>()
      .Property<&S::VerticalPosition, &S::SetVerticalPosition>()
      .Properties<&S::IsDragged>()
      .Methods<&S::StopMovement, &S::OnBeginDrag, &S::OnDrag, &S::OnEndDrag>();
}

}  // namespace engine
