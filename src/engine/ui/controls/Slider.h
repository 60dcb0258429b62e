#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

DESCRIBED_ENUM(SliderDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

// A value in a range. It sets the anchors of its fill and its handle, which run over their parents' rects; a fill whose
// image is of the filled kind gets the amount instead.
class Slider : public Selectable, public IDragHandler {
 public:
  // For the pointer and for code alike, when the value differs after it was clamped.
  BindableEvent<float> OnValueChanged;

  float GetValue() const { return value_; }
  void SetValue(float value) { Change(value, true); }
  void SetValueWithoutNotice(float value) { Change(value, false); }
  float NormalizedValue() const { return InverseLerp(min_, max_, value_); }
  void SetNormalizedValue(float share) { SetValue(Lerp(min_, max_, share)); }

  float MinValue() const { return min_; }
  void SetMinValue(float min) { SetRange(min, max_); }
  float MaxValue() const { return max_; }
  void SetMaxValue(float max) { SetRange(min_, max); }
  void SetRange(float min, float max);
  bool WholeNumbers() const { return wholeNumbers_; }
  void SetWholeNumbers(bool whole);

  SliderDirection Direction() const { return direction_; }
  void SetDirection(SliderDirection direction);
  Ref<RectTransform> Fill() const { return fill_; }
  void SetFill(Ref<RectTransform> fill);
  Ref<RectTransform> Handle() const { return handle_; }
  void SetHandle(Ref<RectTransform> handle);

  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  DragStart OnDragPossible(const PointerEvent&) override { return DragStart::WithAnyMovement; }

 protected:
  void OnEnable() override;

 private:
  Axis2D Axis() const { return direction_ < SliderDirection::BottomToTop ? Axis2D::Horizontal : Axis2D::Vertical; }
  bool IsReversed() const { return int(direction_) % 2 == 1; }
  void Change(float value, bool withNotice);
  void ShowValue();
  // Where the pointer is on the way that the handle runs; 0 to 1 from the left or the bottom.
  std::optional<float> ShareAt(const PointerEvent& event) const;

  float min_ = 0, max_ = 1, value_ = 0;
  bool wholeNumbers_ = false;
  SliderDirection direction_ = SliderDirection::LeftToRight;
  Ref<RectTransform> fill_, handle_;

  float grip_ = 0;  // how far from its middle the handle was taken, as a share of the way

  DESCRIBED(Slider)
};

}  // namespace engine
