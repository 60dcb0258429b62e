#pragma once
// The tutorial's masks. Their image's material darkens all but a hole: the shader "UI/Custom/GuideMask".
#include "engine/base/Nullable.h"
#include "engine/ui/RectTransform.h"

namespace engine {
class Canvas;
class Image;
class Material;
}  // namespace engine

// On a window: a mask that points at a control in it leaves it bright, as it tells why to press that.
class StaysBright : public engine::RectComponent {
  DESCRIBED(StaysBright)
};

// A round hole that shrinks from the whole screen onto its target, in game time.
class CircleMask : public engine::Component {
 public:
  engine::Ref<engine::Image> target;
  engine::Ref<engine::Canvas> canvas;  // without one, the mask's

  // Radii, in the canvas's units: where the hole comes to rest, around the target's corners, and where it is.
  float diameter = 0, current = 0;

  void SetTarget(engine::Ref<engine::Image> image);
  // Opens the hole wide, around the target. Does nothing without one.
  virtual void Action();
  // Of a point in screen pixels.
  static engine::Vector2 WordToCanvasPos(engine::Ref<engine::Canvas> canvas, engine::Vector3 point);

 protected:
  void OnWake() override { Action(); }
  void OnFrame() override { Shrink(0.1f); }

  // False when the hole has arrived, or time stands still.
  bool Shrink(float smoothTime);

 private:
  engine::Material& Mask();
  engine::Vector4 BrightBox() const;

  float velocity_ = 0;

  DESCRIBED(CircleMask)
};

// The mask of the built-in screens. All input is off while its hole moves, and then its EventPermeate lets taps through
// to the target.
class Guide : public CircleMask {
 public:
  void Action() override;

 protected:
  void OnFrame() override { HoldInput(Shrink(0.05f)); }
  void OnDisable() override { HoldInput(false); }

 private:
  void HoldInput(bool hold);

  bool holdsInput_ = false;

  DESCRIBED(Guide)
};

// With a text only, the whole screen is the button to go on.
DESCRIBED_ENUM(GuideViewType, TextOnly, FingerOnly, FingerText);

// A step of the built-in tutorial.
struct GuideNodeData {
  int idx = 0;
  GuideViewType type = GuideViewType::TextOnly;
  engine::Optional<std::string> text;
  engine::Optional<std::string> saveKey;  // the save flag that is marked once the next step shows
  engine::Ref<engine::Image> target;      // filled when the step is shown
  engine::Callback<> onClick;
};

namespace HudHelper {

void ShowGuideMask(engine::Ref<Guide> guide, engine::Ref<engine::Image> target);

}
