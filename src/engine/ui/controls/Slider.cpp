/*
 * Turns a value into a place along a track, and a pointer's place on the track back into a value.
 * ShowValue places the fill and handle by their anchors, so they keep their share when the track
 * is resized. In the other direction ShareAt finds the pointer's share of the track, and OnDrag
 * corrects it by grip_ and sets the value. Reversed directions are mirrored in both ways.
 */
#include "engine/ui/controls/Slider.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/graphics/Image.h"

namespace engine {

void Slider::Change(float value, bool withNotice) {
  // NaN compares false with both ends, so clamping can't be relied on to bring it into the range.
  if (!Accepts(*this, !std::isnan(value), "value")) return;
  value = Clamp(value, min_, max_);
  if (wholeNumbers_) value = std::nearbyint(value);
  const bool changes = std::exchange(value_, value) != value;
  // Also when the value is the same, since the range around it may have changed.
  ShowValue();
  if (changes && withNotice) OnValueChanged(value);
}

void Slider::SetRange(float min, float max) {
  // The sum is infinite or NaN if either end is, so one test covers both.
  if (!Accepts(*this, std::isfinite(min + max), "range")) return;
  min_ = min;
  max_ = max;
  SetValue(value_);
}

void Slider::SetWholeNumbers(bool whole) {
  wholeNumbers_ = whole;
  SetValue(value_);
}

void Slider::SetDirection(SliderDirection direction) {
  direction_ = direction;
  ShowValue();
}

void Slider::SetFill(Ref<RectTransform> fill) {
  fill_ = fill;
  ShowValue();
}

void Slider::SetHandle(Ref<RectTransform> handle) {
  handle_ = handle;
  ShowValue();
}

void Slider::ShowValue() {
  const float share = NormalizedValue();
  const float place = IsReversed() ? 1 - share : share;
  if (const Ref<Image> image = fill_ ? fill_->GetComponent<Image>() : nullptr; image && image->IsFilled()) {
    image->SetFillAmount(share);
  } else if (fill_) {
    Anchors anchors = Anchors::Stretch;
    // A share of 0.25 fills from 0 to 0.25, or from 0.75 to 1 when reversed.
    Along(IsReversed() ? anchors.Min : anchors.Max, Axis()) = place;
    fill_->SetAnchors(anchors);
  }
  if (handle_) {
    Anchors anchors = handle_->GetAnchors();
    // Equal anchors tie the handle to one point along the axis. Those across it stay as they are.
    Along(anchors.Min, Axis()) = Along(anchors.Max, Axis()) = place;
    handle_->SetAnchors(anchors);
  }
}

std::optional<float> Slider::ShareAt(const PointerEvent& event) const {
  Ref<RectTransform> way = handle_ ? handle_->ParentRect() : fill_ ? fill_->ParentRect() : nullptr;
  if (!way) way = GetRectTransform();
  const Optional<Vector2> point = ScreenPoints::ToLocal(*way, event.Position, event.EventCamera);
  const float length = Along(way->Size(), Axis());
  if (!point || length <= 0) return std::nullopt;
  // Not clamped: on a track of 200, a point 50 from its start gives 0.25 and one at 250 gives
  // 1.25.
  return Along(*point - way->GetRect().Min(), Axis()) / length;
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!Takes(event)) return;
  grip_ = 0;
  // A press beside the handle brings it there at once, with no grip to correct for.
  if (!handle_ || !ScreenPoints::IsInside(*handle_, event.Position, event.EventCamera)) return OnDrag(event);
  // Pressed at 0.53 with the handle at 0.5, it is gripped 0.03 off. The handle does not jump, and
  // a drag to 0.63 puts it at 0.6.
  if (const auto share = ShareAt(event)) grip_ = *share - Along(handle_->AnchorMin(), Axis());
}

void Slider::OnDrag(const PointerEvent& event) {
  const std::optional<float> share = Takes(event) ? ShareAt(event) : std::nullopt;
  // The grip was measured on the track before mirroring, so it is taken off before mirroring too.
  if (share) SetNormalizedValue(IsReversed() ? 1 - (*share - grip_) : *share - grip_);
}

void Slider::OnEnable() {
  Selectable::OnEnable();
  SetValueWithoutNotice(value_);
}

DESCRIBE(Slider) {
  using S = Slider;
  type.Inherits<Selectable>()
      .Field<&S::min_, &S::SetMinValue>("MinValue")
      .Field<&S::max_, &S::SetMaxValue>("MaxValue")
      .Field<&S::value_, &S::SetValue>("Value")
      .Field<&S::wholeNumbers_, &S::SetWholeNumbers>("WholeNumbers")
      .Field<&S::direction_, &S::SetDirection>("Direction")
      .Field<&S::fill_, &S::SetFill>("Fill")
      .Field<&S::handle_, &S::SetHandle>("Handle")
      .Fields<&S::OnValueChanged>()
      .Property<&S::NormalizedValue, &S::SetNormalizedValue>()
      .Methods<&S::SetValue, &S::SetValueWithoutNotice, &S::SetRange>();
}

}  // namespace engine
