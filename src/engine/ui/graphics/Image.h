#pragma once
#include "engine/ui/graphics/Graphic.h"

namespace engine {

class Sprite;

// Sliced stretches all but the sprite's border, Simple all of it. Filled shows a share from one edge, Radial a sector
// that begins at the middle of that edge. Empty draws nothing, and is there for the pointer.
DESCRIBED_ENUM(ImageKind, Sliced, Simple, Filled, Radial, Empty);
DESCRIBED_ENUM(Edge, Left, Top, Right, Bottom);

// A sprite, or without one a plain rectangle. It wishes its sprite's size.
class Image : public Graphic, public ILayoutSource {
 public:
  Ref<Sprite> GetSprite() const { return sprite_; }
  void SetSprite(Ref<Sprite> sprite) { ChangeSprite(sprite_, sprite); }
  // Shown in the sprite's place for as long as there is one; a control's look sets it.
  Ref<Sprite> OverrideSprite() const { return override_; }
  void SetOverrideSprite(Ref<Sprite> sprite) { ChangeSprite(override_, sprite); }
  Ref<Sprite> ShownSprite() const { return override_ ? override_ : sprite_; }

  ImageKind GetKind() const { return kind_; }
  void SetKind(ImageKind kind) { ChangeShape(kind_, kind); }
  bool IsFilled() const { return kind_ == ImageKind::Filled || kind_ == ImageKind::Radial; }
  // Fits the sprite into the rect without distorting it.
  bool KeepsAspect() const { return keepsAspect_; }
  void SetKeepsAspect(bool keeps) { ChangeShape(keepsAspect_, keeps); }

  // Kept as it is given, and clamped to 0..1 when drawn.
  float FillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount);
  Edge FillOrigin() const { return fillOrigin_; }
  void SetFillOrigin(Edge origin) { ChangeShape(fillOrigin_, origin); }
  bool FillsClockwise() const { return clockwise_; }
  void SetFillsClockwise(bool clockwise) { ChangeShape(clockwise_, clockwise); }

  // The sprite's size; at 100 pixels per unit, in pixels.
  Vector2 NativeSize() const;
  // Does nothing without a sprite.
  void SetNativeSize();

  SizeWish Wish(Axis2D axis) override { return {0, Along(NativeSize(), axis)}; }

 protected:
  void OnWake() override;
  void Build(Shape& shape, float pixelsPerUnit) override;

 private:
  void ChangeSprite(Ref<Sprite>& field, Ref<Sprite> sprite);

  Ref<Sprite> sprite_, override_;
  ImageKind kind_ = ImageKind::Sliced;
  bool keepsAspect_ = false;
  float fillAmount_ = 1;
  Edge fillOrigin_ = Edge::Left;
  bool clockwise_ = true;

  DESCRIBED(Image)
};

}  // namespace engine
